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
        var wasGivenUp = result.Conceded && end.Teams[1 - result.WinningTeam].Strikes < MatchRules.StrikeLimit;
        return new(match.Id, match.Setup.Mode, outcome)
        {
            Conceded = wasGivenUp && outcome == MatchOutcome.Lost,
            // Whoever is left alone on the pitch is counted the goals that were still possible.
            GoalDifference = !wasGivenUp ? own.Goals - other.Goals
                : outcome == MatchOutcome.Won ? end.MaxGoals - other.Goals : -end.MaxGoals,
            Stage = match.Setup.AcademyStage ?? "",
            Season = match.Setup.Teams[team].Cards[0].Season,
            Feats = feats,
        };
    }
}
