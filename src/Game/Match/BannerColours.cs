namespace Fieldmark.Game.Match;

/// <summary>The colours of ribbons, which tell the sides apart in the same way everywhere.</summary>
public static class BannerColours
{
    public static readonly SKColor PlayerColour = Palette.Flare;
    public static readonly SKColor OpponentColour = Palette.Sky;
    public static readonly SKColor PlayerActionColour = Client.Kit.Ribbon.OwnAbility;
    public static readonly SKColor OpponentActionColour = Client.Kit.Ribbon.OpponentAbility;
    public static readonly SKColor NeutralColour = Palette.Chalk;
    public static readonly SKColor WarningColour = Palette.Lamp;
    public static readonly SKColor NotificationColour = Palette.Go;

    /// <summary>The colour of a side, or of none.</summary>
    public static SKColor Of(bool? isPlayer) => isPlayer switch { true => PlayerColour, false => OpponentColour, null => NeutralColour };
}
