using Fieldmark.Client.Core.Tables;

namespace Fieldmark.Client.Ui.Localisation;

/// <summary>A typeface, and the colour that it is printed in.</summary>
/// <param name="Material">None leaves the label its own.</param>
public sealed record LocalizedFontSettings(FontFamily Font, SKColor? Material = null);

/// <summary>A typeface that can differ from language to language.</summary>
public sealed record LocalizedFont(LocalizedFontSettings Settings, params BaseIdDataPair<string, LocalizedFontSettings>[] Locales)
{
    public static readonly LocalizedFont Plain = new(new LocalizedFontSettings(FontFamily.Condensed));

    /// <summary>For light letters on a dark ground. German rules are too long for it.</summary>
    public static readonly LocalizedFont Strong = new(
        new LocalizedFontSettings(FontFamily.CondensedBold), new BaseIdDataPair<string, LocalizedFontSettings>("de", Plain.Settings));

    public LocalizedFontSettings For(Locale locale) =>
        Array.Find(Locales, row => row.Id == locale.Code) is { Data: { } settings } ? settings : Settings;
}
