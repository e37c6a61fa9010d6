/*
 * Writes a signed number into a rounded box and, unless it is zero, plays one clip that fades the
 * layer in and out while the box rises.
 */
using System.Globalization;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>A marker that rises from a number and says what is added to it.</summary>
public sealed class StatIncrementViewModel : ModelView<StatIncrementModel>
{
    public static readonly Clip<StatIncrementViewModel> Appear = new Clip<StatIncrementViewModel>("anim_StatIncrementShow", 0.8f)
        .Track(static (view, alpha) => view._layer.Alpha = alpha, (0, 0f), (0.1f, 1f), (0.6f, 1f), (0.8f, 0f))
        .Track(static (view, rise) => view._box.Object.Position = new Vector2(0, -rise), (0, 0f), (0.3f, 40f, Ease.Spring), (0.8f, 56f));

    readonly Label _incrementText = Plain("", Letters.Dela(50, Palette.Ink), TextAlign.Centre);
    readonly Layer _layer = new() { Alpha = 0 };
    readonly Box _box = new() { Colour = Palette.Lamp, Radius = 30 };
    readonly ClipPlayer _animator;

    public StatIncrementViewModel()
    {
        _animator = new ClipPlayer(this, Appear);
        this.And(_layer).And(_animator).Sized(112, 68).Children(_box.Centred(112, 68).Children(_incrementText));
    }

    protected override void Show(StatIncrementModel model)
    {
        // The three parts serve positive, negative and zero: 5 gives +5, -3 gives -3 and 0 gives
        // +0.
        _incrementText.Text = model.Value.ToString("+0;-0;+0", CultureInfo.InvariantCulture);
        // The layer starts at alpha 0 and the clip raises it, so a first model of zero shows
        // nothing.
        if (model.Value != 0)
            _animator.Play(Appear).RunOn();
    }
}
