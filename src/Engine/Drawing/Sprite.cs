namespace Fieldmark.Engine.Drawing;

/// <summary>A picture, or a part of one, that images show.</summary>
public sealed record Sprite(SKImage Picture)
{
    /// <summary>The part of the picture that is shown; all of it unless set.</summary>
    public SKRect Source { get; init; } = SKRect.Create(Picture.Width, Picture.Height);

    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>Edges that keep their size when the sprite is stretched, in pixels of the picture.</summary>
    public Layout.Insets Border { get; init; }

    public Vector2 Size => new(Source.Width, Source.Height);
}
