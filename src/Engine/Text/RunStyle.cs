namespace Fieldmark.Engine.Text;

/// <summary>What markup changes about a part of a text. Markup can use one by its name: <c>&lt;style=Name&gt;</c>.</summary>
public sealed record RunStyle
{
    internal static readonly RunStyle Plain = new();

    /// <summary>None keeps the family of the text around it, as the colour does.</summary>
    public FontFamily? Family { get; init; }

    /// <summary>Size as a part of the text's.</summary>
    public float Scale { get; init; } = 1;

    public SKColor? Colour { get; init; }

    internal string? Link { get; init; }

    internal string? Icon { get; init; }
}
