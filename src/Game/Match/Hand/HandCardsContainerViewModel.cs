/*
 * Shows one side's hand and carries it from model to model, at once through the Model setter or
 * animated through TransitionToModel. Both call Prepare first, which takes out the cards that have
 * left, then go through the model's cards from left to right, reuse or spawn a view for each and
 * add it to _fanned, whose order LateUpdate turns into stacking. Leaving views end in HandBack,
 * after an animation from SendOff if there is a transition. Initialise has to come before the
 * first card, as new views are given the slot locator.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Hand;

/// <summary>A team's hand: it fans out its cards, draws new ones, and sends each that leaves where it went. It fills the stage.</summary>
public sealed class HandCardsContainerViewModel : Component, IAnimatedViewModel<HandCardsContainerModel?>
{
    /// <summary>Seconds between cards that are drawn together.</summary>
    const float DealStep = 0.07f;

    readonly bool _isPlayer;
    /// <summary>
    /// A card's view lies under Places and its Body under Cards, so that LateUpdate can restack the
    /// bodies while the views keep the order of the fan.
    /// </summary>
    readonly SceneObject _container = new("Places"), _bodies = new("Cards"), _discardOverlay, _handTooltipTransform;
    readonly HandCardPreviewViewModel _cardPreview = new();
    readonly ViewPool<int, HandCardViewModel> _spawnedCards;
    /// <summary>
    /// The cards of the current model, left to right. Those on their way out are not in it, so
    /// LateUpdate leaves their stacking alone.
    /// </summary>
    readonly List<HandCardViewModel> _fanned = [];
    readonly Hints _hints;
    HandCardsContainerModel? _model;
    ISlotLocator _slotLocator = null!;

    public HandCardsContainerViewModel(bool isPlayer)
    {
        _isPlayer = isPlayer;
        _hints = new Hints(this);
        _spawnedCards = new(_container, () =>
        {
            var card = new HandCardViewModel(_slotLocator);
            _bodies.Add(card.Body);
            return card;
        });
        _discardOverlay = Disc("recycle", 64, Palette.Error, Palette.Ink, iconSize: 42)
            .At(isPlayer ? 24 : 300, isPlayer ? 1338 : 144, 64, 64).Hidden();
        _handTooltipTransform = new SceneObject("Fan").At(16, 1400, 1048, 380);
        this.Children(_handTooltipTransform, _discardOverlay, _container, _bodies, _cardPreview);
    }

    public HandCardsContainerModel? Model
    {
        get => _model;
        set
        {
            // Null leaves the cards on the stage as they are.
            _model = value;
            if (value == null)
                return;
            foreach (var (_, view) in Prepare(value))
                HandBack(view);
            foreach (var (index, card) in value.CardModels.Index())
            {
                var view = _spawnedCards.Find(card.CardModel.CardIndex) ?? _spawnedCards.Spawn(card.CardModel.CardIndex);
                // Fan puts the preview callback on the card model, so it comes before the view
                // gets that model.
                Fan(view, value, index, atOnce: true);
                view.Model = card.CardModel;
            }
            ShowRequest(value);
            if (_hints.Service is { } tooltips && tooltips.ShouldSendFtueEvent())
                tooltips.SendFtueEvent();
        }
    }

    /// <summary>The player holds a card up to read it.</summary>
    public bool IsPreviewing => _cardPreview.IsShown;

    /// <summary>Waits for the cards that come and go, but not for those that merely close ranks.</summary>
    public async Task TransitionToModel(HandCardsContainerModel? newModel)
    {
        if (newModel == null)
            return;
        _model = newModel;
        // The leaving cards set off together here and are awaited further down, so the rest of the
        // fan closes ranks meanwhile.
        var changes = Prepare(newModel).ConvertAll(card => SendOff(card.View, card.Key, newModel));
        var drawn = 0;
        foreach (var (index, card) in newModel.CardModels.Index())
        {
            var kept = _spawnedCards.Find(card.CardModel.CardIndex);
            var view = kept ?? _spawnedCards.Spawn(card.CardModel.CardIndex);
            // A new card gets its home at once, as its draw animation brings it in from the deck;
            // a kept one moves there.
            Fan(view, newModel, index, atOnce: kept == null);
            changes.Add(view.TransitionToModel(card.CardModel));
            // The first drawn card has no delay, the third one 0.14 seconds; kept cards don't
            // count.
            if (kept == null)
                changes.Add(view.PlayDrawAnim(FanOf(newModel).Deck, DealStep * drawn++));
        }
        if (drawn > 0)
            this.PostSound(AudioIds.EVENTS.UI_CARD_DRAW);
        await Task.WhenAll(changes);

        // These hints come after the cards have arrived, and one after another, as each is awaited
        // before the next.
        if (newModel.ShowExplanation || newModel.ShowExplanationRework)
            await _hints.Block(new Hint("academy.handIntro", _handTooltipTransform));
        if (newModel.ShowAttackIntroRework)
            await _hints.Block(new Hint("academy.attackIntro", _handTooltipTransform));
        // It asks for nothing, so the next state would clear it unread.
        if (newModel.ShowCardCostReworkTooltip)
            await _hints.Block(new Hint("academy.cardCost", _handTooltipTransform, "view_card"));
        ShowRequest(newModel);
    }

    /// <summary>Shows at once what a drag means to the cards that are there, also in the middle of a transition.</summary>
    public void ShowInput(HandCardsContainerModel model)
    {
        foreach (var card in model.CardModels)
        {
            if (_spawnedCards.Find(card.CardModel.CardIndex) is not { } view)
                continue;
            // The callback belongs to the card model, not to the view, so the models given here
            // need it too.
            Connect(view, card);
            view.ShowInput(card.CardModel);
        }
    }

    /// <summary>
    /// Each card lies on its left neighbour, the one under the mouse on all of these, and whichever is out of the fan on that one too.
    /// </summary>
    protected override void LateUpdate()
    {
        // With five cards and the third hovered, the other bodies get 0 to 3 and the hovered one
        // 4. A lifted card takes no number.
        var place = 0;
        foreach (var (index, view) in _fanned.Index())
        {
            view.Object.Index = index;
            if (view is { IsLifted: false, IsHovered: false })
                view.Body.Object.Index = place++;
        }
        if (_fanned.Find(static view => view is { IsLifted: false, IsHovered: true }) is { } hovered)
            hovered.Body.Object.Index = place;
    }

    /// <summary>A scene without the game's services calls it by itself.</summary>
    internal void Initialise(ISlotLocator slotLocator, ITooltipService? tooltips = null) =>
        (_slotLocator, _hints.Service) = (slotLocator, tooltips);

    HandFan FanOf(HandCardsContainerModel model) => _isPlayer ? HandFan.Player : model.HidesGoal ? HandFan.BesideGoal : HandFan.Opponent;

    /// <summary>Answers the cards that have left.</summary>
    List<(int Key, HandCardViewModel View)> Prepare(HandCardsContainerModel model)
    {
        // Has to run before the first Fan for a model: it empties the fan, which the caller then
        // fills again.
        _hints.Clear();
        _fanned.Clear();
        _discardOverlay.Active = model.Discarding;
        // The condition names the cards that stay. The views of the others are the caller's to
        // give back through HandBack.
        return _spawnedCards.TakeLeaving(index => model.CardModels.Any(card => card.CardModel.CardIndex == index));
    }

    /// <summary>
    /// Calls have to go from left to right, as their order becomes that of _fanned.
    /// </summary>
    void Fan(HandCardViewModel view, HandCardsContainerModel model, int index, bool atOnce)
    {
        _fanned.Add(view);
        Connect(view, model.CardModels[index]);
        // Two cards of the player stand 0.4 * 784 / 2 = 156.8 to either side of the middle; from
        // four cards on, the outermost stand at the full 392.
        view.MoveHome(FanOf(model).PoseOf(index, model.CardModels.Count), atOnce);
    }

    void Connect(HandCardViewModel view, HandCardsContainerModel.Card card) =>
        card.CardModel.ShowPreview = show => ShowCardPreview(view, card.PreviewModel, show);

    void ShowCardPreview(HandCardViewModel card, HandCardPreviewModel previewModel, bool show)
    {
        if (IsLive)
            this.PostSound(show ? AudioIds.EVENTS.UI_CARD_EXPAND_SMALL : AudioIds.EVENTS.UI_CARD_SHRINK_SMALL);
        if (!show)
        {
            card.Reappear(_cardPreview.Hide());
            return;
        }
        _hints.Clear();
        _cardPreview.Model = previewModel;
        _cardPreview.Rise(card);
    }

    async Task SendOff(HandCardViewModel view, int card, HandCardsContainerModel model)
    {
        // The first match wins: a boost, then a placement, then the goalkeeper. A card that none
        // of them explains goes to Discard.
        if (model.SkillBoostedCards.TryGetValue(card, out var boosted))
            await view.PlaySkillBoostAnim(boosted);
        else if (model.PlayedCards.TryGetValue(card, out var slot))
            await view.PlayPlaceAnim(slot);
        else if (card == model.PlayedGoalkeeper)
            await view.PlayGoalkeeperPlaceAnim();
        else
            await Discard(view, model, isInPile: model.DiscardedCards.Contains(card));
        HandBack(view);
    }

    /// <summary>
    /// A card in the discard pile goes there, after the forced animation if the team had no choice;
    /// one that isn't in the pile vanishes towards the deck.
    /// </summary>
    async Task Discard(HandCardViewModel view, HandCardsContainerModel model, bool isInPile)
    {
        if (isInPile && model.ForceDiscarded)
            await view.PlayForcedDiscardAnim();
        this.PostSound(AudioIds.EVENTS.UI_CARD_DISCARD);
        await (isInPile ? view.PlayDiscardAnim(model.SkipDiscardedAnimation) : view.Vanish(FanOf(model).Deck));
    }

    void HandBack(HandCardViewModel view)
    {
        // Hiding it ends its drag and its preview, which still need the model.
        _spawnedCards.HandBack(view);
        view.Model = null;
    }

    /// <summary>
    /// Not awaited: the hint is left up for the next model or an opened preview to clear.
    /// </summary>
    void ShowRequest(HandCardsContainerModel model)
    {
        if (model.ShowPreviewTooltip || model.ShowPreviewReworkTooltip)
            _hints.Show(new Hint("academy.previewCard", _handTooltipTransform, "view_card"));
    }
}
