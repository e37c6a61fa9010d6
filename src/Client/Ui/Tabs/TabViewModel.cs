using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Tabs;

/// <summary>A tab inside a page: a title, perhaps an icon, and a badge. Its bar puts the chalk box behind the selected one.</summary>
public abstract class TabViewModel<T> : ModelView<T> where T : TabModel
{
    readonly Button _button = new();
    readonly Shape _icon = Icon("cards", 48);
    readonly CtaViewModel _cta = new();

    /// <param name="iconAlong">Whether the icon stands before the title or above it; none for tabs without one.</param>
    protected TabViewModel(Axis? iconAlong = null)
    {
        Title.Wrap = false;
        LineGroup line = iconAlong == Axis.Vertical ? new Column { Spacing = 6 } : new Row { Spacing = 16 };
        (line.Alignment, line.Padding) = (new Vector2(0.5f), new Insets(10, 0));
        _icon.Object.Active = iconAlong != null;
        this.And(_button).And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_BTN_TAB2_RELEASE }).And(new PressLook())
            .Children(line.Children(_icon, Title), _cta.Centred(44, 44, 1, 0, -26, 14));
    }

    protected Label Title { get; } = Plain("", Letters.Bold(36), TextAlign.Centre);

    protected float IconSize
    {
        set => _icon.Sized(value, value);
    }

    protected string IconName
    {
        set => _icon.Path = Art.Icons.Path(value);
    }

    /// <summary>Fills <see cref="Title"/> and <see cref="IconName"/>.</summary>
    protected abstract void ShowTitle(T model);

    /// <summary>How much of the tab the chalk box covers, from 0 to 1.</summary>
    internal void Cover(float part)
    {
        var resting = Model is { Enabled: false } ? Palette.Line : Palette.Quiet;
        Title.Colour = _icon.Colour = part > 0.5f ? Palette.Ink : resting;
    }

    protected override void Awake() => _button.Clicked += () => Model?.OnTabClicked?.Invoke();

    protected sealed override void Show(T model)
    {
        ShowTitle(model);
        _cta.Model = model.CtaModel ?? new CtaModel();
        _button.Interactable = model.Enabled;
    }
}
