/*
 * Keeps the typeface, and if wanted the colour, of the label beside it in step with the selected
 * language. A new language and a new Font both end in Refresh, which waits until label, locale and
 * font are all there, so they may arrive in any order.
 */
namespace Fieldmark.Client.Ui.Localisation;

/// <summary>Sets the label on its object in a typeface that follows the selected language.</summary>
public sealed class LocalizedFontEvent : Component
{
    Label? _textComponent;
    Locale? _locale;
    IDisposable? _following;

    public bool SetMaterial { get; init; } = true;

    public LocalizedFont? Font
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    protected override void OnEnable()
    {
        _textComponent = Object.Get<Label>();
        _following = Runtime.Texts.OnLocaleChanged.Subscribe(locale =>
        {
            _locale = locale;
            Refresh();
        });
    }

    protected override void OnDisable() => _following?.Dispose();

    void Refresh()
    {
        if (_textComponent == null || _locale == null || Font?.For(_locale) is not { } settings)
            return;
        // The style is replaced only when the family differs, and its other values are kept.
        if (_textComponent.Style.Family != settings.Font)
            _textComponent.Style = _textComponent.Style with { Family = settings.Font };
        if (SetMaterial && settings.Material is { } colour)
            _textComponent.Colour = colour;
    }
}
