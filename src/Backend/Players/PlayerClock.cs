using System.Collections.Immutable;
using Fieldmark.Backend.Printed;
using Fieldmark.Backend.Trading;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>What time alone does to a player: cooldowns end, energy returns, a new week begins.</summary>
public sealed class PlayerClock(TimeProvider time)
{
    /// <summary>More than the wrong dates that anybody plays at in a row. They are written with every change.</summary>
    const int MostOtherPasses = 4;

    public DateTimeOffset Now => time.GetUtcNow();

    /// <summary>The state as it is by now.</summary>
    public PlayerState Advance(PlayerState player) => Advance(player, Now);

    /// <summary>The state as it is at a moment.</summary>
    public static PlayerState Advance(PlayerState player, DateTimeOffset now)
    {
        player = Shorten(player, now).CloseDueOrders(now).FailDuePrintOrders(now);
        var week = CupWeek.At(now);
        if (player.Pass.Period != week.Cup.Number)
            player = ChangePass(player, week.Cup.Number);
        if (player.Competition.WeekId != week.Id)
        {
            var latest = player.LatestStanding();
            var next = player.LastCompetition?.WeekId == week.Id ? player.LastCompetition : StandingIn(week, latest);
            // A clock that is wrong twice must not lose the week that it left first.
            var isAtStake = latest != next && latest.Record.Matches > 0 && CupWeek.Find(latest.WeekId)?.StartsAt > now;
            player = player with { Competition = next, LastCompetition = isAtStake ? latest : player.Competition };
        }
        return player with
        {
            Challenges = Advance(player.Challenges, player.Id, now), Competition = Refresh(player.Competition, week, now),
        };
    }

    /// <summary>Ends when the player is no longer as seen; true when only time has passed and the state has to be advanced.</summary>
    /// <param name="jump">Ends when the date has jumped, which the timer here doesn't notice.</param>
    public async Task<bool> ChangeOrDue(Player player, PlayerState seen, Task jump, CancellationToken stop)
    {
        // Once an hour there may be news; and nothing may spin.
        var wait = TimeSpan.FromSeconds(Math.Clamp((NextEvent(seen) - Now).TotalSeconds, 1, 3600));
        using var waiting = CancellationTokenSource.CreateLinkedTokenSource(stop);
        try
        {
            var change = Task.WhenAny(player.ChangeAfter(seen), jump).WaitAsync(wait, time, waiting.Token);
            // Looked at only now: time that passed before the wait began would not end it.
            if (Advance(seen) != seen)
            {
                await waiting.CancelAsync();
                return true;
            }
            return await change == jump;
        }
        catch (TimeoutException)
        {
            return true;
        }
    }

    /// <summary>When <see cref="Advance(PlayerState)"/> will next change something.</summary>
    DateTimeOffset NextEvent(PlayerState player)
    {
        IEnumerable<DateTimeOffset?> events =
        [
            CupWeek.At(Now).EndsAt, Season.NextStart(Now), player.Challenges.NextReplacementAt, player.Competition.NextEnergyAt,
            .. player.Challenges.Open.Select(open => open.RestsUntil),
            .. player.SellOrders.Select(order => order.ClosesAt()),
            .. player.PrintOrders.Where(order => order.IsOpen).Select(order => order.ExpiresAt),
        ];
        return events.Min()!.Value;
    }

    /// <summary>
    /// A clock that was ahead leaves behind waits that would last until it is as late as it was then. None may last longer than its length.
    /// </summary>
    static PlayerState Shorten(PlayerState player, DateTimeOffset now) => player with
    {
        FreePackFrom = Earlier(player.FreePackFrom, now + Economy.FreePackEvery),
        AdPackFrom = Earlier(player.AdPackFrom, now + Economy.AdEvery),
        Challenges = player.Challenges with
        {
            NextReplacementAt = Earlier(player.Challenges.NextReplacementAt, DayAfter(now)),
            Open = Each(player.Challenges.Open, open =>
                open.RestsUntil > now + Challenges.Cooldown ? open with { RestsUntil = now + Challenges.Cooldown } : open),
        },
        SellOrders = Each(player.SellOrders, order => order.ListedBy(now)),
        PrintOrders = Each(player.PrintOrders, order => order.IsOpen && order.CreatedAt > now ? order with { CreatedAt = now } : order),
    };

    static DateTimeOffset Earlier(DateTimeOffset one, DateTimeOffset two) => one < two ? one : two;

    static DateTimeOffset DayAfter(DateTimeOffset now) => new DateTimeOffset(now.UtcDateTime.Date, TimeSpan.Zero).AddDays(1);

    /// <summary>The same list when nothing in it has changed.</summary>
    internal static ImmutableList<T> Each<T>(ImmutableList<T> list, Func<T, T> change) where T : class
    {
        foreach (var item in list)
        {
            if (change(item) is var changed && !ReferenceEquals(changed, item))
                list = list.Replace(item, changed);
        }
        return list;
    }

    static ChallengeBoard Advance(ChallengeBoard board, string player, DateTimeOffset now)
    {
        if (board.NextReplacementAt <= now)
            board = board with
            {
                ReplacementsLeft = Challenges.ReplacementsADay,
                NextReplacementAt = DayAfter(now),
            };
        while (board.Open.Count < Challenges.Slots)
            board = board with { Open = board.Open.Add(Next(board, player, now)) };
        foreach (var open in board.Open)
        {
            if (open.RestsUntil <= now)
                board = board with { Open = board.Open.Replace(open, Next(board, player, now)) };
        }
        return board;
    }

    /// <summary>A new challenge, unlike all that are on the board.</summary>
    public static OpenChallenge Next(ChallengeBoard board, string player, DateTimeOffset now)
    {
        var id = Guid.NewGuid().ToString("N");
        return new(id, Challenges.Next(new Dice($"{player} {now.Ticks} {id}"), board.Open.Select(open => open.ChallengeId)).Id, 0, null);
    }

    /// <summary>
    /// Lets the pass of a period run. Of those that were used nobody knows which one a wrong date has ended, so each of the last few waits
    /// until it runs again.
    /// </summary>
    static PlayerState ChangePass(PlayerState player, int period)
    {
        var used = player.OtherPasses.Add(player.Pass).FindAll(pass => pass.Xp > 0 || pass.HasPremium);
        return player with
        {
            Pass = used.Find(pass => pass.Period == period) ?? new() { Period = period },
            OtherPasses = [.. used.Where(pass => pass.Period != period).TakeLast(MostOtherPasses)],
        };
    }

    static CompetitionStanding StandingIn(CupWeek week, CompetitionStanding before) =>
        new() { WeekId = week.Id, League = before.League == 0 ? Leagues.Lowest : before.League, Energy = Leagues.MaximumEnergy };

    static CompetitionStanding Refresh(CompetitionStanding standing, CupWeek week, DateTimeOffset now)
    {
        while (standing.NextEnergyAt is { } due && due <= now)
        {
            var energy = standing.Energy + 1;
            standing = standing with { Energy = energy, NextEnergyAt = EnergyAfter(energy, due, week) };
        }
        // A clock that was ahead may have said that the week has no energy left, or promised the next one for later.
        return EnergyAfter(standing.Energy, now, week) is { } soon && !(standing.NextEnergyAt <= soon)
            ? standing with { NextEnergyAt = soon }
            : standing;
    }

    /// <summary>When a player who has so much energy gets more; never once the week's energy has run out.</summary>
    public static DateTimeOffset? EnergyAfter(int energy, DateTimeOffset from, CupWeek week) =>
        energy < Leagues.MaximumEnergy && from + Leagues.EnergyEvery <= week.EnergyReturnsUntil ? from + Leagues.EnergyEvery : null;
}
