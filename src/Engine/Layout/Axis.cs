namespace Fieldmark.Engine.Layout;

/// <summary>One of the two directions in which a screen is laid out.</summary>
public enum Axis
{
    Horizontal,
    Vertical,
}

/// <summary>Reads and writes the part of a vector that belongs to an axis.</summary>
public static class AxisExtensions
{
    public static float Of(this Axis axis, Vector2 vector) => axis == Axis.Horizontal ? vector.X : vector.Y;

    public static Vector2 With(this Axis axis, Vector2 vector, float value) =>
        axis == Axis.Horizontal ? vector with { X = value } : vector with { Y = value };
}
