using Fieldmark.Art;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>
/// All that a wave changes about the live parts of its cards. It is laid over the look of the tier, and only when it says so.
/// </summary>
public sealed record CardStyle
{
    public bool OverrideActive { get; init; }

    /// <summary>What stands in for the picture until it is there; none is that of the tier.</summary>
    public SKColor? Paper { get; init; }

    public SKColor FirstNameMaterial { get; init; }

    public SKColor LastNameMaterial { get; init; }

    public SKColor AbilityTextColor { get; init; }

    /// <summary>The names of abilities.</summary>
    public SKColor AbilityTextMaterial { get; init; }

    /// <summary>What abilities are underlined with; none leaves them without a line.</summary>
    public Foil? AbilityBottomFrame { get; init; }

    public SKColor CardNumberColor { get; init; }

    /// <summary>Colours on a dark stub. A shiny one keeps its own, or nobody could read them.</summary>
    public StatsIconsSet StatsIcons { get; init; } = new(default, default, default);

    public SkillFrame SkillFrame { get; init; }

    /// <summary>On a dark stub.</summary>
    public SKColor PositionTextColor { get; init; }
}

/// <summary>What the icon of a skill lies on.</summary>
public enum SkillFrame { Disc, Lozenge }

/// <summary>Colours of a number on a card: as it is printed, made better, made worse.</summary>
public sealed record BoostTextColourSet(SKColor Normal, SKColor Boosted, SKColor Nerfed);

/// <summary>Colours of the icons above the numbers, which are filled or only outlined.</summary>
public sealed record StatsIconsSet(SKColor Attack, SKColor Defence, SKColor Skill, bool IsOutlined = false);

/// <summary>What the surname of one print of a card is set in: foil if it has any, else the colour.</summary>
public sealed record MaterialParallelsVariant(Foil? Material, SKColor Color);

/// <summary>What the abilities of one print of a card are underlined with, and the colour of their names.</summary>
public sealed record SpriteParallelsVariant(Foil? Sprite, SKColor Color);
