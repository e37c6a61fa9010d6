namespace Fieldmark.Client.Ui.Localisation;

/// <summary>Hands lengths of time to texts.</summary>
public static class LocalisationTime
{
    /// <summary>"Days", "Hours", "Minutes" and "Seconds" of a length of time; the days may count as hours.</summary>
    public static IReadOnlyDictionary<string, object?> ParametersForTimeSpan(
        TimeSpan span, bool convertDaysToHours) => new Dictionary<string, object?>
    {
        ["Days"] = convertDaysToHours ? 0 : span.Days,
        ["Hours"] = convertDaysToHours ? span.Hours + span.Days * 24 : span.Hours,
        ["Minutes"] = span.Minutes,
        ["Seconds"] = span.Seconds,
    };
}
