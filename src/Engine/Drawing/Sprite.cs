namespace Fieldmark.Engine.Drawing;

/// <summary>A picture that images show.</summary>
public sealed record Sprite(SKImage Picture)
{
    public Vector2 Size => new(Picture.Width, Picture.Height);
}
