namespace Fieldmark.Client.Ui.Localisation;

/// <summary>Sets the label on its object in a typeface that follows the selected language.</summary>
public sealed class LocalizedFontEvent : Component
{
    Label? _textComponent;
    IDisposable? _following;

    public bool SetMaterial { get; init; } = true;

    public LocalizedFont? Font
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (_following != null)
                Follow();
        }
    }

    protected override void OnEnable()
    {
        _textComponent = Object.Get<Label>();
        Follow();
    }

    protected override void OnDisable()
    {
        _following?.Dispose();
        _following = null;
    }

    void Follow()
    {
        _following?.Dispose();
        _following = Runtime.Texts.OnLocaleChanged.Subscribe(locale =>
        {
            if (Font?.For(locale) is not { } settings)
                return;
            _textComponent?.Style = _textComponent.Style with { Family = settings.Font };
            if (SetMaterial && settings.Material is { } colour)
                _textComponent?.Colour = colour;
        });
    }
}
