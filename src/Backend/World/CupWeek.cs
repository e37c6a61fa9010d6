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
