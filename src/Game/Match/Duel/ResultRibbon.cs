namespace Fieldmark.Game.Match.Duel;

/// <summary>A ribbon that its screen's clip moves along the slant.</summary>
public sealed class ResultRibbon : Component
{
    readonly float _centreY;

    /// <param name="indent">Room for a picture before the text.</param>
    public ResultRibbon(float centreY, float height, float textSize, float indent = 0)
    {
        _centreY = centreY;
        Ribbon = new Ribbon(Palette.Chalk, height);
        Ribbon.Say("", "", "");
        Ribbon.Title.Tall(textSize * 1.25f).Style = Ribbon.Title.Style with { Size = textSize };
        Ribbon.Title.Object.GetInParents<Column>()!.Padding = new Insets(100 + indent, 0, 100, 0);
        Ribbon.Title.SmallestScale = 0.4f;
        this.Children(Ribbon);
        Slide(0);
    }

    public Ribbon Ribbon { get; }

    public void Slide(float place) => Ribbon.Slide(_centreY, place);

    public void Say(LocTextData text, SKColor colour) => (Ribbon.Title.LocText, Ribbon.Colour) = (text, colour);
}
