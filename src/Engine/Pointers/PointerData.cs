namespace Fieldmark.Engine.Pointers;

/// <summary>A finger or the mouse: where it is, what it is over and what it is doing.</summary>
public sealed class PointerData
{
    /// <summary>In units of the stage.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Way since the last event.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>Turns of the wheel, while it is being turned.</summary>
    public Vector2 Scroll { get; internal set; }

    /// <summary>The topmost object under the pointer that can meet one.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>What was told of the press and is owed a release.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>What is being dragged, or would be if the pointer moved far enough.</summary>
    public SceneObject? Dragged { get; set; }

    public bool IsDragging { get; set; }

    /// <summary>Whether letting go now can still be a click.</summary>
    public bool CanClick { get; set; }

    /// <summary>Off, a drag begins with the first move. To be set when a drag is announced.</summary>
    public bool UsesThreshold { get; set; }

    public bool IsDown { get; internal set; }

    internal bool IsPresent { get; set; }
}
