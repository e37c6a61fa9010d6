/*
 * Tints a list of graphics by the state of the button on the same object. Enabling sets the colour
 * at once, and each later change of state starts a fade that runs frame by frame. Disabling
 * unsubscribes and leaves the graphics white.
 */
namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Lets things that don't lie on a button change their colour with it.</summary>
public sealed class MultiTintButton : Component
{
    Button? _button;
    /// <summary>
    /// Number of the newest fade. An older one sees after its wait that the number has moved on,
    /// and stops.
    /// </summary>
    int _change;

    public required IReadOnlyList<Graphic> AdditionalTargetGraphics { get; init; }

    public SKColor Normal { get; init; } = SKColors.White;

    public SKColor Highlighted { get; init; } = SKColors.White;

    public SKColor Pressed { get; init; } = new(0xffc8c8c8);

    public SKColor Disabled { get; init; } = new(0x80c8c8c8);

    public float FadeDuration { get; init; } = 0.1f;

    protected override void OnEnable()
    {
        _button = Object.Get<Button>();
        _button?.StateChanged += Fade;
        Tint(ColourOf(_button?.State ?? WidgetState.Normal));
    }

    protected override void OnDisable()
    {
        _button?.StateChanged -= Fade;
        // Ends a fade that is still running, which would otherwise paint over the white.
        _change++;
        Tint(SKColors.White);
    }

    SKColor ColourOf(WidgetState state) => state switch
    {
        WidgetState.Normal => Normal,
        WidgetState.Hovered => Highlighted,
        WidgetState.Pressed => Pressed,
        _ => Disabled,
    };

    // In real time: a button answers also while the game stands still.
    async void Fade(WidgetState state)
    {
        var (change, runtime, target) = (++_change, Runtime, ColourOf(state));
        // Starts from the colours as they are now, so a fade that breaks off another doesn't jump.
        var from = AdditionalTargetGraphics.Select(graphic => graphic.Colour).ToArray();
        var start = runtime.Time.UnscaledNow;
        for (var share = 0f; share < 1;)
        {
            await runtime.Frames.Next();
            if (change != _change || IsDestroyed)
                return;
            // With 0.1 seconds, 0.05 gone gives 0.5. A duration of zero reaches the target on the
            // next frame.
            share = FadeDuration > 0 ? (float)Math.Min(1, (runtime.Time.UnscaledNow - start) / FadeDuration) : 1;
            for (var i = 0; i < from.Length; i++)
                AdditionalTargetGraphics[i].Colour = Art.Inks.Mix(from[i], target, share)
                    .WithAlpha((byte)float.Lerp(from[i].Alpha, target.Alpha, share));
        }
    }

    void Tint(SKColor colour)
    {
        foreach (var graphic in AdditionalTargetGraphics)
            graphic.Colour = colour;
    }
}
