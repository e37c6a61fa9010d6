using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Duel;

/// <summary>A card that a team has flipped from its deck to help in a duel.</summary>
public sealed class AttackFlippedCardModel(
    CharacterModel card, FlippedCard flip, PlayerCustomisation? customisation, bool skillFlipNoMatchPenalty, bool isPartOfMultiFlip)
{
    public ActiveCardModel CardModel { get; } = new(card, ActiveCardModel.ViewMode.SkillFlip);

    public bool Matches { get; } = flip.Matches;

    public SkillType[] MatchingSkills { get; } = flip.MatchingSkills;

    public string? CardBackId { get; } = customisation?.CardBack;

    public int BonusBoost { get; } = flip.BonusBoost;

    /// <summary>The skill value counts only when the card matches.</summary>
    public bool SkillFlipNoMatchPenalty { get; } = skillFlipNoMatchPenalty;

    public bool IsPartOfMultiFlip { get; } = isPartOfMultiFlip;

    public bool IsPlayer => CardModel.IsPlayer;

    public int Skill => CardModel.Skill.Value;

    /// <summary>A single flip under the academy's gentle rule adds its skill whether it matches or not.</summary>
    public bool AlwaysCounts => !SkillFlipNoMatchPenalty && !IsPartOfMultiFlip;

    /// <summary>The academy explains its first duel step by step.</summary>
    public bool IsFTUERework { get; init; }

    /// <summary>Lights the team's icons that this card matches.</summary>
    public Func<Task>? HighlightIcons { get; set; }
}
