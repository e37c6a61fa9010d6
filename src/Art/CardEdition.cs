using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>How the cards of a season are cut and laid out. Three editions take turns, so neighbouring seasons are told apart.</summary>
public sealed class CardEdition
{
    /// <summary>A stub that was torn off a block, an arch over the name, and all texts in the middle.</summary>
    public static readonly CardEdition Scalloped = new(
        leftOfPicture: $"M-60 -60H133V20{string.Concat(Enumerable.Repeat("a21 21 0 0 1 0 42", 20))}V960H-60Z",
        static bottom => $"M-60 -60H700V{bottom + 16}H610Q376 {bottom - 104} 100 {bottom + 24}H-60Z")
    {
        Cost = new(80, 86), CostTextSize = 88, TextCentre = 376, NumberLift = 14, Ground = CardGround.Bars,
        StubTop = 133, StubBottom = 133, ScallopRadius = 21,
    };

    /// <summary>A straight perforation.</summary>
    public static readonly CardEdition Straight = new(
        leftOfPicture: $"M-60 -60H{CardLayout.Perforation}V960H-60Z", static bottom => $"M-60 -60H700V{bottom}H-60Z");

    /// <summary>A stub that was cut askew, and a name that rises.</summary>
    public static readonly CardEdition Slanted = new(
        leftOfPicture: "M-60 -60H182L176 20L114 860L107 960H-60Z",
        static bottom => $"M-60 -60H700V{bottom - 51}L-60 {bottom + 29}Z")
    {
        Cost = new(82, 86), CostTextSize = 62, NameAngle = -5, NumberLift = 40, Ground = CardGround.Teeth, StubTop = 176, StubBottom = 114,
    };

    readonly SKPath[] _pictures, _reaches;

    CardEdition(string leftOfPicture, Func<float, string> aboveNames)
    {
        using var inner = new SKPathBuilder();
        inner.AddRoundRect(
            SKRect.Create(
                CardLayout.Margin, CardLayout.Margin, CardLayout.Width - 2 * CardLayout.Margin, CardLayout.Height - 2 * CardLayout.Margin),
            CardLayout.InnerRadius, CardLayout.InnerRadius);
        using var all = inner.Detach();
        var left = Outline.Parse(leftOfPicture);
        Stub = all.Op(left, SKPathOp.Intersect);
        Body = all.Op(left, SKPathOp.Difference);
        using var below = new SKPathBuilder();
        below.AddRect(new SKRect(0, CardLayout.TextBottom + 1, CardLayout.Width, CardLayout.Height));
        using var foot = below.Detach();
        Foot = Body.Op(foot, SKPathOp.Intersect);
        SKPath[] above = [.. ((bool[])[false, true]).Select(hasAbility => Outline.Parse(aboveNames(CardLayout.PictureBottom(hasAbility))))];
        _pictures = [.. above.Select(path => Body.Op(path, SKPathOp.Intersect))];
        _reaches = [.. above.Select(path => path.Op(left, SKPathOp.Difference))];
    }

    /// <summary>The middle of the cost's field.</summary>
    public SKPoint Cost { get; private init; } = CardLayout.Cost;

    public float CostTextSize { get; private init; } = CardLayout.CostTextSize;

    /// <summary>The middle of all texts beside the stub; none where they begin at its edge.</summary>
    public float? TextCentre { get; private init; }

    /// <summary>How far the names are turned, in degrees.</summary>
    public float NameAngle { get; private init; }

    /// <summary>Where the stub ends at its top and at its bottom.</summary>
    public float StubTop { get; private init; } = CardLayout.Perforation;

    /// <inheritdoc cref="StubTop"/>
    public float StubBottom { get; private init; } = CardLayout.Perforation;

    /// <summary>What the stub's edge consists of; 0 for one that was cut.</summary>
    public float ScallopRadius { get; private init; }

    /// <summary>How far the picture's lower edge lies higher at the right.</summary>
    internal float NumberLift { get; private init; }

    internal CardGround Ground { get; private init; }

    /// <summary>The outline of the stub. Like all outlines here it is shared: read it, don't change it.</summary>
    public SKPath Stub { get; }

    /// <summary>The lower edge of the paper, below all texts.</summary>
    public SKPath Foot { get; }

    /// <summary>All that is beside the stub.</summary>
    internal SKPath Body { get; }

    public static CardEdition Of(int season) => season < 1 ? Straight : ((season - 1) % 3) switch
    {
        0 => Scalloped,
        1 => Straight,
        _ => Slanted,
    };

    /// <summary>Above this there is nothing but the picture beside the stub.</summary>
    public float PaperTop(bool hasAbility) => CardLayout.PictureBottom(hasAbility) - (this == Straight ? 0 : 51);

    /// <summary>Where the stub ends at a height.</summary>
    public float StubEdgeAt(float y) =>
        StubTop + (StubBottom - StubTop) * (y - CardLayout.Margin) / (CardLayout.Height - 2 * CardLayout.Margin);

    /// <summary>The outline of the picture.</summary>
    public SKPath Picture(bool hasAbility) => _pictures[hasAbility ? 1 : 0];

    /// <summary>The picture and whatever lies above and beside it: as far as a footballer may cross the frame.</summary>
    internal SKPath Reach(bool hasAbility) => _reaches[hasAbility ? 1 : 0];
}

/// <summary>What the lower part of a picture is screened with.</summary>
enum CardGround { Dots, Bars, Teeth }
