namespace Fieldmark.Engine.Text;

/// <summary>
/// A picture that stands in a text like a letter: an outline drawn in a square of this size. Without a colour of its own it
/// takes that of the text.
/// </summary>
public sealed record TextIcon(SKPath Path, float Square, SKColor? Colour = null);
