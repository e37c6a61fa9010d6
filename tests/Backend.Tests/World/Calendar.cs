using Fieldmark.Backend.World;
using Microsoft.Extensions.Time.Testing;

namespace Fieldmark.Backend.Tests.World;

/// <summary>A world and moments in it that several tests share.</summary>
static class Calendar
{
    /// <summary>A Saturday in the middle of season 2.</summary>
    public static readonly DateTimeOffset Now = new(2026, 12, 26, 12, 0, 0, TimeSpan.Zero);

    public static readonly GameWorld World = At(Now);

    /// <summary>The world of a moment, in which time stands still.</summary>
    public static GameWorld At(DateTimeOffset now) => new(new FakeTimeProvider(now));

    /// <summary>Noon of every day of two years, so that each weekday, season and event comes up.</summary>
    public static IEnumerable<DateTimeOffset> Days => Enumerable.Range(0, 730).Select(day => Now.AddDays(day - 200));
}
