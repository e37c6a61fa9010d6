namespace Fieldmark.Game.Ui.Kit;

/// <summary>Lets whatever has no lip to sink into shrink a little while it is pressed.</summary>
public sealed class PressLook : Component
{
    const float Pressed = 0.95f;

    readonly Glide _press;

    public PressLook() => _press = new Glide(this, Show);

    protected override void Awake() => Object.Get<Widget>()?.StateChanged += state =>
    {
        if (state == WidgetState.Pressed)
            _ = _press.To(1, 0.06f);
        else if (_press.Target > 0)
            _ = _press.To(0, 0.12f);
    };

    // The object may be scaled for other reasons, but not while somebody presses it.
    void Show(float press) => Object.Scale = new Vector3(float.Lerp(1, Pressed, press));
}
