using Fieldmark.Art;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>
/// All that a wave changes about the live parts of its cards. It is laid over the look of the tier, and only when it says so; what it
/// leaves empty stays as it is.
/// </summary>
public sealed record CardStyle
{
    public bool OverrideActive { get; init; }

    /// <summary>What stands in for the picture until it is there.</summary>
    public SKColor? Paper { get; init; }

    public SKColor FirstNameMaterial { get; init; }

    public SKColor LastNameMaterial { get; init; }

    public SKColor AbilityTextColor { get; init; }

    /// <summary>The names of abilities.</summary>
    public SKColor AbilityTextMaterial { get; init; }

    /// <summary>What the paper ends in below abilities.</summary>
    public Foil? AbilityBottomFrame { get; init; }

    public SKColor CardNumberColor { get; init; }

    public StatsIconsSet? StatsIcons { get; init; }

    public SkillFrame SkillFrame { get; init; }

    public SKColor PositionTextColor { get; init; }

    /// <param name="look">The look of the tier.</param>
    /// <param name="isStubShiny">What stands on a shiny stub has to stay dark.</param>
    public CardStyle Over(CardStyle look, bool isStubShiny) => !OverrideActive ? look : look with
    {
        FirstNameMaterial = Or(FirstNameMaterial, look.FirstNameMaterial),
        LastNameMaterial = Or(LastNameMaterial, look.LastNameMaterial),
        AbilityTextColor = Or(AbilityTextColor, look.AbilityTextColor),
        AbilityTextMaterial = Or(AbilityTextMaterial, look.AbilityTextMaterial),
        AbilityBottomFrame = AbilityBottomFrame ?? look.AbilityBottomFrame,
        CardNumberColor = Or(CardNumberColor, look.CardNumberColor),
        StatsIcons = StatsIcons == null ? look.StatsIcons
            : isStubShiny ? look.StatsIcons! with { IsOutlined = StatsIcons.IsOutlined }
            : StatsIcons,
        SkillFrame = SkillFrame,
        PositionTextColor = isStubShiny ? look.PositionTextColor : Or(PositionTextColor, look.PositionTextColor),
    };

    static SKColor Or(SKColor colour, SKColor other) => colour == SKColor.Empty ? other : colour;
}

/// <summary>What the icon of a skill lies on.</summary>
public enum SkillFrame { Disc, Lozenge }

/// <summary>Colours of a number on a card: as it is printed, made better, made worse.</summary>
public sealed record BoostTextColourSet(SKColor Normal, SKColor Boosted, SKColor Nerfed);

/// <summary>Colours of the icons above the numbers, which are filled or only outlined.</summary>
public sealed record StatsIconsSet(SKColor Attack, SKColor Defence, SKColor Skill, bool IsOutlined = false);

/// <summary>What the surname of one print of a card is set in: foil if it has any, else the colour.</summary>
public sealed record MaterialParallelsVariant(Foil? Material, SKColor Color);

/// <summary>What one print of a card ends in below its abilities, and the colour of their names.</summary>
public sealed record SpriteParallelsVariant(Foil? Sprite, SKColor Color);
