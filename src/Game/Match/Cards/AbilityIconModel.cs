using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Cards;

/// <summary>One ability of a card, as a sign.</summary>
public sealed record AbilityIconModel(AbilityType Type, AbilityActiveType ActiveType, bool CanActivate)
{
    public AbilityIconModel(AbilityModel? ability)
        : this(ability?.State.Type ?? default, ability?.State.ActiveType ?? default, ability?.CanActivate ?? false)
    {
    }

    /// <summary>A count on the sign.</summary>
    public int? Number { get; init; }

    /// <summary>The sign of a card that flips more cards than it was printed with; none for any other.</summary>
    public static AbilityIconModel? ExtraSkillFlips(CharacterModel card) => card.State.SkillFlips.Value > card.State.SkillFlips.BaseValue
        ? new(AbilityType.SkillFlips, AbilityActiveType.Active, false) { Number = card.State.SkillFlips.Value }
        : null;
}
