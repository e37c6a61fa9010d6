using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Backend.Players;

/// <summary>
/// What a player gets when a week, a pass or a season is over. It opens packs and pays, so unlike the
/// <see cref="PlayerClock"/> it belongs inside a change that is saved.
/// </summary>
public sealed class Settlement(GameWorld world, PlayerClock clock, Rewards rewards)
{
    /// <summary>The state as it is by now, with everything paid that has ended since.</summary>
    public PlayerState Advance(PlayerState player)
    {
        var now = clock.Now;
        // A week that was played in ends also when the clock was once further ahead.
        var latest = player.LatestStanding();
        CompetitionStanding[] standings = player.Competition.Record.Matches > 0 ? [player.Competition, latest] : [latest];
        List<Goods> unclaimed = [];
        player = player with
        {
            Pass = TakeUnclaimed(player.Pass, now, unclaimed),
            OtherPasses = PlayerClock.Each(player.OtherPasses, pass => TakeUnclaimed(pass, now, unclaimed)),
        };

        // Packs count towards challenges, and their experience belongs to the pass that runs now.
        player = PlayerClock.Advance(player, now);
        foreach (var standing in standings.Distinct())
        {
            if (CupWeek.Find(standing.WeekId) is { } week && week.EndsAt <= now)
                player = EndWeek(player, week, standing);
        }
        if (unclaimed.Count > 0)
            player = rewards.Award(player.Hear("pass-ended"), unclaimed);
        return BeginSeason(player);
    }

    /// <summary>
    /// A week in which the player was away altogether costs nothing, also when a change by somebody else has given him a place in it, or
    /// when he has left his game open.
    /// </summary>
    PlayerState EndWeek(PlayerState player, CupWeek week, CompetitionStanding standing)
    {
        if (standing.Record.Matches == 0 && !(player.ActedAt >= week.StartsAt && player.ActedAt < week.EndsAt))
            return player;
        var place = player.TableOf(standing, week.EndsAt).Single(row => row.IsPlayer).Place;
        var (outcome, league) = Leagues.After(standing.League, place, standing.Record.Matches);
        // A clock that was set back lets the same week end again.
        var mark = $"week {week.Id}";
        if (outcome == CupOutcome.NotApplicable || player.UsedOnce.Contains(mark))
            return player;

        var ended = new CompetitionWeekEnded
        {
            CompetitionId = week.CupId,
            WeekId = week.Id,
            Outcome = (CompetitionOutcome)outcome,
            NextWeekInfo = new() { NextLeagueId = $"league-{league}", NextLeagueNumber = league },
        };
        player = player with { UsedOnce = player.UsedOnce.Add(mark), Competition = player.Competition with { League = league } };
        var looks = player.Cosmetics;
        if (standing.Record.Matches > 0 && Leagues.Prizes(week, standing.League, place) is { Count: > 0 } prizes)
            (player, ended.Rewards) = rewards.Give(player, prizes);
        player = player.Show(new() { CompetitionWeekEnded = ended }, standing with { LooksAtEnd = looks });
        player = rewards.CountPacks(player, ended.Rewards);
        return league == standing.League ? player : player.Hear(league < standing.League ? "promoted" : "relegated");
    }

    /// <summary>Counts as paid, and adds to the goods, what a pass that is over still owes.</summary>
    PassProgress TakeUnclaimed(PassProgress progress, DateTimeOffset now, List<Goods> goods)
    {
        var period = new EventPeriod(progress.Period);
        if (progress.Xp == 0 || now < period.EndsAt)
            return progress;
        foreach (var level in world.PassOf(period).Levels)
        {
            var earned = SeasonPass.TimesEarned(level, progress.Xp);
            foreach (var reward in progress.HasPremium ? [level.Free, level.Premium] : new[] { level.Free })
            {
                var owed = earned - progress.Paid.GetValueOrDefault(reward.Id);
                if (owed < 1)
                    continue;
                goods.AddRange(reward.Goods.Select(item => item with { Count = item.Count * owed }));
                progress = progress with { Paid = progress.Paid.SetItem(reward.Id, earned) };
            }
        }
        return progress;
    }

    /// <summary>
    /// The cup is played with cards of the running season, which nobody has on its first day. Only who may play in it is sent there.
    /// </summary>
    PlayerState BeginSeason(PlayerState player)
    {
        if (player.HasBegun(world.Running))
            return player;
        player = player.WithStarterDeck(world);
        return player.MatchesPlayed < Leagues.MatchesBeforeOpening ? player : player.Hear("new-season");
    }
}
