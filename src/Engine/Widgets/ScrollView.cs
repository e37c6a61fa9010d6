using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>
/// Shows a part of something larger than itself, and lets the player drag, throw and wheel it. Offsets count from the start of
/// the content, in units of the stage.
/// </summary>
public class ScrollView : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    const float SlowestThrow = 10, WheelStep = 160;

    /// <summary>
    /// Seconds without an event after which a swipe on a touch pad is over, and how far it goes before it is meant for anything.
    /// </summary>
    const double SwipePause = 0.15, ShortestSwipe = 0.5;

    struct Motion
    {
        public double Offset, AtDragStart, Before;
        public double? Target;
        public float Velocity;
    }

    Motion _x, _y;
    Vector2 _dragStart;
    bool _isDragging;
    Swipe? _swipe;

    /// <summary>Fingers on a touch pad, which tells many small parts of their way where a wheel tells whole notches.</summary>
    readonly record struct Swipe(double LastPart, float Way, bool HasTurned);

    /// <summary>What is moved. It is tied to the upper left corner of this object.</summary>
    public SceneObject? Content { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>Part of its speed that a throw keeps in one second.</summary>
    public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>Lets the content be pulled a little beyond its ends.</summary>
    public bool IsElastic { get; set; } = true;

    /// <summary>The content comes to rest only at multiples of this; 0 anywhere.</summary>
    public float PageStep { get; set; }

    public Scrollbar? HorizontalScrollbar
    {
        get;
        set => field = Connect(field, value);
    }

    public Scrollbar? VerticalScrollbar
    {
        get;
        set => field = Connect(field, value);
    }

    /// <summary>Units of the stage in a second, towards the end of the content.</summary>
    public Vector2 Velocity => new(_x.Velocity, _y.Velocity);

    public bool IsDragging => _isDragging;

    /// <summary>Whether its content has moved by itself in the last frame: thrown, wheeled, or sent somewhere.</summary>
    public bool IsGliding { get; private set; }

    /// <summary>Raised whenever the content has moved.</summary>
    public event Action? Scrolled;

    public event Action? DragBegan;

    public event Action? DragEnded;

    /// <summary>How long all of the content is.</summary>
    public virtual double LengthOf(Axis axis) => Content == null ? 0 : axis.Of(Content.Size);

    public double OffsetOf(Axis axis) => State(axis).Offset;

    /// <summary>The offset at which the end of the content is reached.</summary>
    public double EndOf(Axis axis) => Math.Max(0, LengthOf(axis) - axis.Of(Object.Size));

    /// <summary>Jumps to an offset, or glides there.</summary>
    public void ScrollTo(Axis axis, double offset, bool gliding = false)
    {
        offset = Math.Clamp(offset, 0, EndOf(axis));
        ref var state = ref State(axis);
        state.Velocity = 0;
        state.Target = gliding ? offset : null;
        if (!gliding && Put(axis, offset))
            Scrolled?.Invoke();
    }

    /// <summary>Moves just as far as is needed to show an object of the content as a whole.</summary>
    public void Show(SceneObject item, float margin = 0, bool gliding = false)
    {
        var place = Drawing.Projection.Map(item.ToStage(Object), item.Rect);
        Bring(Axis.Horizontal, place.Left - margin, place.Right + margin);
        Bring(Axis.Vertical, place.Top - margin, place.Bottom + margin);

        void Bring(Axis axis, float start, float end)
        {
            var beyond = end - axis.Of(Object.Size);
            if (start < 0 || beyond > 0)
                ScrollTo(axis, OffsetOf(axis) + (start < 0 ? start : Math.Min(beyond, start)), gliding);
        }
    }

    /// <summary>From 0, the start, to 1, the end.</summary>
    public virtual float GetNormalizedPosition(Axis axis) =>
        EndOf(axis) is > 0 and var end ? (float)Math.Clamp(OffsetOf(axis) / end, 0, 1) : 0;

    public virtual void SetNormalizedPosition(float value, Axis axis) => ScrollTo(axis, EndOf(axis) * value);

    /// <summary>Ends a throw or a glide where it is.</summary>
    public void StopMovement()
    {
        (_x.Velocity, _y.Velocity) = (0, 0);
        (_x.Target, _y.Target) = (null, null);
    }

    public virtual void OnPotentialDrag(PointerData pointer) => StopMovement();

    public virtual void OnBeginDrag(PointerData pointer)
    {
        // A list inside a pager gets what goes along it, the pager the rest.
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        if ((way.X > way.Y ? !Horizontal : !Vertical)
            && PointerModule.FindHandler<IDrag>(Object.Parent) is { } outer && outer.Get<ScrollView>() is { } view
            && (way.X > way.Y ? view.Horizontal : view.Vertical))
        {
            pointer.Dragged = outer;
            PointerModule.Send<IBeginDrag>(outer, pointer, static (c, p) => c.OnBeginDrag(p));
            return;
        }
        _isDragging = true;
        _dragStart = Object.FromStage(pointer.Position);
        (_x.AtDragStart, _y.AtDragStart) = (_x.Offset, _y.Offset);
        DragBegan?.Invoke();
    }

    public virtual void OnDrag(PointerData pointer)
    {
        if (!_isDragging)
            return;
        var way = Object.FromStage(pointer.Position) - _dragStart;
        var moved = (Horizontal && Put(Axis.Horizontal, Pull(Axis.Horizontal, _x.AtDragStart - way.X)))
            | (Vertical && Put(Axis.Vertical, Pull(Axis.Vertical, _y.AtDragStart - way.Y)));
        if (moved)
            Scrolled?.Invoke();
    }

    public virtual void OnEndDrag(PointerData pointer)
    {
        if (!_isDragging)
            return;
        _isDragging = false;
        if (PageStep > 0)
        {
            Settle(Axis.Horizontal, Horizontal);
            Settle(Axis.Vertical, Vertical);
        }
        DragEnded?.Invoke();
    }

    public virtual void OnScroll(PointerData pointer)
    {
        if (_isDragging)
            return;
        var wheel = pointer.Scroll;
        Glide(Axis.Horizontal, Horizontal, Vertical ? wheel.X : wheel.X - wheel.Y);
        Glide(Axis.Vertical, Vertical, -wheel.Y);

        void Glide(Axis axis, bool scrolls, float turns)
        {
            if (!scrolls || turns == 0)
                return;
            var step = PageStep > 0 ? PageStep * PagesFor(turns) : WheelStep * turns;
            if (step != 0)
                ScrollTo(axis, (State(axis).Target ?? OffsetOf(axis)) + step, gliding: true);
        }
    }

    /// <summary>Each whole notch of a wheel turns a page, and each swipe on a touch pad, however long.</summary>
    int PagesFor(float turns)
    {
        var now = Runtime.Time.UnscaledNow;
        var swipe = _swipe is { } last && now - last.LastPart < SwipePause ? last : default(Swipe?);
        // A part of a swipe may be whole by chance.
        if (swipe == null && float.IsInteger(turns))
            return (int)turns;
        var way = turns + (swipe?.Way ?? 0);
        var hasTurned = swipe is { HasTurned: true };
        var turnsNow = !hasTurned && Math.Abs(way) >= ShortestSwipe;
        _swipe = new(now, way, hasTurned || turnsNow);
        return turnsNow ? Math.Sign(way) : 0;
    }

    /// <summary>Puts the content where the offsets say.</summary>
    protected virtual void PlaceContent()
    {
        if (Content == null)
            return;
        var corner = Content.Corner;
        Content.Corner = new Vector2(Horizontal ? (float)-_x.Offset : corner.X, Vertical ? (float)-_y.Offset : corner.Y);
    }

    protected override void OnDisable()
    {
        _isDragging = IsGliding = false;
        StopMovement();
    }

    protected override void LateUpdate()
    {
        var seconds = Runtime.Time.UnscaledDelta;
        IsGliding = (Horizontal && Move(Axis.Horizontal, seconds)) | (Vertical && Move(Axis.Vertical, seconds));
        if (IsGliding)
            Scrolled?.Invoke();
        HorizontalScrollbar?.Show(GetNormalizedPosition(Axis.Horizontal), VisiblePart(Axis.Horizontal));
        VerticalScrollbar?.Show(GetNormalizedPosition(Axis.Vertical), VisiblePart(Axis.Vertical));
    }

    ref Motion State(Axis axis) => ref axis == Axis.Horizontal ? ref _x : ref _y;

    float VisiblePart(Axis axis) => LengthOf(axis) is > 0 and var length ? (float)Math.Min(1, axis.Of(Object.Size) / length) : 1;

    bool Put(Axis axis, double offset)
    {
        ref var state = ref State(axis);
        if (state.Offset == offset)
            return false;
        state.Offset = offset;
        PlaceContent();
        return true;
    }

    bool Move(Axis axis, float seconds)
    {
        ref var state = ref State(axis);
        if (_isDragging)
        {
            if (seconds > 0)
                state.Velocity = float.Lerp(state.Velocity, (float)(state.Offset - state.Before) / seconds, Math.Min(1, seconds * 15));
            state.Before = state.Offset;
            return false;
        }
        state.Before = state.Offset;
        var inside = Math.Clamp(state.Offset, 0, EndOf(axis));
        if (state.Target is { } target)
        {
            target = Math.Clamp(target, 0, EndOf(axis));
            var left = (target - state.Offset) * Math.Exp(-14 * seconds);
            if (Math.Abs(left) < 0.5)
                (left, state.Target) = (0, null);
            return Put(axis, target - left);
        }
        if (state.Offset != inside)
        {
            state.Velocity = 0;
            var left = (state.Offset - inside) * Math.Exp(-14 * seconds);
            return Put(axis, Math.Abs(left) < 0.5 ? inside : inside + left);
        }
        if (state.Velocity == 0)
            return false;
        if (Math.Abs(state.Velocity) < SlowestThrow)
        {
            state.Velocity = 0;
            return false;
        }
        state.Velocity *= MathF.Pow(DecelerationRate, seconds);
        var next = state.Offset + state.Velocity * seconds;
        // A throw runs out a little way beyond the end and is pulled back.
        return Put(axis, IsElastic ? Math.Clamp(next, -60, EndOf(axis) + 60) : Math.Clamp(next, 0, EndOf(axis)));
    }

    double Pull(Axis axis, double offset)
    {
        var inside = Math.Clamp(offset, 0, EndOf(axis));
        var beyond = offset - inside;
        if (beyond == 0 || !IsElastic)
            return inside;
        double room = axis.Of(Object.Size);
        return inside + Math.Sign(beyond) * (1 - 1 / (Math.Abs(beyond) * 0.55 / room + 1)) * room;
    }

    /// <summary>Goes to the page nearest to where a free throw would come to rest.</summary>
    void Settle(Axis axis, bool scrolls)
    {
        if (!scrolls)
            return;
        var (offset, velocity) = (State(axis).Offset, State(axis).Velocity);
        ScrollTo(axis, Math.Round((offset - velocity / Math.Log(DecelerationRate)) / PageStep) * PageStep, gliding: true);
    }

    Scrollbar? Connect(Scrollbar? old, Scrollbar? bar)
    {
        if (old != null)
            old.Moved -= old.Axis == Axis.Horizontal ? MoveHorizontally : MoveVertically;
        if (bar != null)
            bar.Moved += bar.Axis == Axis.Horizontal ? MoveHorizontally : MoveVertically;
        return bar;
    }

    void MoveHorizontally(float value) => SetNormalizedPosition(value, Axis.Horizontal);

    void MoveVertically(float value) => SetNormalizedPosition(value, Axis.Vertical);
}
