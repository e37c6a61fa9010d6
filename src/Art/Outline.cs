using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>A point that an outline runs through; a sharp one makes a corner in the smooth curve.</summary>
readonly record struct Node(SKPoint At, bool Sharp = false)
{
    public Node(float x, float y, bool sharp = false)
        : this(new SKPoint(x, y), sharp)
    {
    }

    public static implicit operator Node(SKPoint at) => new(at);
}

/// <summary>How far a limb reaches to both sides of its bone, at a place along it (0 start, 1 end).</summary>
readonly record struct Girth(float Along, float Left, float Right, bool Sharp = false)
{
    public Girth(float along, float both, bool sharp = false)
        : this(along, both, both, sharp)
    {
    }
}

/// <summary>The smooth closed shapes that figures are made of.</summary>
static class Outline
{
    /// <summary>The direction of an angle in degrees: 0 points down, 90 right, 180 up.</summary>
    public static SKPoint Direction(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new SKPoint(sin, cos);
    }

    public static SKPoint Times(this SKPoint point, float factor) => new(point.X * factor, point.Y * factor);

    public static SKPoint Towards(this SKPoint from, SKPoint to, float share) =>
        new(from.X + (to.X - from.X) * share, from.Y + (to.Y - from.Y) * share);

    /// <summary>Adds a closed smooth curve through the nodes: Catmull-Rom splines as cubic curves.</summary>
    public static SKPathBuilder AddBlob(this SKPathBuilder path, ReadOnlySpan<Node> nodes, float roundness = 1)
    {
        // Overlapping shapes in one path only merge when all of them turn the same way.
        var area = 0f;
        for (var i = 0; i < nodes.Length; i++)
        {
            var (a, b) = (nodes[i].At, nodes[(i + 1) % nodes.Length].At);
            area += a.X * b.Y - b.X * a.Y;
        }
        var (first, step) = area < 0 ? (nodes.Length - 1, nodes.Length - 1) : (0, 1);

        path.MoveTo(nodes[first].At);
        for (int count = 0, i = first; count < nodes.Length; count++)
        {
            var before = nodes[(i + nodes.Length - step) % nodes.Length];
            var from = nodes[i];
            var to = nodes[(i + step) % nodes.Length];
            var after = nodes[(i + 2 * step) % nodes.Length];
            var leave = (to.At - before.At).Times((from.Sharp ? 0 : roundness) / 6);
            var arrive = (after.At - from.At).Times((to.Sharp ? 0 : roundness) / 6);
            path.CubicTo(from.At + leave, to.At - arrive, to.At);
            i = (i + step) % nodes.Length;
        }
        path.Close();
        return path;
    }

    /// <summary>Adds a limb around the bone between two joints.</summary>
    public static SKPathBuilder AddLimb(this SKPathBuilder path, SKPoint from, SKPoint to, ReadOnlySpan<Girth> girths, float roundness = 1)
    {
        var bone = to - from;
        var length = Math.Max(bone.Length, 0.01f);
        var side = new SKPoint(-bone.Y / length, bone.X / length);
        Span<Node> nodes = stackalloc Node[girths.Length * 2];
        for (var i = 0; i < girths.Length; i++)
        {
            var girth = girths[i];
            var middle = from + bone.Times(girth.Along);
            nodes[i] = new Node(middle + side.Times(girth.Left), girth.Sharp);
            nodes[nodes.Length - 1 - i] = new Node(middle - side.Times(girth.Right), girth.Sharp);
        }
        return path.AddBlob(nodes, roundness);
    }

    public static SKPath Blob(ReadOnlySpan<Node> nodes, float roundness = 1)
    {
        using var path = new SKPathBuilder();
        return path.AddBlob(nodes, roundness).Detach();
    }

    public static SKPath Limb(SKPoint from, SKPoint to, ReadOnlySpan<Girth> girths)
    {
        using var path = new SKPathBuilder();
        return path.AddLimb(from, to, girths).Detach();
    }

    /// <summary>A path that is made once and then read by any number of threads.</summary>
    public static SKPath Shared(Action<SKPathBuilder> build)
    {
        using var path = new SKPathBuilder();
        build(path);
        return Shared(path.Detach());
    }

    public static SKPath Parse(string outline) =>
        Shared(SKPath.ParseSvgPathData(outline) ?? throw new ArgumentException($"Not an outline: {outline}", nameof(outline)));

    static SKPath Shared(SKPath path)
    {
        _ = path.Bounds; // worked out on the first call, which must not happen on two threads at once
        return path;
    }
}
