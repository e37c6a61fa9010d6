namespace Fieldmark.Backend.World;

/// <summary>Six weeks with a theme. A season pass and a cup run through each of them, one after another for ever.</summary>
public sealed record EventPeriod(int Number)
{
    public const int Weeks = 6;

    // The English name, and the German one as the first half of a compound.
    static readonly (string English, string German)[] Themes =
    [
        ("Lantern", "Laternen"), ("Harbour", "Hafen"), ("Comet", "Kometen"), ("Meadow", "Wiesen"), ("Copper", "Kupfer"),
        ("Thunder", "Donner"), ("Orchard", "Obstgarten"), ("Glacier", "Gletscher"), ("Ember", "Glut"), ("Tidal", "Gezeiten"),
    ];

    // A Monday so long ago that no clock is set before it.
    static readonly DateTimeOffset First = new(1990, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public DateTimeOffset StartsAt => First.AddDays(Number * 7 * Weeks);
    public DateTimeOffset EndsAt => First.AddDays((Number + 1) * 7 * Weeks);

    public static EventPeriod At(DateTimeOffset now) => new((now - First).Days / (7 * Weeks));

    public string PassId => $"pass-{Number}";

    /// <summary>The theme followed by a noun: "Lantern Cup", "Laternen-Pokal".</summary>
    public Words Named(string english, string german)
    {
        var theme = Themes[Number % Themes.Length];
        return new Words($"{theme.English} {english}", $"{theme.German}-{german}");
    }
}
