using System.Diagnostics.CodeAnalysis;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Flow;

namespace Fieldmark.Game.Match.Cards;

/// <summary>One card of the match, large, with the ability that the player has chosen to look at.</summary>
public sealed class DetailCardModel
{
    readonly CharacterModel _card;
    readonly int _energy;

    public DetailCardModel(CharacterModel card, int currentEnergy)
    {
        (_card, _energy) = (card, currentEnergy);
        var first = card.Abilities.Values.FirstOrDefault();
        CardModel = new FullCardModel(card);
        AbilityKeyIconContainerModel = new(card, first?.Id);
        Select(new AbilityKeyIconModel(first, false));
        Tooltip = card.Team.Game.Ftue.Stage is "activateAbility" or "previewActivateCard" ? TooltipType.TriggerAbility : null;
    }

    public enum TooltipType { TriggerAbility }

    public FullCardModel CardModel { get; }

    public AbilityKeyIconContainerModel AbilityKeyIconContainerModel { get; }

    /// <summary>The chosen ability.</summary>
    public AbilityKeyIconModel AbilityKeyIconModel { get; private set; }

    public AbilityKeyActivateModel AbilityKeyActivateModel { get; private set; }

    public AbilityKeyDescriptionModel AbilityKeyDescriptionModel { get; private set; }

    /// <summary>None while the player has to use the ability.</summary>
    public Action? CloseClicked { get; set; }

    public bool CanBePlayed => _card.CanPlace || _card.CanPlaceGoalkeeper || _card.CanSkillBoost;

    public bool CanDiscard => _card.CanDiscard;

    public TooltipType? Tooltip { get; }

    /// <summary>Chooses an ability. Its panels are new, so whoever activates it has to say so again.</summary>
    [MemberNotNull(nameof(AbilityKeyIconModel), nameof(AbilityKeyActivateModel), nameof(AbilityKeyDescriptionModel))]
    public void Select(AbilityKeyIconModel key)
    {
        AbilityKeyIconModel = key;
        AbilityKeyActivateModel = new(key, _energy)
        {
            Refusal = _card.IsPlayer && key.AbilityModel is { } ability ? Refusals.OfAbility(_card, ability) : null,
        };
        AbilityKeyDescriptionModel = new(key, _card.CardData?.Abilities.FirstOrDefault(ability => ability.Id == key.Id));
    }
}
