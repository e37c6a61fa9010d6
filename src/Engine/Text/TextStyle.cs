namespace Fieldmark.Engine.Text;

/// <summary>How a text looks. Sizes are in stage units.</summary>
public sealed record TextStyle
{
    public FontFamily Family { get; init; } = FontFamily.Condensed;

    public float Size { get; init; } = 36;

    public SKColor Colour { get; init; } = SKColors.White;

    /// <summary>Height of a line, as a part of the size. Capitals stand in its middle.</summary>
    public float LineHeight { get; init; } = 1.15f;
}
