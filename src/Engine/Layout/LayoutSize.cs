namespace Fieldmark.Engine.Layout;

/// <summary>What something asks for along one axis: at least, at best, and its share of what is left over. Below 0 means no wish.</summary>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible = 0)
{
    /// <summary>The larger wish of two.</summary>
    public LayoutSize Or(LayoutSize other) =>
        new(Math.Max(Min, other.Min), Math.Max(Preferred, other.Preferred), Math.Max(Flexible, other.Flexible));
}
