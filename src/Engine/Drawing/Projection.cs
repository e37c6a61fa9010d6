namespace Fieldmark.Engine.Drawing;

/// <summary>Takes points of a flat thing to where they are seen, and back.</summary>
public static class Projection
{
    public static Vector2 Map(in Matrix4x4 matrix, Vector2 point)
    {
        var w = point.X * matrix.M14 + point.Y * matrix.M24 + matrix.M44;
        return new Vector2(
            point.X * matrix.M11 + point.Y * matrix.M21 + matrix.M41,
            point.X * matrix.M12 + point.Y * matrix.M22 + matrix.M42) / w;
    }

    /// <summary>The smallest upright rectangle around a rectangle that is seen through the matrix.</summary>
    public static SKRect Map(in Matrix4x4 matrix, SKRect rect)
    {
        if (matrix is { M12: 0, M21: 0, M14: 0, M24: 0, M44: 1 })
        {
            float left = rect.Left * matrix.M11 + matrix.M41, right = rect.Right * matrix.M11 + matrix.M41;
            float top = rect.Top * matrix.M22 + matrix.M42, bottom = rect.Bottom * matrix.M22 + matrix.M42;
            return new SKRect(Math.Min(left, right), Math.Min(top, bottom), Math.Max(left, right), Math.Max(top, bottom));
        }
        // What reaches behind the eye has no bounds.
        if (!IsBefore(matrix, rect.Left, rect.Top) || !IsBefore(matrix, rect.Right, rect.Top)
            || !IsBefore(matrix, rect.Right, rect.Bottom) || !IsBefore(matrix, rect.Left, rect.Bottom))
            return SceneObject.Everywhere;
        Vector2 a = Map(matrix, new Vector2(rect.Left, rect.Top)), b = Map(matrix, new Vector2(rect.Right, rect.Top));
        Vector2 c = Map(matrix, new Vector2(rect.Right, rect.Bottom)), d = Map(matrix, new Vector2(rect.Left, rect.Bottom));
        Vector2 min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return new SKRect(min.X, min.Y, max.X, max.Y);
    }

    /// <summary>Finds the point of the flat thing that is seen at a place. There is none when it is seen from its edge.</summary>
    public static bool Unmap(in Matrix4x4 m, Vector2 seen, out Vector2 point)
    {
        // x (M11 - X M14) + y (M21 - X M24) = X M44 - M41, and the same for Y.
        float a = m.M11 - seen.X * m.M14, b = m.M21 - seen.X * m.M24, e = seen.X * m.M44 - m.M41;
        float c = m.M12 - seen.Y * m.M14, d = m.M22 - seen.Y * m.M24, f = seen.Y * m.M44 - m.M42;
        var determinant = a * d - b * c;
        point = new Vector2(e * d - b * f, a * f - e * c) / determinant;
        return Math.Abs(determinant) > 1e-12f && IsBefore(m, point.X, point.Y);
    }

    /// <summary>Whether a flat thing shows its back.</summary>
    public static bool IsTurnedAway(in Matrix4x4 matrix, Vector2 size)
    {
        Vector2 a = Map(matrix, Vector2.Zero), b = Map(matrix, size with { Y = 0 }), c = Map(matrix, size with { X = 0 });
        return (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X) < 0;
    }

    internal static SKRect Union(SKRect a, SKRect b) =>
        a.IsEmpty ? b
            : b.IsEmpty ? a
            : new SKRect(Math.Min(a.Left, b.Left), Math.Min(a.Top, b.Top), Math.Max(a.Right, b.Right), Math.Max(a.Bottom, b.Bottom));

    static bool IsBefore(in Matrix4x4 m, float x, float y) => x * m.M14 + y * m.M24 + m.M44 > 1e-4f;
}
