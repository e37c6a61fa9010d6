using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using HarfBuzzSharp;

namespace Fieldmark.Engine.Text;

/// <summary>
/// The fonts of one game, and every text that was laid out with them lately: asking for the same text again costs a look-up.
/// Belongs to the game's thread.
/// </summary>
public sealed partial class FontLibrary : IDisposable
{
    /// <summary>More than the texts on the fullest screens, so that the ones in use stay.</summary>
    const int MostLayouts = 4000;

    static readonly Language Russian = new("ru");

    /// <summary>
    /// Asked after the family's own fonts and the East Asian ones. The whole Chinese file is the only one with rare characters
    /// and symbols; the others are for players' names.
    /// </summary>
    static readonly string[] LastFonts = ["noto-sans-sc-700", "noto-sans-hebrew-700", "noto-sans-thai-700", "noto-sans-devanagari-700"];

    /// <summary>Ideographs fill their squares: at full size they would shout beside letters.</summary>
    const float EastAsianScale = 0.92f;

    readonly string _folder;
    readonly IGameLogger _log;
    readonly Dictionary<string, FontFile> _files = [];
    readonly Dictionary<FontFamily, FontFile[]> _chains = [];
    readonly Dictionary<Rune, FontFile?> _system = [];
    readonly Dictionary<(string Text, TextStyle Style, TextFit Fit, bool Plain), TextLayout> _layouts = [];
    readonly HashSet<(string, string)> _reported = [];
    readonly Typesetter _typesetter;
    string _language = "en";
    long _uses;

    public FontLibrary(IGameLogger log, string? folder = null)
    {
        _log = log;
        _folder = folder ?? Content.Path("fonts");
        _typesetter = new Typesetter(this);
    }

    /// <summary>Finds the inline icons of texts by name.</summary>
    public Func<string, TextIcon?>? Icons { get; set; }

    /// <summary>What markup can use by name.</summary>
    public Dictionary<string, RunStyle> Styles { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Code of the language that the game speaks. It decides the look of characters that Chinese and Japanese share. Texts
    /// laid out before keep theirs.
    /// </summary>
    public string Language
    {
        get => _language;
        set
        {
            if (_language == value)
                return;
            _language = value;
            try
            {
                Culture = CultureInfo.GetCultureInfo(value);
            }
            catch (CultureNotFoundException)
            {
                Culture = CultureInfo.InvariantCulture;
            }
            ShapingLanguage = new Language(Culture);
            _chains.Clear();
            _layouts.Clear();
        }
    }

    internal Language ShapingLanguage { get; private set; } = new("en");

    /// <summary>Our sentence font would draw Cyrillic letters the Bulgarian way, which other readers stumble over.</summary>
    internal Language Cyrillic => _language == "bg" ? ShapingLanguage : Russian;

    internal CultureInfo Culture { get; private set; } = CultureInfo.GetCultureInfo("en");

    /// <summary>Draws every layout of this library; each sets what it needs before it draws.</summary>
    internal SKPaint Paint { get; } = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };

    /// <summary>Lays a text out. In a plain one, such as a player's name, nothing is markup.</summary>
    public TextLayout Layout(string? text, TextStyle style, TextFit? fit = null, bool plain = false)
    {
        var key = (text ?? "", style, fit ?? TextFit.Free, plain);
        if (!_layouts.TryGetValue(key, out var layout))
        {
            if (_layouts.Count >= MostLayouts)
                Forget();
            layout = _typesetter.Set(key.Item1, key.Item2, key.Item3, plain);
            _layouts.Add(key, layout);
        }
        layout.LastUse = ++_uses;
        return layout;
    }

    /// <summary>The font to show a character in: the first that has it, or else the first of all, with its empty box.</summary>
    internal FontFile? Find(FontFamily family, Rune character)
    {
        var chain = Chain(family);
        foreach (var file in chain)
        {
            if (file.Has(character))
                return file;
        }
        return FromSystem(character) ?? chain.FirstOrDefault(f => f.IsOpen());
    }

    /// <summary>The first font that has all these characters, so that a Chinese word does not mix two of them.</summary>
    internal FontFile? FindForAll(FontFamily family, HashSet<Rune> characters) =>
        Chain(family).FirstOrDefault(f => characters.All(f.Has));

    internal FontFile? First(FontFamily family) => Chain(family).FirstOrDefault(f => f.IsOpen());

    /// <summary>Logs once that something named by a text or a family is not there.</summary>
    internal void Report(string kind, string name, string consequence)
    {
        if (_reported.Add((kind, name)))
            _log.Warning($"Unknown {kind} \"{name}\" in a text. {consequence}");
    }

    FontFile[] Chain(FontFamily family)
    {
        if (_chains.TryGetValue(family, out var chain))
            return chain;
        var weight = family.Heavy ? "900" : "700";
        string[] east = _language[..Math.Min(2, _language.Length)] switch
        {
            "zh" => ["sc", "jp", "kr"],
            "ko" => ["kr", "jp", "sc"],
            _ => ["jp", "kr", "sc"],
        };
        string[] files = [.. family.Files, .. east.Select(e => $"noto-sans-{e}-{weight}"), $"noto-sans-arabic-{weight}", .. LastFonts];
        chain = [.. files.Distinct().Select(File)];
        _chains.Add(family, chain);
        return chain;
    }

    FontFile File(string name)
    {
        if (!_files.TryGetValue(name, out var file))
        {
            var scale = EastAsianFont().IsMatch(name) ? EastAsianScale : 1;
            file = FontFile.FromFile(name, Path.Combine(_folder, name + ".ttf"), scale, _log);
            _files.Add(name, file);
        }
        return file;
    }

    /// <summary>Players write names in scripts that we ship no font for; the system may have one.</summary>
    FontFile? FromSystem(Rune character)
    {
        if (_system.TryGetValue(character, out var known))
            return known;
        var typeface = SKFontManager.Default.MatchCharacter(character.Value);
        FontFile? file = null;
        if (typeface != null && !_files.TryGetValue(typeface.FamilyName, out file))
            _files.Add(typeface.FamilyName, file = FontFile.FromSystem(typeface, _log));
        if (file?.Has(character) == false)
            file = null;
        _system.Add(character, file);
        return file;
    }

    /// <summary>
    /// Forgets the half that was not asked for lately. Whoever still shows one of them keeps it, so they are left to the
    /// garbage collector.
    /// </summary>
    void Forget()
    {
        var limit = _layouts.Values.Select(l => l.LastUse).Order().ElementAt(_layouts.Count / 2);
        foreach (var (key, layout) in _layouts)
        {
            if (layout.LastUse < limit)
                _layouts.Remove(key);
        }
    }

    [GeneratedRegex("^noto-sans-(jp|kr|sc)-")]
    private static partial Regex EastAsianFont();

    public void Dispose()
    {
        _layouts.Clear();
        _chains.Clear();
        foreach (var file in _files.Values)
            file.Dispose();
        _files.Clear();
        _typesetter.Dispose();
        Paint.Dispose();
    }
}
