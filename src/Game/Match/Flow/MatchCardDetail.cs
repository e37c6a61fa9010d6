using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Opens the close-up of a card, in which the player reads its abilities and activates them.</summary>
public sealed class MatchCardDetail(DetailCardViewModel view, MatchAnalytics analytics)
{
    public DetailCardViewModel View => view;

    internal MatchActions Actions { private get; set; } = null!;

    /// <param name="inputId">The request that an activation would answer.</param>
    /// <param name="canClose">A lesson may leave the player no other way out than the activation.</param>
    public void Show(TeamModel team, int cardIndex, string? inputId, bool canClose = true)
    {
        var card = team.Cards[cardIndex];
        var model = new DetailCardModel(card, team.State.Energy) { CloseClicked = canClose ? Hide : null };
        model.AbilityKeyActivateModel.Activate = () =>
        {
            if (Activate())
                analytics.AbilityActivated(card);
        };
        foreach (var key in model.AbilityKeyIconContainerModel.Models!)
            key.OnSelected = () => Select(key);
        view.Object.Active = true;
        view.Model = model;

        void Select(AbilityKeyIconModel key)
        {
            model.Select(key);
            // Only the ability that the card opens with is counted.
            model.AbilityKeyActivateModel.Activate = () => Activate();
            view.Model = model;
        }

        bool Activate()
        {
            Hide();
            return model.AbilityKeyActivateModel.AbilityModel is { } ability && Actions.ActivateAbility(inputId, cardIndex, ability.Id);
        }
    }

    public void Hide() => view.Hidden();
}
