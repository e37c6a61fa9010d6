using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>Sums up a finished match for one of its players.</summary>
static class MatchReport
{
    public static MatchResult For(MatchRecord match, MatchState end, int team)
    {
        var result = end.Result!;
        var (own, other) = (end.Teams[team], end.Teams[1 - team]);
        var outcome = result.WinningTeam < 0 ? MatchOutcome.Drawn : result.WinningTeam == team ? MatchOutcome.Won : MatchOutcome.Lost;
        var feats = new Dictionary<Feat, int>();
        for (var feat = 0; feat < own.Feats.Length; feat++)
            if (own.Feats[feat] > 0)
                feats[(Feat)feat] = own.Feats[feat];
        if (outcome == MatchOutcome.Won && other.Goals == 0)
            feats[Feat.MatchWonWithoutGoalAgainst] = 1;
        if (outcome == MatchOutcome.Won && own.WasBehind)
            feats[Feat.MatchWonFromBehind] = 1;
        return new(match.Id, match.Setup.Mode, outcome)
        {
            // Letting the time run out from the first move on is no match either.
            Conceded = outcome == MatchOutcome.Lost && (WasGivenUp(end) || !own.HasMoved),
            GoalDifference = GoalDifference(end, team),
            Rival = match.Setup.Teams[1 - team] is { Computer: not null, Name: var rival } ? (rival, GoalDifference(end, 1 - team)) : null,
            Opponent = match.Seats[1 - team].PlayerId,
            Stage = match.Setup.AcademyStage ?? "",
            BegunAt = match.Setup.BegunAt,
            Season = match.Setup.Teams[team].Cards[0].Season,
            Feats = feats,
        };
    }

    static bool WasGivenUp(MatchState end) =>
        end.Result!.Conceded && end.Teams[1 - end.Result.WinningTeam].Strikes < MatchRules.StrikeLimit;

    /// <summary>
    /// Whoever is left alone on the pitch is counted the goals that were still possible, whether the other one gave up or was sent off.
    /// </summary>
    static int GoalDifference(MatchState end, int team) =>
        !end.Result!.Conceded ? end.Teams[team].Goals - end.Teams[1 - team].Goals
        : end.Result.WinningTeam == team ? end.MaxGoals - end.Teams[1 - team].Goals
        : -end.MaxGoals;
}
