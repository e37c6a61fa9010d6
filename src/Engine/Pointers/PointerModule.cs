namespace Fieldmark.Engine.Pointers;

/// <summary>Turns what a pointer does into events. A game replaces steps of it by overriding them.</summary>
public class PointerModule
{
    /// <summary>Units of the stage that a pointer moves before it drags.</summary>
    public float DragThreshold { get; set; } = 16;

    protected internal virtual void Hover(PointerData pointer, SceneObject? over)
    {
        var old = pointer.Over;
        if (old == over)
            return;
        pointer.Over = over;
        for (var at = old; at != null && !at.Contains(over); at = at.Parent)
            Send<IPointerExit>(at, pointer, static (c, p) => c.OnExit(p));
        for (var at = over; at != null && !at.Contains(old); at = at.Parent)
            Send<IPointerEnter>(at, pointer, static (c, p) => c.OnEnter(p));
    }

    protected internal virtual void Press(PointerData pointer)
    {
        pointer.IsDown = true;
        pointer.PressPosition = pointer.Position;
        pointer.CanClick = true;
        pointer.IsDragging = false;
        pointer.UsesThreshold = true;
        pointer.Pressed = FindHandler<IPointerPress>(pointer.Over);
        if (pointer.Pressed != null)
            Send<IPointerPress>(pointer.Pressed, pointer, static (c, p) => c.OnPress(p));
        pointer.Pressed ??= FindHandler<IPointerClick>(pointer.Over);
        pointer.Dragged = FindHandler<IDrag>(pointer.Over);
        if (pointer.Dragged != null)
            Send<IPotentialDrag>(pointer.Dragged, pointer, static (c, p) => c.OnPotentialDrag(p));
    }

    /// <summary>The pointer is down without having pressed anything.</summary>
    internal static void PressNothing(PointerData pointer)
    {
        (pointer.IsDown, pointer.IsDragging, pointer.CanClick) = (true, false, false);
        (pointer.PressPosition, pointer.Pressed, pointer.Dragged) = (pointer.Position, null, null);
    }

    /// <summary>Called for every move while the pointer is down.</summary>
    protected internal virtual void Drag(PointerData pointer)
    {
        if (pointer.Dragged is { IsDestroyed: true })
            (pointer.Dragged, pointer.IsDragging) = (null, false);
        // What was pressed may have been switched on since.
        if (pointer.Pressed is { IsDestroyed: false })
            pointer.Dragged ??= FindHandler<IDrag>(pointer.Pressed);
        if (pointer.Dragged == null)
            return;
        if (!pointer.IsDragging)
        {
            if (pointer.UsesThreshold && Vector2.Distance(pointer.PressPosition, pointer.Position) < DragThreshold)
                return;
            pointer.IsDragging = true;
            Send<IBeginDrag>(pointer.Dragged, pointer, static (c, p) => c.OnBeginDrag(p));
        }
        if (pointer.Pressed != null && pointer.Pressed != pointer.Dragged)
        {
            // What was pressed lies on what is dragged, such as a button in a list, and is let go without a click.
            Send<IPointerRelease>(pointer.Pressed, pointer, static (c, p) => c.OnRelease(p));
            pointer.Pressed = null;
            pointer.CanClick = false;
        }
        if (pointer.Dragged != null)
            Send<IDrag>(pointer.Dragged, pointer, static (c, p) => c.OnDrag(p));
    }

    protected internal virtual void Release(PointerData pointer)
    {
        var (pressed, dragged, dragging) = (pointer.Pressed, pointer.Dragged, pointer.IsDragging);
        if (pressed != null)
            Send<IPointerRelease>(pressed, pointer, static (c, p) => c.OnRelease(p));
        var clicked = FindHandler<IPointerClick>(pointer.Over);
        if (pointer.CanClick && !dragging && clicked != null && clicked == FindHandler<IPointerClick>(pressed))
            Send<IPointerClick>(clicked, pointer, static (c, p) => c.OnClick(p));
        else if (dragging && FindHandler<IDrop>(pointer.Over) is { } target)
            Send<IDrop>(target, pointer, static (c, p) => c.OnDrop(p));
        End(pointer, dragged, dragging);
    }

    /// <summary>The pointer is gone; whatever it was doing ends without a click or a drop.</summary>
    protected internal virtual void Leave(PointerData pointer)
    {
        if (pointer.IsDown)
        {
            if (pointer.Pressed != null)
                Send<IPointerRelease>(pointer.Pressed, pointer, static (c, p) => c.OnRelease(p));
            End(pointer, pointer.Dragged, pointer.IsDragging);
        }
        pointer.IsPresent = false;
        Hover(pointer, null);
    }

    protected internal virtual void Scroll(PointerData pointer)
    {
        if (FindHandler<IScroll>(pointer.Over) is { } target)
            Send<IScroll>(target, pointer, static (c, p) => c.OnScroll(p));
    }

    /// <summary>What a press on this object would be for, if anything.</summary>
    internal static SceneObject? FindPressed(SceneObject? over) => FindHandler<IPointerPress>(over) ?? FindHandler<IPointerClick>(over);

    /// <summary>The nearest object, upwards from this one, with a live component that handles the event.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var at = from; at != null; at = at.Parent)
            foreach (var component in at.Components)
                if (component is T && component.IsLive)
                    return at;
        return null;
    }

    /// <summary>Tells every live component of the object that handles the event.</summary>
    public static void Send<T>(SceneObject target, PointerData pointer, Action<T, PointerData> call) where T : class
    {
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is not T handler || !target.Components[i].IsLive)
                continue;
            try
            {
                call(handler, pointer);
            }
            catch (Exception e)
            {
                target.Scene?.Runtime.Log.Error($"{handler.GetType().Name} failed: {e}", target);
            }
        }
    }

    static void End(PointerData pointer, SceneObject? dragged, bool dragging)
    {
        (pointer.IsDown, pointer.IsDragging, pointer.CanClick) = (false, false, false);
        if (dragging && dragged != null)
            Send<IEndDrag>(dragged, pointer, static (c, p) => c.OnEndDrag(p));
        (pointer.Pressed, pointer.Dragged) = (null, null);
    }
}
