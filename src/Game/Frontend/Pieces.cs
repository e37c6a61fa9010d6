namespace Fieldmark.Game.Frontend;

/// <summary>Small things that home, the pass and the cup are all made of.</summary>
static class Pieces
{
    /// <summary>Second-rank text, and the empty part of a bar, on chalk.</summary>
    public static readonly SKColor QuietOnChalk = Palette.Line, TrackOnChalk = new(0xffdfd4e8);

    /// <summary>A small plate that begins at this place and is as wide as what stands on it.</summary>
    public static Row Chip(SKColor colour, float x, float y, float height, params ReadOnlySpan<SceneObject?> parts) =>
        new Row { Spacing = 14, Padding = new Insets(height * 0.3f, 0), Alignment = new Vector2(0.5f) }
            .And(new Box { Colour = colour, Radius = height * 0.27f })
            .And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize })
            .At(x, y, 0, height).Around(0, 0).Children(parts);

    /// <summary>A chalk body, and from this far right a yellow stub behind a perforation.</summary>
    public static Mask Ticket(float stub, float width, float height) => new Mask { Radius = 32 }.Children(
        new Box { Colour = Palette.Chalk }.At(0, 0, stub, height),
        new Box { Colour = Palette.Lamp }.At(stub, 0, width - stub, height),
        Perforation(Axis.Vertical, 7, 24, Palette.Ground).At(stub - 7, -7, 14, height + 14));
}
