namespace Fieldmark.Engine.Layout;

/// <summary>
/// Puts the children one after the other. Along the line each gets the size it prefers, and less, down to its minimum, when there
/// is too little room; what is left over goes to those that are flexible. Across the line a child that is tied to both edges of
/// its parent fills it.
/// </summary>
public abstract class LineGroup(Axis line) : LayoutGroup
{
    float _spacing;
    bool _reversed;

    /// <summary>Gap between two children. Below 0 they overlap.</summary>
    public float Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    /// <summary>Begins with the last child.</summary>
    public bool Reversed
    {
        get => _reversed;
        set => Set(ref _reversed, value);
    }

    public override LayoutSize Measure(Axis axis)
    {
        var items = Items();
        float min = 0, preferred = 0, flexible = 0;
        foreach (var item in items)
        {
            var size = item.Measure(axis);
            if (axis == line)
                (min, preferred, flexible) = (min + size.Min, preferred + size.Preferred, flexible + size.Flexible);
            else
                (min, preferred, flexible) =
                    (Math.Max(min, size.Min), Math.Max(preferred, size.Preferred), Math.Max(flexible, size.Flexible));
        }
        var extra = Padding.Sum(axis) + (axis == line && items.Count > 0 ? _spacing * (items.Count - 1) : 0);
        return new LayoutSize(Math.Max(0, min + extra), Math.Max(0, preferred + extra), -1);
    }

    public override void Arrange(Axis axis)
    {
        var items = Items();
        var inner = axis.Of(Object.Size) - Padding.Sum(axis);
        if (axis != line)
        {
            foreach (var item in items)
            {
                var wish = item.Measure(axis);
                var size = item.IsStretched(axis) ? inner : Math.Clamp(inner, wish.Min, wish.Preferred);
                item.Arrange(axis, Padding.Before(axis) + (inner - size) * axis.Of(Alignment), size);
            }
            return;
        }
        float min = 0, preferred = 0, flexible = 0;
        foreach (var item in items)
        {
            var size = item.Measure(axis);
            (min, preferred, flexible) = (min + size.Min, preferred + size.Preferred, flexible + size.Flexible);
        }
        var room = inner - _spacing * Math.Max(0, items.Count - 1);
        var squeeze = room >= preferred || preferred <= min ? 1 : Math.Clamp((room - min) / (preferred - min), 0, 1);
        var share = flexible > 0 ? Math.Max(0, room - preferred) / flexible : 0;
        var at = Padding.Before(axis) + (flexible > 0 ? 0 : (room - float.Lerp(min, preferred, squeeze)) * axis.Of(Alignment));
        for (var i = 0; i < items.Count; i++)
        {
            var item = items[_reversed ? items.Count - 1 - i : i];
            var wish = item.Measure(axis);
            var size = float.Lerp(wish.Min, wish.Preferred, squeeze) + share * wish.Flexible;
            item.Arrange(axis, at, size);
            at += size + _spacing;
        }
    }
}

/// <summary>Children side by side.</summary>
public sealed class Row() : LineGroup(Axis.Horizontal);

/// <summary>Children one below the other.</summary>
public sealed class Column() : LineGroup(Axis.Vertical);
