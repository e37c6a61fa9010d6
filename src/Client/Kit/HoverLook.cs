namespace Fieldmark.Client.Kit;

/// <summary>Lightens a widget under the mouse, so that the player can tell what can be pressed.</summary>
public sealed class HoverLook : Component
{
    Tone? _tone;

    /// <summary>What lightens, if not the whole.</summary>
    public SceneObject? Target { get; set; }

    protected override void Awake()
    {
        if (Object.Get<Widget>() is { } widget)
            widget.StateChanged += _ => Show(IsLit(widget));
    }

    public static bool IsLit(Widget widget) => widget is { State: WidgetState.Hovered or WidgetState.Pressed, CanBeUsed: true };

    // Most widgets are never under the mouse, and an effect costs a little in every frame.
    void Show(bool isLit)
    {
        if (isLit)
            _tone ??= (Target ?? Object).Attach(new Tone { Brightness = 1.14f });
        _tone?.Enabled = isLit;
    }
}
