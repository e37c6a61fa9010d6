using Fieldmark.Art;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The face of a card in play: on the pitch, in a duel, or flipped from the deck.</summary>
public sealed class ActiveCardModel(CharacterModel card, ActiveCardModel.ViewMode mode)
{
    public enum ViewMode { Pitch, Attack, SkillFlip }

    public int CardIndex { get; } = card.CardIndex;

    public ViewMode Mode { get; } = mode;

    public bool IsPlayer { get; } = card.IsPlayer;

    /// <summary>Whether the footballer is drawn with the ball in a duel.</summary>
    public bool Attacks { get; init; }

    /// <summary>The id of the footballer's live picture.</summary>
    public string ImageId { get; } = card.State.Id;

    /// <summary>What the footballer is drawn from.</summary>
    public CardFacts Facts { get; } = FactsOf(card);

    public CardStatModel Attack { get; } = new(card.State.Attack);

    public CardStatModel Defence { get; } = new(card.State.Defence);

    public CardStatModel Skill { get; } = new(card.State.Skill);

    public SkillTypeContainerModel SkillTypesModel { get; } = new(card.Data);

    public AbilityIconContainerModel AbilityIconContainerModel { get; } = mode == ViewMode.Pitch ? new(card) : new();

    public int Exhaustion { get; } = card.State.Exhaustion;

    /// <summary>The same footballer as on the printed card; one that this client doesn't know is drawn like a base card.</summary>
    public static CardFacts FactsOf(CharacterModel card) => new(
        card.State.Id, card.Data.FirstName, card.Data.SecondName, card.Data.Club ?? "",
        (Art.FieldPosition)card.Data.Position, (int)(card.CardData?.Tier ?? CardTier.Base));
}
