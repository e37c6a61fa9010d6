namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Shows what lies below its object as things in space. They are flat, so drawing them from the farthest to the nearest is right;
/// an object that draws nothing itself only carries others, which are sorted one by one.
/// </summary>
public sealed class Perspective : Component
{
    readonly List<Item> _items = [];

    /// <summary>Takes (x, y, height, 1) of the space to (x w, y w, depth, w) of the object; the nearer, the larger the depth.</summary>
    public Matrix4x4 Matrix
    {
        get => Camera?.View ?? field;
        set;
    } = Matrix4x4.Identity;

    /// <summary>Decides how the space is seen, in place of the matrix.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Seen from straight above a point: what is nearer to the eye, which is this far away, grows away from that point.</summary>
    public static Matrix4x4 FromEye(Vector2 above, float distance) => new(
        1, 0, 0, 0,
        0, 1, 0, 0,
        -above.X / distance, -above.Y / distance, 1, -1 / distance,
        0, 0, 0, 1);

    /// <summary>Where a point of the space is seen on the stage.</summary>
    public Vector2 ToStage(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), Matrix * Object.ToStage());
        return new Vector2(seen.X, seen.Y) / seen.W;
    }

    /// <summary>Where an object below this one has its pivot in the space.</summary>
    public Vector3 PositionOf(SceneObject item) => PositionOf(item, item.Pivot * item.Size);

    /// <summary>Where a point of an object below this one lies in the space.</summary>
    public Vector3 PositionOf(SceneObject item, Vector2 point) => Vector3.Transform(new Vector3(point, 0), FrameOf(item));

    /// <summary>Moves an object below this one, wherever its parents are, so that its pivot lies at a point of the space.</summary>
    public void Place(SceneObject item, Vector3 point)
    {
        if (item.Parent == null || !Matrix4x4.Invert(FrameOf(item.Parent), out var inverse))
            return;
        item.LocalPosition = Vector3.Transform(point, inverse);
    }

    /// <summary>Where the line of sight through a point of the stage meets a plane, if it does.</summary>
    public Vector3? Hit(Vector2 stagePoint, Vector3 planePoint, Vector3 normal)
    {
        if (!Matrix4x4.Invert(Matrix * Object.ToStage(), out var inverse))
            return null;
        // Any two depths give two points of the line.
        var a = Vector4.Transform(new Vector4(stagePoint, 0, 1), inverse);
        var b = Vector4.Transform(new Vector4(stagePoint, 0.1f, 1), inverse);
        var start = new Vector3(a.X, a.Y, a.Z) / a.W;
        var direction = new Vector3(b.X, b.Y, b.Z) / b.W - start;
        var slope = Vector3.Dot(direction, normal);
        return Math.Abs(slope) < 1e-9f ? null : start + direction * (Vector3.Dot(planePoint - start, normal) / slope);
    }

    /// <summary>Everything to draw in its order, each with the way from its parent's space to this one's.</summary>
    internal List<Item> Sort()
    {
        _items.Clear();
        Collect(Object, Matrix4x4.Identity);
        // They hardly move between two frames, and equals must keep their order.
        for (var i = 1; i < _items.Count; i++)
        {
            var item = _items[i];
            var at = i;
            for (; at > 0 && IsBehind(item, _items[at - 1]); at--)
                _items[at] = _items[at - 1];
            _items[at] = item;
        }
        return _items;
    }

    static bool IsBehind(in Item a, in Item b) => a.Order != b.Order ? a.Order < b.Order : a.Depth < b.Depth;

    void Collect(SceneObject parent, in Matrix4x4 frame)
    {
        var children = parent.ChildList;
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[i];
            if (!child.IsActiveInScene)
                continue;
            if (child.Graphics.Length == 0 && child.Effects.Length == 0 && child.Get<DrawOrder>() is null && child.ChildList.Count > 0)
            {
                Collect(child, child.ToParent * frame);
                continue;
            }
            var middle = Vector4.Transform(new Vector4(child.LocalPosition, 1), frame * Matrix);
            _items.Add(new Item(child, frame, child.Get<DrawOrder>()?.Order ?? 0, middle.Z / middle.W));
        }
    }

    Matrix4x4 FrameOf(SceneObject item)
    {
        var frame = Matrix4x4.Identity;
        for (var at = item; at != null && at != Object; at = at.Parent)
            frame *= at.ToParent;
        return frame;
    }

    internal readonly record struct Item(SceneObject Object, Matrix4x4 Frame, int Order, float Depth);
}
