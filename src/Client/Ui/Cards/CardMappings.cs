using Fieldmark.Art;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Localisation;
using SkillType = Fieldmark.Client.PlayerState.SkillType;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>
/// How the live parts of a card look: on paper, on silver from the fifth tier on, at night, and on the feast cards. Prints are counted
/// as <see cref="FullCardDetailsModel.ParallelsIndex"/> does.
/// </summary>
public static class CardMappings
{
    /// <summary>On bright foil, and on the cost's disc.</summary>
    public static readonly BoostTextColourSet OnBright = new(Palette.Ink, Palette.BoostedOnChalk, Palette.WeakenedOnChalk);

    static readonly BoostTextColourSet OnDark = new(Palette.Chalk, Palette.BoostedOnDark, Palette.WeakenedOnDark);

    static readonly StatsIconsSet Coloured = new(new(0xffff8a6b), new(0xff7fd0ff), Palette.Lamp);

    static readonly StatsIconsSet Printed = new(Palette.Ink, Palette.Ink, Palette.Ink);

    static readonly MaterialParallelsVariant[] OnPaper =
    [
        new(null, Palette.Ink), new(Foil.SeaInk, Palette.SkyDark), new(Foil.EmberInk, new(0xffc7283b)),
        new(Foil.GoldInk, new(0xff9a6a00)), new(Foil.MintInk, Palette.GoLip),
    ];

    static readonly SpriteParallelsVariant[] UnderRules =
    [
        new(null, Palette.FlareLip), new(Foil.SeaInk, Palette.SkyDark), new(Foil.EmberInk, new(0xffc7283b)),
        new(Foil.GoldInk, new(0xff9a6a00)), new(Foil.MintInk, Palette.GoLip),
    ];

    static readonly SpriteParallelsVariant[] UnderRulesAtNight =
    [
        new(null, Palette.Lamp), new(Foil.SeaInk, new(0xff94d8fb)), new(Foil.EmberInk, new(0xffff9d7c)),
        new(Foil.GoldInk, Palette.Lamp), new(Foil.MintInk, new(0xffa5efd3)),
    ];

    /// <summary>The foil of the stub, behind numbers and skills. It shines on every card of the tier.</summary>
    public static BaseMapping<CardTier, Foil?> CardTierToSpriteMapping { get; } =
        ByStock<Foil?>(paper: null, silver: Foil.Silver, night: Foil.Prism, feast: Foil.Gold);

    /// <summary>First names.</summary>
    public static BaseMapping<CardTier, SKColor> CardTierToMaterialMapping { get; } = ByStock(
        paper: Palette.Ink.At(CardLayout.FirstNameOpacity), silver: Palette.Ink.At(CardLayout.FirstNameOpacity),
        night: Palette.Chalk.At(CardLayout.FirstNameOpacity), feast: Palette.Chalk.At(CardLayout.FirstNameOpacity));

    /// <summary>Surnames.</summary>
    public static BaseMapping<CardTier, MaterialParallelsVariant[]> CardTierToParallelsMaterialMapping { get; } =
        ByStock(paper: OnPaper, silver: OnPaper, night: AtNight(Foil.Prism), feast: AtNight(Foil.Gold));

    /// <summary>Abilities: the edge below them and the colour of their names.</summary>
    public static BaseMapping<CardTier, SpriteParallelsVariant[]> CardTierToParallelsSpriteMapping { get; } =
        ByStock(paper: UnderRules, silver: UnderRules, night: UnderRulesAtNight, feast: UnderRulesAtNight);

    /// <summary>Rules and the card's number.</summary>
    public static BaseMapping<CardTier, SKColor> CardTierToColourMapping { get; } =
        ByStock(paper: Palette.Ink, silver: Palette.Ink, night: Palette.Chalk, feast: Palette.Chalk);

    /// <summary>The letters of rules.</summary>
    public static BaseMapping<CardTier, LocalizedFont> CardTierToLocalizedFontMapping { get; } =
        ByStock(paper: LocalizedFont.Plain, silver: LocalizedFont.Plain, night: LocalizedFont.Strong, feast: LocalizedFont.Strong);

    public static BaseMapping<CardTier, BoostTextColourSet> CardTierToStatsBoostTextColourSetMapping { get; } =
        ByStock(paper: OnDark, silver: OnBright, night: OnBright, feast: OnBright);

    public static BaseMapping<CardTier, StatsIconsSet> CardTierToStatsIconsSetMapping { get; } =
        ByStock(paper: Coloured, silver: Printed, night: Printed, feast: Printed);

    /// <summary>The skills of tiers that have their own; the others take the plain ones.</summary>
    public static BaseMapping<CardTier, BaseMapping<SkillType, SkillLook>?> CardTierToSkillTypeSpriteMapping { get; } =
        ByStock<BaseMapping<SkillType, SkillLook>?>(paper: null, silver: null, night: SkillLook.AtNight, feast: SkillLook.AtNight);

    /// <summary>The numbers of the rarer prints of a card; the plain one takes the tier's colour.</summary>
    public static BaseMapping<int, BaseMapping<CardTier, SKColor>?> ParallelsIndexToColourMapping { get; } = new(0, null,
        [.. Enumerable.Range(1, UnderRules.Length - 1).Select(static print => new BaseIdDataPair<int, BaseMapping<CardTier, SKColor>?>(
            print, ByStock(UnderRules[print].Color, UnderRules[print].Color, UnderRulesAtNight[print].Color, UnderRulesAtNight[print].Color)))]);

    public static BaseMapping<CardWave, CardStyle> CardWaveToStyleMapping { get; } = new(CardWave.Invalid, new CardStyle(),
        // The cards of the first lessons are green.
        new(CardWave.FTUE, new CardStyle
        {
            OverrideActive = true,
            AbilityTextMaterial = Palette.GoLip,
            CardNumberColor = Palette.GoLip,
        }),
        new(CardWave.T15, new CardStyle
        {
            OverrideActive = true,
            Paper = WaveInks.Lantern.Paper,
            FirstNameMaterial = WaveInks.Lantern.Text.At(CardLayout.FirstNameOpacity),
            LastNameMaterial = WaveInks.Lantern.Letters,
            AbilityTextColor = WaveInks.Lantern.Text,
            AbilityTextMaterial = WaveInks.Lantern.Letters,
            CardNumberColor = WaveInks.Lantern.Text.At(0.6f),
            StatsIcons = new(WaveInks.Lantern.Letters, WaveInks.Lantern.Letters, WaveInks.Lantern.Letters, IsOutlined: true),
            SkillFrame = SkillFrame.Lozenge,
            PositionTextColor = WaveInks.Lantern.Text,
        }));

    public static WaveInks? InksOf(CardWave wave) => wave == CardWave.T15 ? WaveInks.Lantern : null;

    static MaterialParallelsVariant[] AtNight(Foil material) =>
    [
        new(material, Palette.Chalk), new(Foil.Sea, Palette.Chalk), new(Foil.Ember, Palette.Chalk), new(Foil.Gold, Palette.Chalk),
        new(Foil.Mint, Palette.Chalk),
    ];

    static BaseMapping<CardTier, T> ByStock<T>(T paper, T silver, T night, T feast) => new(CardTier.Invalid, paper,
        new(CardTier.Tier5, silver), new(CardTier.Tier6, silver), new(CardTier.Tier7, silver), new(CardTier.Tier8, silver),
        new(CardTier.Tier9, night),
        new(CardTier.Collector, feast), new(CardTier.FieldmarkPerformers, feast), new(CardTier.Exclusive, feast));
}
