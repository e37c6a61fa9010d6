using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine;

/// <summary>
/// The words with which scenes are written: each places or equips an item and answers it, so that they can be strung together.
/// </summary>
public static class Composition
{
    /// <summary>Names the item for whoever builds the scene.</summary>
    public static T Out<T>(this T item, out T result) where T : ISceneItem => result = item;

    /// <summary>Puts the view on the item's object and answers the view.</summary>
    public static TView With<TView>(this ISceneItem item, TView view) where TView : Component => item.Object.Attach(view);

    /// <summary>Gives the item's object another component and answers the item.</summary>
    public static T And<T>(this T item, Component component) where T : ISceneItem
    {
        item.Object.Attach(component);
        return item;
    }

    /// <summary>Puts these below the item, the last one on top. Missing ones are left out.</summary>
    public static T Children<T>(this T item, params ReadOnlySpan<SceneObject?> children) where T : ISceneItem
    {
        foreach (var child in children)
            if (child != null)
                item.Object.Add(child);
        return item;
    }

    public static T Named<T>(this T item, string name) where T : ISceneItem
    {
        item.Object.Name = name;
        return item;
    }

    /// <summary>Fixed place and size, seen from the parent's upper left corner.</summary>
    public static T At<T>(this T item, float x, float y, float width, float height) where T : ISceneItem =>
        item.Tied(Vector2.Zero, Vector2.Zero).Sized(width, height).Moved(x + width * item.Object.Pivot.X, y + height * item.Object.Pivot.Y);

    /// <summary>As large as the parent, less these margins.</summary>
    public static T Fill<T>(this T item, Insets margins = default) where T : ISceneItem
    {
        item.Tied(Vector2.Zero, Vector2.One);
        item.Object.OffsetMin = new Vector2(margins.Left, margins.Top);
        item.Object.OffsetMax = new Vector2(-margins.Right, -margins.Bottom);
        return item;
    }

    /// <summary>Fixed size, with its middle at a point of the parent given as parts of its size, moved by some units.</summary>
    public static T Centred<T>(
        this T item, float width, float height, float partX = 0.5f, float partY = 0.5f, float x = 0, float y = 0) where T : ISceneItem =>
        item.Tied(new Vector2(partX, partY), new Vector2(partX, partY)).Sized(width, height).Moved(x, y);

    /// <summary>Full width and this height, at the top of the parent or in its place in a column.</summary>
    public static T Tall<T>(this T item, float height) where T : ISceneItem
    {
        item.Tied(Vector2.Zero, new Vector2(1, 0));
        item.Object.SizeDelta = new Vector2(0, height);
        return item.Moved(0, height * item.Object.Pivot.Y);
    }

    /// <summary>Full height and this width, at the left of the parent or in its place in a row.</summary>
    public static T Wide<T>(this T item, float width) where T : ISceneItem
    {
        item.Tied(Vector2.Zero, new Vector2(0, 1));
        item.Object.SizeDelta = new Vector2(width, 0);
        return item.Moved(width * item.Object.Pivot.X, 0);
    }

    /// <summary>Fixed size; for the children of groups.</summary>
    public static T Sized<T>(this T item, float width, float height) where T : ISceneItem
    {
        var target = item.Object;
        if (target.AnchorMin != target.AnchorMax)
        {
            (target.AnchorMin, target.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            target.Position = new Vector2(width, height) * target.Pivot;
        }
        target.SizeDelta = new Vector2(width, height);
        return item;
    }

    /// <summary>In a group: takes what the others leave over.</summary>
    public static T Grow<T>(this T item, float share = 1) where T : ISceneItem
    {
        var element = item.Object.GetOrAdd<LayoutElement>();
        (element.FlexibleWidth, element.FlexibleHeight) = (share, share);
        return item;
    }

    /// <summary>Ties the item to a part of its parent: (0, 0) is the upper left corner, (1, 1) the lower right one.</summary>
    public static T Tied<T>(this T item, Vector2 min, Vector2 max) where T : ISceneItem
    {
        (item.Object.AnchorMin, item.Object.AnchorMax) = (min, max);
        return item;
    }

    public static T Moved<T>(this T item, float x, float y) where T : ISceneItem
    {
        item.Object.Position = new Vector2(x, y);
        return item;
    }

    /// <summary>The point, as a part of the size, around which the item turns and grows. Its place stays what it is.</summary>
    public static T Around<T>(this T item, float x, float y) where T : ISceneItem
    {
        var corner = item.Object.Corner;
        item.Object.Pivot = new Vector2(x, y);
        item.Object.Corner = corner;
        return item;
    }

    /// <summary>Degrees, clockwise.</summary>
    public static T Turned<T>(this T item, float degrees) where T : ISceneItem
    {
        item.Object.Angle = degrees;
        return item;
    }

    public static T Scaled<T>(this T item, float scale) where T : ISceneItem
    {
        item.Object.Scale = new Vector3(scale);
        return item;
    }

    public static T Hidden<T>(this T item) where T : ISceneItem
    {
        item.Object.Active = false;
        return item;
    }

    /// <summary>Stops pointers that would otherwise reach what lies behind.</summary>
    public static T Blocking<T>(this T item) where T : ISceneItem
    {
        item.Object.GetOrAdd<HitArea>();
        return item;
    }
}
