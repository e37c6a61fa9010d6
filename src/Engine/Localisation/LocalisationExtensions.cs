using System.Reactive.Linq;

namespace Fieldmark.Engine.Localisation;

/// <summary>Turns the texts of the game on this thread into streams that follow the selected language.</summary>
public static class LocalisationExtensions
{
    /// <summary>The selected language at once and then every newly selected one.</summary>
    public static IObservable<Locale> OnLocaleChanged() => Runtime.Current.Texts.OnLocaleChanged;

    /// <summary>What the text says now, and again in every newly selected language.</summary>
    public static IObservable<string> Localise(this LocalizedString? text, params object?[] arguments)
    {
        if (text is not { } some)
            return Observable.Return("");
        var texts = Runtime.Current.Texts;
        return texts.OnLocaleChanged.Select(_ => texts.Get(some, arguments));
    }

    /// <summary>The ready text when there is one, or else the localised one.</summary>
    public static IObservable<string> MaybeLocalise(string? ready, LocalizedString? text) =>
        string.IsNullOrEmpty(ready) ? text.Localise() : Observable.Return(ready);
}
