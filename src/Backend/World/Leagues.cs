namespace Fieldmark.Backend.World;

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
