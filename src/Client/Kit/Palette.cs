using Fieldmark.Art;

namespace Fieldmark.Client.Kit;

/// <summary>The colours of the interface. Text is never Chalk on Flare, Lamp, Sky or Go.</summary>
public static class Palette
{
    /// <summary>Tab bar, team panels, tracks, text on bright colours.</summary>
    public static readonly SKColor Ink = Inks.Ink;

    /// <summary>Behind every page.</summary>
    public static readonly SKColor Ground = Inks.Ground;
    public static readonly SKColor GroundRing = new(0xff301941);

    /// <summary>Panels, fields, popups.</summary>
    public static readonly SKColor Panel = Inks.Panel;

    /// <summary>Secondary buttons.</summary>
    public static readonly SKColor Raised = new(0xff51306b);

    /// <summary>Separators, icons that are off.</summary>
    public static readonly SKColor Line = new(0xff6e4a8a);

    /// <summary>Second-rank text.</summary>
    public static readonly SKColor Quiet = new(0xffbfa9cf);

    /// <summary>Text, selected items, the paper of cards.</summary>
    public static readonly SKColor Chalk = Inks.Chalk;

    /// <summary>The main button and the player's side.</summary>
    public static readonly SKColor Flare = Inks.Flare;
    public static readonly SKColor FlareLip = new(0xffc93a1c);

    /// <summary>The opponent's side.</summary>
    public static readonly SKColor Sky = Inks.Sky;
    public static readonly SKColor SkyDark = new(0xff1f7fb8);

    /// <summary>Energy, coins, badges, legal targets.</summary>
    public static readonly SKColor Lamp = Inks.Lamp;
    public static readonly SKColor LampLip = Inks.LampLip;

    /// <summary>Done, valid, switched on.</summary>
    public static readonly SKColor Go = Inks.Go;
    public static readonly SKColor GoFace = new(0xff33bd93);
    public static readonly SKColor GoLip = new(0xff14876a);

    public static readonly SKColor Turf = new(0xff12806a);
    public static readonly SKColor TurfDark = new(0xff0d6b57);

    public static readonly SKColor Error = new(0xffff8a6b);
    public static readonly SKColor BoostedOnChalk = new(0xff0c8f63);
    public static readonly SKColor BoostedOnDark = new(0xff7fe6c2);
    public static readonly SKColor WeakenedOnChalk = FlareLip;
    public static readonly SKColor WeakenedOnDark = Error;

    /// <summary>Under things that can be picked up.</summary>
    public static readonly SKColor Shadow = new(0x800a0414);
}
