namespace Fieldmark.Client.Kit;

/// <summary>Colours of a button: its face, the lip below it, and what stands on it.</summary>
public sealed record ButtonLook(SKColor Face, SKColor Lip, SKColor Text)
{
    /// <summary>The thing to do next: one on a screen.</summary>
    public static readonly ButtonLook Main = new(Palette.Flare, Palette.FlareLip, Palette.Ink);

    /// <summary>Coins, prices, codes.</summary>
    public static readonly ButtonLook Lamp = new(Palette.Lamp, Palette.LampLip, Palette.Ink);

    public static readonly ButtonLook Go = new(Palette.GoFace, Palette.GoLip, Palette.Ink);

    /// <summary>Buttons that repeat in a list.</summary>
    public static readonly ButtonLook Chalk = new(Palette.Chalk, new SKColor(0xffcfc3dc), Palette.Ink);

    /// <summary>Everything else.</summary>
    public static readonly ButtonLook Raised = new(Palette.Raised, Palette.Panel, Palette.Chalk);

    /// <summary>Everything else, on a panel.</summary>
    public static readonly ButtonLook RaisedOnPanel = new(Palette.Raised, Palette.Ground, Palette.Chalk);
}
