using Fieldmark.Art;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Colours of a number on a card: as it is printed, made better, made worse.</summary>
public sealed record BoostTextColourSet(SKColor Normal, SKColor Boosted, SKColor Nerfed);

/// <summary>Colours of the icons above the numbers.</summary>
public sealed record StatsIconsSet(SKColor Attack, SKColor Defence, SKColor Skill);

/// <summary>How the live parts of a card look on what it is printed on.</summary>
public sealed record CardStyle
{
    static readonly BoostTextColourSet OnDark = new(Palette.Chalk, Palette.BoostedOnDark, Palette.WeakenedOnDark);

    static readonly StatsIconsSet Printed = new(Palette.Ink, Palette.Ink, Palette.Ink);

    /// <summary>On bright foil, and on the cost's disc.</summary>
    public static readonly BoostTextColourSet OnBright = new(Palette.Ink, Palette.BoostedOnChalk, Palette.WeakenedOnChalk);

    static readonly CardStyle Paper = new() { Stats = OnDark, StatsIcons = new(new(0xffff8a6b), new(0xff7fd0ff), Palette.Lamp) };

    static readonly CardStyle Silver = new() { Material = Foil.Silver, Stats = OnBright, StatsIcons = Printed };

    static readonly CardStyle Night = new()
    {
        Material = Foil.Prism, Stats = OnBright, StatsIcons = Printed, Name = Palette.Chalk, NameFoil = Foil.Prism, Accent = Palette.Lamp,
        HasDarkSkills = true,
    };

    static readonly CardStyle Feast = Night with { Material = Foil.Gold, NameFoil = Foil.Gold };

    /// <summary>What shines on every card of this tier.</summary>
    public Foil? Material { get; init; }

    /// <summary>Names, texts and the card's number.</summary>
    public SKColor Name { get; init; } = Palette.Ink;

    /// <summary>The surname is printed in foil.</summary>
    public Foil? NameFoil { get; init; }

    /// <summary>The names of abilities.</summary>
    public SKColor Accent { get; init; } = Palette.FlareLip;

    public required BoostTextColourSet Stats { get; init; }

    public required StatsIconsSet StatsIcons { get; init; }

    /// <summary>Skills are bright icons on dark discs instead of dark ones on bright discs.</summary>
    public bool HasDarkSkills { get; init; }

    public static BaseMapping<CardTier, CardStyle> CardTierToStyleMapping { get; } = new(CardTier.Invalid, Paper,
        new(CardTier.Tier5, Silver), new(CardTier.Tier6, Silver), new(CardTier.Tier7, Silver), new(CardTier.Tier8, Silver),
        new(CardTier.Tier9, Night),
        new(CardTier.Collector, Feast), new(CardTier.FieldmarkPerformers, Feast), new(CardTier.Exclusive, Feast));

    /// <summary>Accents of the rarer prints of a card, on paper and at night.</summary>
    public static BaseMapping<int, (SKColor OnPaper, SKColor AtNight)?> ParallelsIndexToColourMapping { get; } = new(0, null,
        new(1, (Palette.SkyDark, new(0xff94d8fb))),
        new(2, (new(0xffc7283b), new(0xffff9d7c))),
        new(3, (new(0xff9a6a00), Palette.Lamp)));

    /// <summary>Accents of waves that have one: the cards of the first lessons are green.</summary>
    public static BaseMapping<CardWave, SKColor?> CardWaveToStyleMapping { get; } = new(CardWave.Invalid, null,
        new BaseIdDataPair<CardWave, SKColor?>(CardWave.FTUE, Palette.GoLip));
}
