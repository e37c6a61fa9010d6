namespace Fieldmark.Client.Ui;

public static partial class UiUtils
{
    /// <summary>The largest unit in which a length of time is said.</summary>
    public enum TimeUnits
    {
        Days = 0,
        Hours = 1,
        Minutes = 2,
        Seconds = 3,
    }

    /// <summary>
    /// "Days", "Hours", "Minutes" and "Seconds" of a time that is left. What larger units would hold stays in the largest one allowed.
    /// </summary>
    public static IReadOnlyDictionary<string, object?> TimeParametersForSeconds(double seconds, TimeUnits maxUnit)
    {
        // Not a number, no time and endless time are all shown as nothing.
        var rest = seconds > 0 && double.IsFinite(seconds) ? (int)Math.Min(Math.Ceiling(seconds), int.MaxValue) : 0;
        int Take(TimeUnits unit, int length)
        {
            var count = unit >= maxUnit ? rest / length : 0;
            rest -= count * length;
            return count;
        }
        return new Dictionary<string, object?>
        {
            ["Days"] = Take(TimeUnits.Days, 86_400),
            ["Hours"] = Take(TimeUnits.Hours, 3600),
            ["Minutes"] = Take(TimeUnits.Minutes, 60),
            ["Seconds"] = Take(TimeUnits.Seconds, 1),
        };
    }

    /// <summary>The parts of a date by name, as they are: nothing is converted to another time zone.</summary>
    public static IReadOnlyDictionary<string, object?> DateTimeParameters(DateTime date) => new Dictionary<string, object?>
    {
        ["Year"] = date.Year,
        ["Month"] = date.Month,
        ["Day"] = date.Day,
        ["Hour"] = date.Hour,
        ["Minute"] = date.Minute,
        ["Second"] = date.Second,
    };
}
