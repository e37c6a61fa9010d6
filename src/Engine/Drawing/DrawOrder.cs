namespace Fieldmark.Engine.Drawing;

/// <summary>Puts its object before (below 0) or after (above 0) the others of a perspective space, wherever it lies.</summary>
public sealed class DrawOrder : Component
{
    public int Order { get; set; }
}
