using Fieldmark.Backend.Match;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Modes;

public enum MatchOutcome { Lost, Drawn, Won }

/// <summary>
/// How a match ended for one player. <see cref="Feats"/> counts what he did in it towards challenges, except what follows
/// from the other members.
/// </summary>
public sealed record MatchResult(string MatchId, GameMode Mode, MatchOutcome Outcome)
{
    /// <summary>The player gave the match up, or lost it without a single move.</summary>
    public bool Conceded { get; init; }

    public int GoalDifference { get; init; }

    /// <summary>The simulated player that the match was against, and how he counts its goals; nobody when it was a person.</summary>
    public (string Name, int GoalDifference)? Rival { get; init; }

    /// <summary>The id of the person that the match was against; null when it was the computer.</summary>
    public string? Opponent { get; init; }

    /// <summary>The stage of an academy match.</summary>
    public string Stage { get; init; } = "";

    /// <summary>When the match began; none stands for just now.</summary>
    public DateTimeOffset? BegunAt { get; init; }

    /// <summary>The season of the player's deck; none stands for the running one.</summary>
    public int? Season { get; init; }

    public IReadOnlyDictionary<Feat, int> Feats { get; init; } = new Dictionary<Feat, int>();
}

/// <summary>Writes a finished match into the state of its players.</summary>
public sealed class MatchResults(PlayerStore players, GameWorld world, Progress progress, PlayerClock clock)
{
    /// <summary>Counts once for a match and player, however often it is reported.</summary>
    public async Task Report(Player player, MatchResult result)
    {
        await players.Change(player, ReportOf(result.MatchId), state => Apply(state, result));
        if (result.Mode == GameMode.Competitive)
            await players.TellOpponents(player, result.Opponent);
    }

    /// <summary>Whether a match of late has been written into this state.</summary>
    public static bool HasCounted(PlayerState player, string matchId) => player.AnswerTo(ReportOf(matchId)) is not null;

    static string ReportOf(string matchId) => "match " + matchId;

    internal PlayerState Apply(PlayerState player, MatchResult result)
    {
        // He has at least begun it. Its end may come long after he has gone.
        var begunAt = result.BegunAt ?? clock.Now;
        player = player with { ActedAt = player.ActedAt > begunAt ? player.ActedAt : begunAt };
        // What the manager says about the cup comes before all other news: during those the player can already go and play in it.
        if (result.Mode == GameMode.Friendly)
            player = CountFriendly(player, result);
        var season = world.SeasonAt(begunAt).Number;
        if (!result.Conceded && result.Mode is GameMode.Friendly or GameMode.Competitive && (result.Season ?? season) == season)
            player = CountFeats(player, result);
        var isRepeated = result.Mode == GameMode.Academy && player.AcademyStagesDone.Contains(result.Stage);
        if (!result.Conceded && !isRepeated)
            player = Progress.GainXp(player, SeasonPass.XpFor(result.Outcome));

        return result.Mode switch
        {
            GameMode.Academy when !result.Conceded => player with { AcademyStagesDone = player.AcademyStagesDone.Add(result.Stage) },
            GameMode.Competitive => Score(player, result),
            _ => player,
        };
    }

    PlayerState CountFeats(PlayerState player, MatchResult result)
    {
        foreach (var (feat, count) in result.Feats)
            player = progress.Did(player, feat, count);
        player = progress.Did(player, Feat.MatchPlayed);
        return result.Outcome == MatchOutcome.Won ? progress.Did(player, Feat.MatchWon) : player;
    }

    static PlayerState CountFriendly(PlayerState player, MatchResult result)
    {
        if (result.Rival is not null)
            player = player with { FriendlyForm = ComputerLevel.FormAfter(player.FriendlyForm, result.Outcome) };
        if (result.Conceded)
            return player;
        player = player with { MatchesPlayed = player.MatchesPlayed + 1 };
        return player.MatchesPlayed == Leagues.MatchesBeforeOpening ? player.Hear("competition-unlocked") : player;
    }

    PlayerState Score(PlayerState player, MatchResult result)
    {
        var standing = player.Competition;
        var (won, drawn, lost) = result.Outcome switch { MatchOutcome.Won => (1, 0, 0), MatchOutcome.Drawn => (0, 1, 0), _ => (0, 0, 1) };
        var record = standing.Record + new CupRecord(won, drawn, lost, result.GoalDifference);
        var rivals = standing.RivalRecords;
        if (result.Rival is var (name, difference))
            rivals = rivals.SetItem(name, rivals.GetValueOrDefault(name, CupRecord.None) + new CupRecord(lost, drawn, won, difference));
        var points = record.Points - standing.Record.Points;
        // It counts for the week in which it ends, but its energy was that of the week in which it began.
        var energy = Math.Max(0, standing.Energy - (standing.IsOfWeek(result.BegunAt) ? 1 : 0));
        player = player with
        {
            Competition = standing with
            {
                Record = record,
                RivalRecords = rivals,
                Energy = energy,
                NextEnergyAt = standing.NextEnergyAt ?? PlayerClock.EnergyAfter(energy, clock.Now, CupWeek.At(clock.Now)),
            },
        };
        return player.Show(new()
        {
            CompetitionPointsChanged = new()
            {
                CompetitionId = CupWeek.Find(standing.WeekId)!.CupId, WeekId = standing.WeekId, PointsAwarded = points,
            },
        });
    }
}
