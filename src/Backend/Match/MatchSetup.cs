using System.Text.Json.Serialization;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>The cosmetics that the opponent sees.</summary>
public sealed record MatchCustomisation(string Avatar, string Banner, string Ball, string CardBack);

/// <summary>A player's standing in the weekly competition, shown on the name plates.</summary>
public sealed record MatchStanding(int League, int Points, int Wins, int Losses, int Draws, int GoalDifference);

/// <summary>One side of a match: who plays it, and with which cards. The first card is the goalkeeper.</summary>
/// <param name="Computer">The <see cref="ComputerLevel.Foresight"/> of the computer that plays this side; null when a person does.</param>
public sealed record TeamSetup(
    string Name, MatchCustomisation Customisation, MatchStanding? Standing, IReadOnlyList<Card> Cards, int? Computer);

/// <summary>All that is settled before a match begins and never changes in it.</summary>
/// <param name="BegunAt">Matches of an older version don't say it.</param>
/// <param name="IsRepeated">The player has been through this lesson before.</param>
public sealed record MatchSetup(
    GameMode Mode, IReadOnlyList<TeamSetup> Teams, ulong Seed, string? AcademyStage = null, DateTimeOffset? BegunAt = null,
    bool IsRepeated = false)
{
    MatchDocument.Faces? _faces;

    /// <summary>The very first match shows neither energy nor phases.</summary>
    [JsonIgnore]
    public bool HidesEnergy => AcademyStage == "first-match";

    /// <summary>The first lessons do without what the fourth explains: the fast phase, and the weaker attack from the back row.</summary>
    [JsonIgnore]
    public bool IsSimple => AcademyStage is "first-match" or "second-match" or "third-match";

    /// <summary>The third lesson explains goalkeepers, so none comes on before it.</summary>
    [JsonIgnore]
    public bool HasGoalkeepers => AcademyStage is not ("first-match" or "second-match");

    /// <summary>The cards of both teams.</summary>
    [JsonIgnore]
    public MatchCard[][] Cards { get; } = [.. Teams.Select(team => team.Cards.Select(card => new MatchCard(card)).ToArray())];

    [JsonIgnore]
    public MatchDocument.Faces Faces => _faces ??= new(Teams, Cards);
}
