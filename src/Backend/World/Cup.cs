namespace Fieldmark.Backend.World;

/// <summary>What the end of a week means for a player's league, numbered as in the protocol.</summary>
public enum CupOutcome { NotApplicable = 1, Maintained, Promoted, Relegated, AutoRelegated }

/// <summary>One week of a cup, Monday to Monday.</summary>
public sealed record CupWeek(EventPeriod Cup, int Number)
{
    public string CupId => $"cup-{Cup.Number}";
    public string Id => $"{CupId}-week-{Number}";
    public Words Name => Cup.Named("Cup", "Pokal");
    public DateTimeOffset StartsAt => Cup.StartsAt.AddDays(7 * (Number - 1));
    public DateTimeOffset EndsAt => StartsAt.AddDays(7);

    /// <summary>When the derby weekend begins: on Friday afternoon.</summary>
    public DateTimeOffset WeekendStartsAt => StartsAt.AddDays(4).AddHours(16);

    /// <summary>Energy comes back until a day before the end, so that the last day is played with what is left.</summary>
    public DateTimeOffset EnergyReturnsUntil => EndsAt.AddDays(-1);

    public CupWeek Next() =>
        Number < EventPeriod.Weeks ? this with { Number = Number + 1 } : new CupWeek(new EventPeriod(Cup.Number + 1), 1);

    public static CupWeek At(DateTimeOffset now)
    {
        var cup = EventPeriod.At(now);
        return new CupWeek(cup, 1 + (now - cup.StartsAt).Days / 7);
    }

    /// <summary>The week that a client names, or none for a text that names no week.</summary>
    public static CupWeek? Find(string weekId)
    {
        var parts = weekId.Split('-');
        return parts.Length == 4 && int.TryParse(parts[1], out var cup) && int.TryParse(parts[3], out var number)
            && number is >= 1 and <= EventPeriod.Weeks && cup is >= 0 and < 10_000
            && new CupWeek(new EventPeriod(cup), number) is var week && week.Id == weekId ? week : null;
    }
}

/// <summary>Places of a league's table that play for the same prizes.</summary>
public sealed record CupBracket(Words Name, int FirstPlace, int LastPlace, IReadOnlyList<Goods> Prizes);

/// <summary>The leagues of the cup: 8 is where everybody starts, 1 is the top.</summary>
public static class Leagues
{
    public const int Lowest = 8;
    public const int Places = 12;
    public const int PromotedPlaces = 3;
    public const int RelegatedPlaces = 3;

    public const int MatchesBeforeOpening = 3;
    public const int MaximumEnergy = 5;
    public static readonly TimeSpan EnergyEvery = TimeSpan.FromHours(4);

    public static bool IsPromoted(int league, int place) => league > 1 && place <= PromotedPlaces;

    public static bool IsRelegated(int league, int place) => league < Lowest && place > Places - RelegatedPlaces;

    /// <summary>The table in steps from the top. The higher the league, the more gold.</summary>
    public static IReadOnlyList<CupBracket> Brackets(CupWeek week, int league)
    {
        var rank = Lowest - league;
        var cosmetics = Cosmetics.Earned.ToList();
        new Dice(week.Id).Shuffle(cosmetics);
        var back = cosmetics.First(cosmetic => cosmetic.Kind == CosmeticKind.CardBack);
        var ball = cosmetics.First(cosmetic => cosmetic.Kind == CosmeticKind.Ball);
        // Nobody goes up from the first league, or down from the last.
        var second = league > 1 ? new Words("Promotion", "Aufstieg") : new Words("Podium", "Podest");
        var last = league < Lowest ? new Words("Relegation", "Abstieg") : new Words("Chasing pack", "Verfolger");
        return
        [
            new(new("Champion", "Meister"), 1, 1, [Goods.Of(Packs.Performers), Goods.Of(back), Goods.Gold(100 + 25 * rank)]),
            new(second, 2, PromotedPlaces, [Goods.Of(Packs.Season), Goods.Of(ball), Goods.Gold(60 + 15 * rank)]),
            new(
                new($"League {league}", $"Liga {league}"), PromotedPlaces + 1, Places - RelegatedPlaces,
                [Goods.Of(Packs.Free), Goods.Gold(30 + 10 * rank)]),
            new(last, Places - RelegatedPlaces + 1, Places, []),
        ];
    }

    /// <summary>Everything that a place wins: its own step and all steps below it.</summary>
    public static IReadOnlyList<Goods> Prizes(CupWeek week, int league, int place) =>
        [.. Brackets(week, league).Where(bracket => bracket.LastPlace >= place).SelectMany(bracket => bracket.Prizes)];

    /// <summary>Where a player goes after a week. Whoever did not play drops a league without a look at the table.</summary>
    public static (CupOutcome Outcome, int League) After(int league, int place, int matches) =>
        matches == 0 ? league < Lowest ? (CupOutcome.AutoRelegated, league + 1) : (CupOutcome.NotApplicable, league)
        : IsPromoted(league, place) ? (CupOutcome.Promoted, league - 1)
        : IsRelegated(league, place) ? (CupOutcome.Relegated, league + 1)
        : (CupOutcome.Maintained, league);
}
