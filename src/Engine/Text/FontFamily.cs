namespace Fieldmark.Engine.Text;

/// <summary>
/// One of the game's typefaces: its files in the fonts folder, in the order in which a character is looked for. What none
/// of them has comes from the fonts for other scripts, in a weight that suits.
/// </summary>
public sealed record FontFamily(string Name, bool Heavy, params string[] Files)
{
    /// <summary>Numbers, titles, button labels.</summary>
    public static readonly FontFamily Dela = new("Dela Gothic One", true, "dela-gothic-one");

    /// <summary>Surnames, figures in rows.</summary>
    public static readonly FontFamily ExtraCondensed = new("Sofia Sans Extra Condensed Black", true, "sofia-sans-extra-condensed-900");

    /// <summary>The bolder partner of <see cref="Condensed"/>.</summary>
    public static readonly FontFamily CondensedBold = new("Sofia Sans Condensed ExtraBold", true, Parts("sofia-sans-condensed-800"));

    /// <summary>Sentences, labels, tabs.</summary>
    public static readonly FontFamily Condensed =
        new("Sofia Sans Condensed Bold", false, Parts("sofia-sans-condensed-700")) { Bold = CondensedBold };

    /// <summary>What bold runs are set in; none where the family is as bold as it gets.</summary>
    public FontFamily? Bold { get; init; }

    public bool Equals(FontFamily? other) => Name == other?.Name;

    public override int GetHashCode() => Name.GetHashCode();

    static string[] Parts(string name) =>
        [$"{name}-latin", $"{name}-latin-ext", $"{name}-cyrillic", $"{name}-cyrillic-ext", $"{name}-greek"];
}
