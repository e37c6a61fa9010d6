namespace Fieldmark.Backend.World;

/// <summary>A year of football with cards of its own.</summary>
public sealed record Season(int Number, DateTimeOffset StartsAt, DateTimeOffset EndsAt, IReadOnlyList<Card> Cards)
{
    /// <summary>The client hides cards of this season; the academy's cards belong to it.</summary>
    public const int Hidden = 99;

    /// <summary>A season runs from August to July. The second one began in 2026.</summary>
    private const int YearOfFirst = 2025;

    /// <summary>Every season from the first to the one after next summer, so that nobody's cards ever vanish.</summary>
    public static IReadOnlyList<Season> At(DateTimeOffset now)
    {
        now = now.ToUniversalTime();
        var year = now.Month >= 8 ? now.Year : now.Year - 1;
        // A clock that runs before the game's first year still finds one season past, one running and one to come.
        var first = Math.Min(YearOfFirst, year - 1);
        return [.. Enumerable.Range(1, year - first + 2).Select(number =>
            new Season(number, StartOf(first + number - 1), StartOf(first + number), CardGenerator.Generate(number)))];
    }

    public bool IsRunning(DateTimeOffset now) => now >= StartsAt && now < EndsAt;

    private static DateTimeOffset StartOf(int year) => new(year, 8, 1, 0, 0, 0, TimeSpan.Zero);
}
