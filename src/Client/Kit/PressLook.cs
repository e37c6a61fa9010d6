namespace Fieldmark.Client.Kit;

/// <summary>Lets whatever has no lip to sink into lighten under the mouse, and shrink a little while it is pressed.</summary>
public sealed class PressLook : Component
{
    readonly Glide _press;

    public PressLook() => _press = new Glide(this, Show);

    /// <summary>Size while it is pressed, as a part of the usual one.</summary>
    public float Pressed { get; init; } = 0.95f;

    /// <summary>What shrinks or grows, if not the whole.</summary>
    public SceneObject? Target { get; init; }

    protected override void Awake()
    {
        Object.GetOrAdd<HoverLook>().Target ??= Target;
        Object.Get<Widget>()?.StateChanged += Follow;
    }

    void Follow(WidgetState state)
    {
        if (state == WidgetState.Pressed)
            _press.To(1, 0.06f).RunOn();
        else if (_press.Target > 0)
            _press.To(0, 0.12f).RunOn();
    }

    // The object may be scaled for other reasons, but not while somebody presses it.
    void Show(float press) => (Target ?? Object).Scale = new Vector3(float.Lerp(1, Pressed, press));
}
