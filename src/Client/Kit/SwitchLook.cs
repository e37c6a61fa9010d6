/*
 * The toggle's state drives a glide from 0 to 1, which Draw reads for the knob's place and both
 * colours, so they change together.
 */
namespace Fieldmark.Client.Kit;

/// <summary>Draws a toggle as a switch: green with the knob at the right when it is on.</summary>
public sealed class SwitchLook : Graphic
{
    readonly Glide _knob;

    public SwitchLook() => _knob = new Glide(this, static _ => { });

    protected override void Draw(Painter painter, Vector2 size)
    {
        var (radius, on) = (size.Y / 2, _knob.Value);
        painter.Canvas.DrawRoundRect(
            new SKRect(0, 0, size.X, size.Y), radius, radius, painter.Fill(Art.Inks.Mix(Palette.Ink, Palette.Go, on)));
        // At 120 by 60 the knob's centre goes from 30 to 90, and its radius of 24 leaves a rim of
        // 6.
        painter.Canvas.DrawCircle(
            float.Lerp(radius, size.X - radius, on), radius, radius - 6, painter.Fill(Art.Inks.Mix(Palette.Line, Palette.Chalk, on)));
    }

    protected override void Awake()
    {
        if (Object.Get<Toggle>() is not { } toggle)
            return;
        // Starts in place without sliding; only later changes glide.
        _knob.Set(toggle.IsOn ? 1 : 0);
        toggle.Shown += isOn => _knob.To(isOn ? 1 : 0, 0.15f).RunOn();
    }
}
