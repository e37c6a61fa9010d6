namespace Fieldmark.Client.Kit;

/// <summary>The three voices of the game's type.</summary>
public static class Letters
{
    /// <summary>Numbers, titles, button labels: 38 to 280.</summary>
    public static TextStyle Dela(float size, SKColor? colour = null) =>
        new() { Family = FontFamily.Dela, Size = size, Colour = colour ?? Palette.Chalk, LineHeight = 1 };

    /// <summary>Surnames and figures in rows: 40 to 66.</summary>
    public static TextStyle Figures(float size, SKColor? colour = null) =>
        new() { Family = FontFamily.ExtraCondensed, Size = size, Colour = colour ?? Palette.Chalk, LineHeight = 1 };

    /// <summary>Sentences, labels, tabs: 30 to 42.</summary>
    public static TextStyle Condensed(float size = 36, SKColor? colour = null) =>
        new() { Family = FontFamily.Condensed, Size = size, Colour = colour ?? Palette.Chalk, LineHeight = 1.15f };

    /// <summary>Labels that must stand out from sentences.</summary>
    public static TextStyle Bold(float size = 36, SKColor? colour = null) =>
        new() { Family = FontFamily.CondensedBold, Size = size, Colour = colour ?? Palette.Chalk, LineHeight = 1.15f };
}
