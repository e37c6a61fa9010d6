namespace Fieldmark.Client.Core.Utilities;

/// <summary>What the player's own clock shows.</summary>
public static class LocalTime
{
    public static DateTime ToLocalTime(this TimeProvider clock, DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(utc, clock.LocalTimeZone);
}
