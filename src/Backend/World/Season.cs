namespace Fieldmark.Backend.World;

/// <summary>A year of football with cards of its own.</summary>
public sealed class Season(int number, DateTimeOffset startsAt, DateTimeOffset endsAt, IReadOnlyList<Card> cards)
{
    /// <summary>The client hides cards of this season; the academy's cards belong to it.</summary>
    public const int Hidden = 99;

    /// <summary>A season runs from August to July. The second one began in 2026.</summary>
    const int YearOfFirst = 2025;

    /// <summary>When the first season began. No machine with a right date is earlier.</summary>
    public static DateTimeOffset First => StartOf(YearOfFirst);

    readonly Card[][] _byTier = [.. Enumerable.Range(0, 1 + (int)CardTier.Exclusive).Select(tier =>
        cards.Where(card => (int)card.Tier == tier && card.Variant?.Type != CardVariant.Parallel).ToArray())];

    public int Number { get; } = number;
    public DateTimeOffset StartsAt { get; } = startsAt;
    public DateTimeOffset EndsAt { get; } = endsAt;
    public IReadOnlyList<Card> Cards { get; } = cards;

    /// <summary>Every season from the first to the one after next summer, so that nobody's cards ever vanish.</summary>
    /// <param name="atLeast">How many there have to be, however early it is.</param>
    public static IReadOnlyList<Season> At(DateTimeOffset now, int atLeast = 0)
    {
        var year = YearOf(now);
        // A clock that runs before the game's first year still finds one season past, one running and one to come.
        var first = Math.Min(YearOfFirst, year - 1);
        return [.. Enumerable.Range(1, Math.Max(year - first + 2, atLeast)).Select(number =>
            new Season(number, StartOf(first + number - 1), StartOf(first + number), CardGenerator.Generate(number)))];
    }

    /// <summary>The cards of a tier without their parallels.</summary>
    public IReadOnlyList<Card> CardsOf(CardTier tier) => _byTier[(int)tier];

    public Card? ParallelOf(Card card) =>
        Cards.FirstOrDefault(other => other.Variant is { Type: CardVariant.Parallel } variant && variant.ParentId == card.Id);

    public bool IsRunning(DateTimeOffset now) => now >= StartsAt && now < EndsAt;

    /// <summary>When the next season begins.</summary>
    public static DateTimeOffset NextStart(DateTimeOffset now) => StartOf(YearOf(now) + 1);

    /// <summary>The year in which the season of a moment has begun.</summary>
    static int YearOf(DateTimeOffset now) => now.UtcDateTime is var date && date.Month >= 8 ? date.Year : date.Year - 1;

    static DateTimeOffset StartOf(int year) => new(year, 8, 1, 0, 0, 0, TimeSpan.Zero);
}
