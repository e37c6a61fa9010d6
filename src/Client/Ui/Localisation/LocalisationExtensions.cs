using System.Reactive.Linq;

namespace Fieldmark.Client.Ui.Localisation;

/// <summary>
/// Texts as streams, for models that hold ready texts. A label that shows one of the game's texts follows the language by itself.
/// </summary>
public static class LocalisationExtensions
{
    /// <summary>What the text says now, and again in every language that is selected. None says nothing, once.</summary>
    public static IObservable<string> Localise(this Texts texts, LocTextData? text) =>
        text is { LocString: { IsEmpty: false } key } data
            ? texts.OnLocaleChanged.Select(_ => texts.Get(key, data.Arguments))
            : Observable.Return("");

    /// <summary>The ready text if there is one, else the game's own.</summary>
    public static IObservable<string> MaybeLocalise(this Texts texts, string? localisedText, LocTextData? text) =>
        string.IsNullOrEmpty(localisedText) ? texts.Localise(text) : Observable.Return(localisedText);

    /// <summary>Shows the ready text if there is one, else the game's own.</summary>
    public static void MaybeLocalise(this Label label, string? localisedText, LocTextData? text)
    {
        if (string.IsNullOrEmpty(localisedText))
            label.LocText = text;
        else
            label.Text = localisedText;
    }
}
