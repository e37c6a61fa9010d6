using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A badge at the corner of something that wants to be looked at. It grows to the left with what it says.</summary>
public sealed class CtaViewModel : ModelView<CtaModel>
{
    const float Size = 44;

    readonly Label _text = Plain("", Letters.Dela(26, Palette.Ink), TextAlign.Centre);
    readonly Box _layout = new() { Colour = Palette.Lamp, Radius = Size / 2 };

    public CtaViewModel() => this.Sized(Size, Size).Children(_layout.Around(1, 0.5f).Centred(Size, Size, 1).Children(_text).Hidden());

    protected override void Show(CtaModel model)
    {
        _layout.Object.Active = !string.IsNullOrEmpty(model.Text);
        _text.Text = model.Text ?? "";
        _layout.Object.Width = Size + Math.Max(0, _text.Text.Length - 1) * 19;
    }
}
