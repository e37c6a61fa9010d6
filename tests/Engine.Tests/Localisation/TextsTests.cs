/*
 * Checks how texts are read, chosen by language and filled with values, and that the shipped texts
 * fit each other and the code. The first tests write small JSON files with Write into a temporary
 * folder, and Load or Initialise reads them from there. The last two read the shipped texts and
 * the C# sources instead, so they fail when a key or placeholder is changed in one place alone.
 * Log entries go to a string that the tests search.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Fieldmark.Engine.Localisation;
using Xunit;

namespace Fieldmark.Engine.Tests.Localisation;

public sealed partial class TextsTests : IDisposable
{
    readonly StringWriter _log = new();
    /// <summary>
    /// xUnit makes a new instance for each test case, so each has a folder of its own, and Dispose
    /// removes it afterwards.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>
    /// A placeholder with forms picks one by its value. Count 1 takes the first of "card|cards",
    /// true takes the first, while null and an empty string take the last, so a null Limit gives
    /// "all you like" of three forms and "any number" of two. Doubled braces become single ones,
    /// and an unclosed brace or an unknown name stays as written.
    /// </summary>
    [Theory]
    [InlineData("en", "{0} beats {1}", "Ada beats 3")]
    [InlineData("en", "{Count:{Count} card|{Count} cards} left", "1 card left")]
    [InlineData("en", "{Limit:one action|{Limit} actions|all you like}", "all you like")]
    [InlineData("en", "{Limit:one action|any number}", "any number")]
    [InlineData("en", "{IsKeeper:with|without} keeper{Rest: and {Rest}|}", "with keeper")]
    [InlineData("en", "{Price:N2} on {Day:d}", "1,234.50 on 3/9/2026")]
    [InlineData("de", "{Price:N2} am {Day:d}", "1.234,50 am 09.03.2026")]
    [InlineData("en", "{Score} points", "1\u202f562 points")]
    [InlineData("en", "{{0}} {oops", "{0} {oops")]
    [InlineData("en", "{Unknown} and {7}", "{Unknown} and {7}")]
    public async Task Placeholders_are_filled(string language, string pattern, string expected)
    {
        // The pattern goes into the JSON unescaped, so a new case must not contain quotes or
        // backslashes. English is written for the German cases too, because reading fails without
        // it.
        Write("en", $$"""{ "a": { "b": "{{pattern}}" } }""");
        Write("de", $$"""{ "a": { "b": "{{pattern}}" } }""");
        using var texts = await Load(language);
        var named = new Dictionary<string, object?>
        {
            ["Count"] = 1, ["Limit"] = null, ["IsKeeper"] = true, ["Rest"] = "", ["Price"] = 1234.5m, ["Score"] = 1562,
            ["Day"] = new DateTime(2026, 3, 9),
        };

        // The first pattern alone is filled by position; the others, even the one with {7}, get
        // the named values.
        Assert.Equal(expected, pattern.Contains("{0} beats") ? texts.Get("a.b", "Ada", 3) : texts.Get("a.b", named));
    }

    [Fact]
    public async Task A_name_brings_no_markup_into_a_text()
    {
        Write("en", """{ "turn": "<b>{0}</b> plays" }""");
        using var texts = await Load("en");

        var shown = texts.Get("turn", "<size=900%>Eve");

        Assert.StartsWith("<b>", shown);
        // The tags of the text itself must survive while those in the argument must not. How they
        // are made harmless is left open.
        Assert.DoesNotContain("<size", shown, StringComparison.Ordinal);
    }

    [Fact]
    public async Task The_language_follows_the_device_and_then_the_player()
    {
        Write("en", """{ "a": "one", "b": "two" }""");
        Write("de", """{ "a": "eins" }""");
        // A damaged language other than English does not stop the reading: it is logged and
        // missing from Locales.
        Write("ja", "{ broken");
        // There is no folder for de-AT, so the choice has to fall back to the plain language, de.
        using var texts = new Texts(new EngineLogger(_log), CultureInfo.GetCultureInfo("de-AT"), _folder);
        var seen = new List<string>();
        using var subscription = texts.OnLocaleChanged.Subscribe(l => seen.Add($"{l.Code}: {texts.Get("a")} {texts.Get("b")}"));
        // Before the texts are read a key gives an empty string; afterwards an unknown key gives
        // itself, as checked below.
        Assert.Equal("", texts.Get("a"));

        await texts.Initialise();
        // Initialise has announced German already. This finds English despite the capitals and
        // announces it; the two lines after it must announce nothing, as one selects the same
        // language and the other a language that was left out.
        texts.Selected = texts.Find("EN");
        texts.Selected = texts.Find("en");
        texts.Selected = texts.Find("ja");

        // German has no "b", so "two" comes from the English file.
        Assert.Equal(["de: eins two", "en: one two"], seen);
        Assert.Equal(["English", "Deutsch"], texts.Locales.Select(l => l.NativeName));
        Assert.Contains("\"ja\"", _log.ToString());
        Assert.Equal("no.such.text", texts.Get("no.such.text"));
        Assert.Contains("\"no.such.text\" is missing", _log.ToString());
    }

    [Fact]
    public async Task Reading_the_texts_may_fail_and_be_tried_again()
    {
        Write("de", "{}");
        using var texts = new Texts(new EngineLogger(_log), CultureInfo.InvariantCulture, _folder);
        // The same object goes through all three attempts, so a failed one must leave nothing
        // behind that blocks the next. German alone is not enough: English has to be there.
        await Assert.ThrowsAsync<FileNotFoundException>(texts.Initialise);
        Write("en", "{");
        // The message must name the folder of the damaged language, so that the file can be found.
        Assert.Contains(Path.Join(_folder, "en"), (await Assert.ThrowsAsync<DamagedContentException>(texts.Initialise)).Message);
        Write("en", """{ "a": "one" }""");

        await texts.Initialise();

        Assert.Equal("one", texts.Get("a"));
    }

    /// <summary>The shipped files: German says all that English says, and no language fills a placeholder that English has not.</summary>
    [Fact]
    public async Task Every_language_fits_the_English_texts()
    {
        var keys = KeysIn("en");
        // German must match key for key. The other languages may lack keys, but the loop below
        // lets them have none that English lacks.
        Assert.Equal(keys.Keys.Order(), KeysIn("de").Keys.Order());
        foreach (var language in Directory.GetDirectories(Content.Path("texts")).Select(folder => Path.GetFileName(folder)))
        {
            foreach (var (key, text) in KeysIn(language))
            {
                Assert.True(keys.ContainsKey(key), $"{language} has {key}, English has not.");
                // A translation may leave a placeholder out, but a new one would have no value, as
                // the code fills those of the English text.
                Assert.True(Names(text).IsSubsetOf(Names(keys[key])), $"{language} fills something else in {key}.");
            }
        }
        using var texts = new Texts(new EngineLogger(_log), CultureInfo.GetCultureInfo("ja-JP"), Content.Path("texts"));
        await texts.Initialise();
        Assert.Equal("設定", texts.Get("settings.title"));
    }

    /// <summary>A key that the code names and no file has would greet the player as "settings.titel".</summary>
    [Fact]
    public void Every_text_that_the_code_names_exists()
    {
        var keys = KeysIn("en").Keys.ToHashSet();
        // A help popup is named by the topic that its texts share.
        keys.UnionWith([.. keys.Select(key => key[..Math.Max(0, key.LastIndexOf('.'))])]);
        // What the backend calls places in the store only looks like keys.
        keys.UnionWith(["store.pass", "store.large"]);
        // A literal counts as a key if its first part is one of these areas, so dotted strings
        // about other things are passed over.
        var areas = keys.Select(k => k.Split('.')[0]).ToHashSet();
        var sources = new[] { "Client", "Game" }.SelectMany(floor =>
            Directory.EnumerateFiles(Path.Combine(Content.Folder, "..", "src", floor), "*.cs", SearchOption.AllDirectories));

        // File names can look like keys, as "settings.json" would, so their extensions are
        // excluded. The query runs when Assert.Empty enumerates it, and a failure lists each key
        // with its source file.
        var missing = from file in sources
                      from Match literal in KeyLiteral().Matches(File.ReadAllText(file))
                      let key = literal.Groups[1].Value
                      where areas.Contains(key.Split('.')[0]) && !keys.Contains(key)
                          && Path.GetExtension(key) is not (".json" or ".png" or ".sav")
                      select $"{key} in {Path.GetFileName(file)}";

        Assert.Empty(missing);
    }

    static Dictionary<string, string> KeysIn(string language) => Texts.ReadLanguage(Content.Path("texts", language));

    /// <summary>
    /// Nested placeholders are found as well, and the set drops repeats: "{Count:{Count}
    /// card|{Count} cards}" gives just Count.
    /// </summary>
    static HashSet<string> Names(string text) => [.. Placeholder().Matches(text).Select(m => m.Groups[1].Value)];

    /// <summary>
    /// Creating a folder that exists does no harm, so a second call for a language replaces its
    /// file.
    /// </summary>
    void Write(string language, string json) =>
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(_folder, language)).FullName, "area.json"), json);

    /// <summary>
    /// The caller owns the result and must dispose of it.
    /// </summary>
    async Task<Texts> Load(string language)
    {
        var texts = new Texts(new EngineLogger(_log), CultureInfo.GetCultureInfo(language), _folder);
        await texts.Initialise();
        return texts;
    }

    /// <summary>
    /// No closing brace is asked for, because a name may be followed by a colon and its forms.
    /// </summary>
    [GeneratedRegex("\\{(\\w+)")]
    private static partial Regex Placeholder();

    // The places of the store look like keys.
    [GeneratedRegex("(?<!(?:Placement|Category) = )\"([a-z][A-Za-z]*(?:\\.[a-zA-Z0-9]+)+)\"")]
    private static partial Regex KeyLiteral();
}
