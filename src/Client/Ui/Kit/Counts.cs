using System.Globalization;

namespace Fieldmark.Client.Ui.Kit;

/// <summary>Writes numbers that may grow large.</summary>
public static class Counts
{
    // A narrow gap reads the same in every language, which neither a comma nor a point does.
    static readonly NumberFormatInfo Gaps = new() { NumberGroupSeparator = "\u202f" };

    public static string InThousands(long count) => count.ToString("N0", Gaps);
}
