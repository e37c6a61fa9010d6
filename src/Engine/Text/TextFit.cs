namespace Fieldmark.Engine.Text;

/// <summary>
/// The room that a text has, and what happens when it needs more: it wraps, then shrinks, then ends with an ellipsis.
/// Without a width or a height it may grow that way.
/// </summary>
public sealed record TextFit(float? Width = null, float? Height = null)
{
    public static readonly TextFit Free = new();

    public TextAlign Align { get; init; }

    /// <summary>Whether lines break at the width. Written line breaks always count.</summary>
    public bool Wrap { get; init; } = true;

    /// <summary>0 for as many as the height allows.</summary>
    public int MaxLines { get; init; }

    /// <summary>
    /// The smallest part of its size to which the text may shrink; 1 forbids it. For a text that fills its room as far as it
    /// can, set the largest size in the style and a small part here.
    /// </summary>
    public float SmallestScale { get; init; } = 0.8f;
}
