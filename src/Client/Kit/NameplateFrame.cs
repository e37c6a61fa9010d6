namespace Fieldmark.Client.Kit;

/// <summary>A player's banner with avatar and name, and a dark strip for the record or another line. Fill it, then place it.</summary>
public sealed class NameplateFrame : Component
{
    const float Margin = 18, NameHeight = 60;

    readonly float _height;

    /// <summary>158 high in lists and results, 196 at home.</summary>
    public NameplateFrame(float height = 158)
    {
        _height = height;
        var avatar = height - 2 * Margin;
        Name = Plain("", Letters.Dela(height > 180 ? 50 : 44)).Tied(Vector2.Zero, new Vector2(1, 0));
        (Name.Object.OffsetMin, Name.Object.OffsetMax) = (new Vector2(avatar + 46, 0), new Vector2(-36, NameHeight));
        Name.Wrap = false;

        // The large letters at home may become as small as those of the other plates.
        Name.SmallestScale = height > 180 ? 0.7f : 0.8f;
        Strip = new Row { Spacing = 12, Padding = new Insets(20, 0), Alignment = new Vector2(0, 0.5f) }
            .And(new Box { Colour = Palette.Ink, Radius = 18 })
            .And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize }).At(avatar + 46, height - (height > 180 ? 86 : 70), 0, 62)
            .Around(0, 0);
        Banner = new RawImage { Covers = true };
        Avatar = new RawImage { Covers = true };
        this.Tall(height).Children(
            new Mask { Radius = 32 }.Children(
                new Box { Colour = Palette.Panel }, Banner,
                new Mask { Radius = 24 }.At(Margin, Margin, avatar, avatar).Children(new Box { Colour = Palette.Raised }, Avatar)),
            Name, Strip);
        ShowsStrip = true;
    }

    public RawImage Banner { get; }

    public RawImage Avatar { get; }

    /// <summary>Other people's names are never markup.</summary>
    public Label Name { get; }

    /// <summary>As wide as what lies in it.</summary>
    public Row Strip { get; }

    /// <summary>Without the strip the name stands in the middle.</summary>
    public bool ShowsStrip
    {
        set
        {
            Strip.Object.Active = value;
            Name.Object.Corner = Name.Object.Corner with { Y = !value ? (_height - NameHeight) / 2 : _height > 180 ? 32 : 21 };
        }
    }
}
