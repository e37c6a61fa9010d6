using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>A card as the rules look at it many times a turn: skills and abilities are bits, "Fast" is a property and no ability.</summary>
public sealed class MatchCard
{
    readonly int _kinds;

    public MatchCard(Card card)
    {
        Printed = card;
        Abilities = [.. card.Abilities.Where(ability => ability.Kind != CardAbilityKind.Fast)];
        Fast = card.Has(CardAbilityKind.Fast);
        foreach (var skill in card.Skills)
            Skills |= 1 << (int)skill;
        foreach (var ability in Abilities)
            _kinds |= 1 << (int)ability.Kind;
    }

    public Card Printed { get; }
    public CardAbility[] Abilities { get; }
    public bool Fast { get; }
    public int Skills { get; }

    public bool Has(CardAbilityKind kind) => (_kinds & 1 << (int)kind) != 0;

    /// <summary>Two cards of one footballer, so that the one can boost the other.</summary>
    public bool IsSameFootballer(MatchCard other) =>
        Printed.FirstName == other.Printed.FirstName && Printed.SecondName == other.Printed.SecondName;

    /// <summary>Only what a player activates himself is paid for.</summary>
    public static int CostOf(CardAbility ability) => ability.Kind is CardAbilityKind.Stun or CardAbilityKind.Boost ? 2 : 0;
}
