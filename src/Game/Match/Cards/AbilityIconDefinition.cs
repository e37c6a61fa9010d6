/*
 * Maps kinds of ability to an icon name and three colour pairs. AbilityIconViewModel looks up the
 * record by the ability's type, then asks ColoursFor for the pair that fits its state.
 */
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The sign of an ability, and its colours in each state.</summary>
public sealed record AbilityIconDefinition(string Icon)
{
    /// <summary>
    /// Only Stunned sets a pair of its own: when active it shows Ink on Sky, where the other kinds
    /// show Ink on Lamp.
    /// </summary>
    public static BaseMapping<AbilityType, AbilityIconDefinition> AbilityTypeToAbilityIconDefinitionMapping { get; } = new(
        AbilityType.Invalid, new("question"),
        new(AbilityType.Activate, new("power")),
        new(AbilityType.Champion, new("crown-simple")),
        new(AbilityType.Deploy, new("eye")),
        new(AbilityType.FirstTouch, new("footprints")),
        new(AbilityType.Playmaker, new("shuffle")),
        new(AbilityType.Stunned, new("snowflake") { Active = (Palette.Sky, Palette.Ink) }),
        new(AbilityType.Support, new("shield-chevron")),
        new(AbilityType.Teamwork, new("users")),
        new(AbilityType.TikiTaka, new("arrows-clockwise")),
        new(AbilityType.Resilience, new("heart")),
        new(AbilityType.Revitalizer, new("sun")),
        new(AbilityType.Shotblocker, new("hand-palm")),
        new(AbilityType.RemovePositionPenalty, new("target")),
        new(AbilityType.LongBall, new("paper-plane-tilt")),
        new(AbilityType.SkillFlips, new("cards")),
        new(AbilityType.Leadership, new("flag-pennant")),
        new(AbilityType.Captain, new("medal")),
        new(AbilityType.ManMarking, new("user")),
        new(AbilityType.ZonalMarking, new("arrows-left-right")));

    public (SKColor Disc, SKColor Sign) Inactive { get; init; } = (Palette.Raised, Palette.Quiet);

    public (SKColor Disc, SKColor Sign) Ready { get; init; } = (Palette.Chalk, Palette.Ink);

    /// <summary>
    /// AbilityIconViewModel compares the disc with Palette.Lamp to choose a Chalk badge and, unless
    /// the ability can be activated, an edge of 3; another disc colour here gets neither.
    /// </summary>
    public (SKColor Disc, SKColor Sign) Active { get; init; } = (Palette.Lamp, Palette.Ink);

    /// <summary>
    /// States other than Ready and Active, Invalid among them, get the Inactive pair.
    /// </summary>
    public (SKColor Disc, SKColor Sign) ColoursFor(AbilityActiveType state) => state switch
    {
        AbilityActiveType.Ready => Ready,
        AbilityActiveType.Active => Active,
        _ => Inactive,
    };
}
