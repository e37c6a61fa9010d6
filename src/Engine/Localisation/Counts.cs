using System.Globalization;

namespace Fieldmark.Engine.Localisation;

/// <summary>Writes numbers that may grow large as the whole game does. Texts do so with theirs by themselves.</summary>
public static class Counts
{
    // A narrow gap reads the same in every language, which neither a comma nor a point does.
    static readonly NumberFormatInfo Gaps = new() { NumberGroupSeparator = "\u202f" };

    public static string InThousands(long count) => count.ToString("N0", Gaps);
}
