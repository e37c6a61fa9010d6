namespace Fieldmark.Client.Kit;

/// <summary>A slanted band that announces something: phases, abilities, results.</summary>
public sealed class Ribbon : Component
{
    public const float Slant = -3.2f;

    public static readonly SKColor OwnAbility = new(0xffffa98f), OpponentAbility = new(0xffa9dcf7);

    readonly float _height;
    readonly Box _band;

    public Ribbon(SKColor colour, float height)
    {
        _height = height;
        Above = Plain("", Letters.Condensed(38, Palette.Ink), TextAlign.Centre).Tall(44);
        Title = Plain("", Letters.Dela(92, Palette.Ink), TextAlign.Centre);
        Below = Plain("", Letters.Condensed(36, Palette.Ink), TextAlign.Centre).Tall(42);
        foreach (var label in (Label[])[Above, Title, Below])
            (label.Wrap, label.SmallestScale) = (false, 0.6f);
        _band = new Box { Colour = colour }.Fill(new Insets(0, 14));
        this.And(new Box { Colour = Palette.Ink }).Centred(1160, height, 0.5f, 0).Turned(Slant).Children(
            _band.Children(new Column { Alignment = new Vector2(0.5f), Padding = new Insets(80, 0) }.Children(Above, Title, Below)));
    }

    public SKColor Colour
    {
        get => _band.Colour;
        set => _band.Colour = value;
    }

    public Label Above { get; }

    public Label Title { get; }

    public Label Below { get; }

    /// <summary>Writes up to three lines; those without a text leave no gap.</summary>
    public void Say(string above, string title, string below)
    {
        (Above.Text, Title.Text, Below.Text) = (above, title, below);
        Arrange(above.Length > 0, below.Length > 0);
    }

    /// <summary>The same with the game's own texts.</summary>
    public void Announce(LocTextData? above, LocTextData title, LocTextData? below)
    {
        (Above.LocText, Title.LocText, Below.LocText) = (above, title, below);
        Arrange(above != null, below != null);
    }

    /// <summary>The same about somebody whose name stands above them.</summary>
    public void SayOf(string name, LocTextData title, LocTextData below)
    {
        (Above.Text, Title.LocText, Below.LocText) = (name, title, below);
        Arrange(name.Length > 0, hasBelow: true);
    }

    /// <summary>Moves along the slant: in place at 0, beyond the left edge at -1, beyond the right one at 1.</summary>
    public void Slide(float centreY, float place)
    {
        var (down, along) = MathF.SinCos(float.DegreesToRadians(Slant));
        this.Moved(place * Object.Width * along, centreY + place * Object.Width * down);
    }

    void Arrange(bool hasAbove, bool hasBelow)
    {
        (Above.Object.Active, Below.Object.Active) = (hasAbove, hasBelow);
        // A line below needs room under the letters that hang down.
        var size = hasBelow ? Math.Clamp(_height - 152, 72, 112) : Math.Min(92, _height - 50);
        Title.Style = Title.Style with { Size = size };
        Title.Tall(size * (hasBelow ? 1.25f : 1.05f));
    }
}
