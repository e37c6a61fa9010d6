using System.Globalization;

namespace Fieldmark.Game.Match.Cards;

/// <summary>Shades the portrait of an exhausted card and says for how many turns it rests. The disc comes first, then the number.</summary>
public sealed class RestBadge : Component
{
    const float Seconds = 0.4f, Shade = 0.62f;

    readonly Box _shade = new() { Colour = Palette.Ink, Radius = 22 };
    readonly Label _turns = Plain("", Letters.Dela(44), TextAlign.Centre);
    readonly SceneObject _disc, _number;
    readonly Glide _shown, _pulse;

    public RestBadge()
    {
        _shown = new Glide(this, Grow);
        _pulse = new Glide(this, pulse => _turns.Scaled(1 + 0.5f * MathF.Sin(pulse * MathF.PI)));
        _number = new SceneObject("Number",
            Icon("hourglass-simple-medium", 44, Palette.Quiet).At(6, 24, 44, 44), _turns.At(42, 18, 44, 52));
        _disc = new Box { Colour = Palette.Ink, Radius = 46 }.At(52, 38, 92, 92).Children(_number);
        // The shade's lower corners lie on the dark strip.
        this.Children(_shade.Fill(new Insets(0, 0, 0, -22)), _disc);
        Clear();
    }

    /// <summary>Moves in, out or to another number. Whichever was asked for last is where it ends.</summary>
    public void Show(int turns)
    {
        var wasResting = _shown.Target > 0;
        if (turns < 1)
        {
            if (wasResting)
                HideExhastedAnimation().RunOn();
            return;
        }
        var text = turns.ToString(CultureInfo.InvariantCulture);
        if (!wasResting)
        {
            this.PostSound(AudioIds.EVENTS.UI_CARD_EXHAUSTED);
            ShowExhastedAnimation().RunOn();
        }
        else if (text != _turns.Text)
            PlayExhastedNumberChangedAnimation().RunOn();
        _turns.Text = text;
    }

    public void Clear() => _shown.Set(0);

    Task ShowExhastedAnimation() => _shown.To(1, Seconds, Ease.Linear);

    Task HideExhastedAnimation() => _shown.To(0, Seconds, Ease.Linear);

    Task PlayExhastedNumberChangedAnimation()
    {
        _pulse.Set(0);
        return _pulse.To(1, 0.3f, Ease.Linear);
    }

    void Grow(float shown)
    {
        var (disc, number) = (Math.Min(1, 2 * shown), Math.Max(0, 2 * shown - 1));
        _shade.Enabled = _disc.Active = shown > 0;
        _shade.Alpha = Shade * disc;
        _disc.Scaled(Ease.Spring(disc));
        _number.Scaled(Ease.Spring(number));
    }
}
