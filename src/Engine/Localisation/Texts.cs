using System.Globalization;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Engine.Localisation;

/// <summary>
/// What the game says, in the selected language. Each language has a folder with a file for each area; English is complete, and stands in
/// for whatever another one lacks.
/// </summary>
public sealed class Texts(IGameLogger log, CultureInfo device, string folder) : IDisposable
{
    const string CompleteLanguage = "en";

    readonly BehaviorSubject<Locale?> _selected = new(null);
    readonly HashSet<string> _reported = [];
    Dictionary<string, Dictionary<string, string>> _languages = [];
    Task? _initialisation;

    /// <summary>English first, then the others by their codes.</summary>
    public IReadOnlyList<Locale> Locales { get; private set; } = [];

    /// <summary>The available language that suits the player's machine; none when we don't speak it.</summary>
    public Locale? DeviceLocale => Find(device.Name) ?? Find(device.TwoLetterISOLanguageName);

    /// <summary>None until the texts are there.</summary>
    public Locale? Selected
    {
        get => _selected.Value;
        set
        {
            if (value != null && value != _selected.Value)
                _selected.OnNext(value);
        }
    }

    /// <summary>
    /// The selected language at once, when there is one, and then every newly selected one. Whoever hears of one may select another at
    /// once, as the player's own is after the device's, and those who hear of the first only afterwards would keep it.
    /// </summary>
    public IObservable<Locale> OnLocaleChanged => _selected.Select(_ => _selected.Value).OfType<Locale>().DistinctUntilChanged();

    /// <summary>Reads the texts and selects the device's language. After a failure, the next call tries again.</summary>
    public Task Initialise() => _initialisation is { IsFaulted: false } ? _initialisation : _initialisation = Load();

    public Locale? Find(string? code) => Locales.FirstOrDefault(l => l.Code.Equals(code, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// The text in the selected language. Its placeholders are filled from the arguments by position, or by name when the
    /// argument is a dictionary. Empty until the texts are there.
    /// </summary>
    public string Get(LocalizedString text, params ReadOnlySpan<object?> arguments)
    {
        if (text.IsEmpty || Selected is not { } locale)
            return "";
        if (!_languages[locale.Code].TryGetValue(text.Key!, out var pattern)
            && !_languages[CompleteLanguage].TryGetValue(text.Key!, out pattern))
        {
            Report(text.Key!, "is missing");
            return text.Key!;
        }
        if (!pattern.Contains('{'))
            return pattern;
        return TextPattern.Fill(pattern, arguments, locale.Culture, this, missing => Report(text.Key!, $"got no \"{missing}\""));
    }

    void Report(string key, string problem)
    {
        if (_reported.Add($"{key} {problem}"))
            log.Error($"Text \"{key}\" {problem}.");
    }

    async Task Load()
    {
        _languages = await Task.Run(Read);
        Locales =
            [.. _languages.Keys.OrderBy(c => c != CompleteLanguage).ThenBy(c => c, StringComparer.Ordinal).Select(c => new Locale(c))];
        Selected = DeviceLocale ?? Locales[0];
    }

    Dictionary<string, Dictionary<string, string>> Read()
    {
        var languages = new Dictionary<string, Dictionary<string, string>>();
        foreach (var language in Directory.GetDirectories(folder))
        {
            var code = Path.GetFileName(language);
            try
            {
                languages.Add(code, ReadLanguage(language));
            }
            catch (Exception e) when (e is JsonException or IOException && code != CompleteLanguage)
            {
                log.Error($"The texts in \"{code}\" can't be read: {e.Message}");
            }
        }
        return languages.ContainsKey(CompleteLanguage)
            ? languages
            : throw new FileNotFoundException($"There are no texts in \"{CompleteLanguage}\" in {folder}.");
    }

    /// <summary>
    /// All texts in the folder of one language. A key is the path to its text, whatever file it stands in: "settings.title".
    /// </summary>
    public static Dictionary<string, string> ReadLanguage(string language)
    {
        var texts = new Dictionary<string, string>();
        foreach (var file in Directory.GetFiles(language, "*.json"))
            foreach (var text in Content.Read(file, JObject.Parse).Descendants().OfType<JValue>())
                if (!texts.TryAdd(text.Path, text.Value<string>() ?? ""))
                    throw new JsonException($"\"{text.Path}\" stands in {Path.GetFileName(file)} and in another file.");
        return texts;
    }

    public void Dispose() => _selected.Dispose();
}
