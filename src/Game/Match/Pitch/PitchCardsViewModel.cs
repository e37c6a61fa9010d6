/*
 * Keeps one pooled view for each card, keyed by the card's unique id. Assigning Model applies a
 * state at once, while TransitionToModel plays the way to it. Both first take out the views whose
 * ids the new model lacks, then find or spawn a view for each card in it. ShowInput spawns nothing
 * and skips cards without a view.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Gives every card on the pitch its view, and sends off those that have left.</summary>
public sealed class PitchCardsViewModel : Component, IAnimatedViewModel<PitchCardsModel?>
{
    readonly ViewPool<string, PitchCardViewModel> _spawnedCards;
    PitchCardsModel? _model;

    public PitchCardsViewModel(ISlotLocator slotLocator, Perspective world) =>
        _spawnedCards = new(this.AtPoint(0, 0), () => new PitchCardViewModel(slotLocator, world));

    public PitchCardsModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            // Null is stored, but the views stay as they are.
            if (value == null)
                return;
            foreach (var (_, view) in _spawnedCards.TakeLeaving(value.PitchCardModels.ContainsKey))
            {
                view.Model = null;
                _spawnedCards.HandBack(view);
            }
            foreach (var (uid, card) in value.PitchCardModels)
                ViewOf(uid).Model = card;
        }
    }

    public IReadOnlyCollection<PitchCardViewModel> GetCards() => _spawnedCards.Shown;

    public Task TransitionToModel(PitchCardsModel? newModel)
    {
        if (newModel == null)
            return Task.CompletedTask;
        _model = newModel;
        // A leaving view still holds its old model, whose side and position ExitOf compares with
        // the new cards to tell whether its slot was taken.
        var leaving = _spawnedCards.TakeLeaving(newModel.PitchCardModels.ContainsKey);
        return Task.WhenAll([
            .. leaving.Select(card => SendOff(card.View, newModel.ExitOf(card.Key, card.View.Model!))),
            .. newModel.PitchCardModels.Select(card => ViewOf(card.Key).TransitionToModel(card.Value)),
        ]);
    }

    /// <summary>Shows at once what a drag or a pick means to the cards that are there, also in the middle of a transition.</summary>
    public void ShowInput(PitchCardsModel model)
    {
        foreach (var (uid, card) in model.PitchCardModels)
            _spawnedCards.Find(uid)?.ShowInput(card);
    }

    PitchCardViewModel ViewOf(string uid) => _spawnedCards.Find(uid) ?? _spawnedCards.Spawn(uid);

    async Task SendOff(PitchCardViewModel view, PitchCardExit exit)
    {
        // The view goes back to the pool only after its exit has ended, so that it cannot be
        // reused halfway through.
        await view.Leave(exit);
        _spawnedCards.HandBack(view);
    }
}
