using Fieldmark.Art;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;
using SkillType = Fieldmark.Client.MatchState.Document.SkillType;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Colours of a number on a card: as it is printed, made better, made worse.</summary>
public sealed record BoostTextColourSet(SKColor Normal, SKColor Boosted, SKColor Nerfed);

/// <summary>Colours of the icons above the numbers.</summary>
public sealed record StatsIconsSet(SKColor Attack, SKColor Defence, SKColor Skill);

/// <summary>How the live parts of a card look on its stock: paper, silver from the fifth tier on, night, and the feast cards.</summary>
public static class CardStyle
{
    /// <summary>On bright foil, and on the cost's disc.</summary>
    public static readonly BoostTextColourSet OnBright = new(Palette.Ink, Palette.BoostedOnChalk, Palette.WeakenedOnChalk);

    static readonly BoostTextColourSet OnDark = new(Palette.Chalk, Palette.BoostedOnDark, Palette.WeakenedOnDark);

    static readonly StatsIconsSet Coloured = new(new(0xffff8a6b), new(0xff7fd0ff), Palette.Lamp);

    static readonly StatsIconsSet Printed = new(Palette.Ink, Palette.Ink, Palette.Ink);

    /// <summary>The foil of the stub, behind numbers and skills. It shines on every card of the tier.</summary>
    public static BaseMapping<CardTier, Foil?> CardTierToSpriteMapping { get; } =
        ByStock<Foil?>(paper: null, silver: Foil.Silver, night: Foil.Prism, feast: Foil.Gold);

    /// <summary>The foil in which the surname is printed.</summary>
    public static BaseMapping<CardTier, Foil?> CardTierToMaterialMapping { get; } =
        ByStock<Foil?>(paper: null, silver: null, night: Foil.Prism, feast: Foil.Gold);

    /// <summary>Names, texts and the card's number.</summary>
    public static BaseMapping<CardTier, SKColor> CardTierToColourMapping { get; } =
        ByStock(paper: Palette.Ink, silver: Palette.Ink, night: Palette.Chalk, feast: Palette.Chalk);

    /// <summary>The names of abilities.</summary>
    public static BaseMapping<CardTier, SKColor> CardTierToAccentColourMapping { get; } =
        ByStock(paper: Palette.FlareLip, silver: Palette.FlareLip, night: Palette.Lamp, feast: Palette.Lamp);

    public static BaseMapping<CardTier, BoostTextColourSet> CardTierToStatsBoostTextColourSetMapping { get; } =
        ByStock(paper: OnDark, silver: OnBright, night: OnBright, feast: OnBright);

    public static BaseMapping<CardTier, StatsIconsSet> CardTierToStatsIconsSetMapping { get; } =
        ByStock(paper: Coloured, silver: Printed, night: Printed, feast: Printed);

    /// <summary>The skills of tiers that have their own; the others take the plain ones.</summary>
    public static BaseMapping<CardTier, BaseMapping<SkillType, SkillLook>?> CardTierToSkillTypeSpriteMapping { get; } =
        ByStock<BaseMapping<SkillType, SkillLook>?>(paper: null, silver: null, night: SkillLook.AtNight, feast: SkillLook.AtNight);

    /// <summary>Accents of the rarer prints of a card, on paper and at night.</summary>
    public static BaseMapping<int, (SKColor OnPaper, SKColor AtNight)?> ParallelsIndexToColourMapping { get; } = new(0, null,
        new(1, (Palette.SkyDark, new(0xff94d8fb))),
        new(2, (new(0xffc7283b), new(0xffff9d7c))),
        new(3, (new(0xff9a6a00), Palette.Lamp)));

    /// <summary>Accents of waves that have one: the cards of the first lessons are green.</summary>
    public static BaseMapping<CardWave, SKColor?> CardWaveToStyleMapping { get; } = new(CardWave.Invalid, null,
        new BaseIdDataPair<CardWave, SKColor?>(CardWave.FTUE, Palette.GoLip));

    static BaseMapping<CardTier, T> ByStock<T>(T paper, T silver, T night, T feast) => new(CardTier.Invalid, paper,
        new(CardTier.Tier5, silver), new(CardTier.Tier6, silver), new(CardTier.Tier7, silver), new(CardTier.Tier8, silver),
        new(CardTier.Tier9, night),
        new(CardTier.Collector, feast), new(CardTier.FieldmarkPerformers, feast), new(CardTier.Exclusive, feast));
}
