namespace Fieldmark.Game.Store.Tiles;

/// <summary>A few words that make an offer stand out, on a chip as wide as they are. Without words there is none.</summary>
sealed class StoreBanner : Component
{
    public const float Height = 52;

    readonly Label _text = Plain("", Letters.Bold(34, Palette.Ink));

    public StoreBanner()
    {
        _text.Wrap = false;
        this.And(new Box { Colour = Palette.Go, Radius = 18 })
            .And(new Row { Padding = new Insets(18, 0), Alignment = new Vector2(0.5f) })
            .And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize })
            .Children(_text);
        Object.Pivot = Vector2.Zero;
    }

    public string Text
    {
        set => (_text.Text, Object.Active) = (value, value.Length > 0);
    }
}
