using Fieldmark.Art;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState.Rewards;
using static Fieldmark.Engine.Animation.EasingUtils;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>How a reward is revealed: the flight of its card, the colours of the room around it, and what happens when it is seen.</summary>
public sealed record GachaRewardAnimationSettings
{
    static readonly SKColor[] Prism =
    [
        new(0xff2a1250), new(0xff3c1a78), new(0xff57249c), new(0xff7c31b8), new(0xffa843c4),
        new(0xffd65bbf), new(0xffff7fae), new(0xffffae84), new(0xffffdc82),
    ];

    static readonly SKColor[] Floodlight =
    [
        new(0xff0a1a3f), new(0xff0f2a63), new(0xff163f8f), new(0xff2158b8), new(0xff3272d6),
        new(0xff4f8ce6), new(0xff6aa3f0), new(0xff86b6f6), new(0xffa3c8fb),
    ];

    static readonly GachaRewardAnimationSettings Silver = new()
    {
        RingColours = Floodlight,
        BackgroundColour = new(0xff1c3a6b),
        VignetteColour = new(0xff0a1428),
        VisualEffects = new(Rays: 0.6f),
        MovementCurve = Flight(0.36f),
        RotationCurve = Flight(0.42f, Curves.Type.Back),
        MinDuration = 0.2f,
    };

    static readonly GachaRewardAnimationSettings Best = new()
    {
        RingColours = Prism,
        BackgroundColour = new(0xff7c31b8),
        VignetteColour = new(0xff2a1250),
        VisualEffects = new(Rays: 1, Flare: 1, HasPaperStrips: true),
        MovementCurve = Flight(0.45f),
        RotationCurve = Flight(0.55f, Curves.Type.Back),
        ScaleCurve = Flight(0.6f, Curves.Type.Back),
        MinDuration = 0.3f,
    };

    static readonly GachaRewardAnimationSettings Special = Best with
    {
        RingColours = ColourRun.Dusk, BackgroundColour = new(0xffb3344a), VignetteColour = new(0xff3d0f35),
    };

    /// <summary>The room while nothing is revealed.</summary>
    public static GachaRewardAnimationSettings BaseSettings { get; } = new();

    public static BaseMapping<CardTier, GachaRewardAnimationSettings> CardTierToGachaAnimationSettings { get; } = new(
        CardTier.Base, BaseSettings,
        new(CardTier.Tier2, Warmer(0.15f)),
        new(CardTier.Tier3, Warmer(0.35f)),
        new(CardTier.Tier4, Warmer(0.55f)),
        new(CardTier.Tier5, Silver),
        new(CardTier.Tier6, Silver),
        new(CardTier.Tier7, Silver with { VisualEffects = new(Rays: 1, Flare: 0.6f), BackgroundColour = new(0xff2f5fa3) }),
        new(CardTier.Tier8, Silver with { VisualEffects = new(Rays: 1, Flare: 0.8f), BackgroundColour = new(0xff4a82cf) }),
        new(CardTier.Tier9, Best),
        new(CardTier.Collector, Special),
        new(CardTier.FieldmarkPerformers, Special),
        new(CardTier.Exclusive, Special));

    public static BaseMapping<RewardType, GachaRewardAnimationSettings> RewardTypeToGachaAnimationSettings { get; } = new(
        RewardType.Currency, BaseSettings with { RingColours = ColourRun.Straw },
        new(RewardType.Cosmetic, BaseSettings with { RingColours = ColourRun.Friendly, VisualEffects = new(Rays: 0.6f) }),
        new(RewardType.Pass, Special with { RingColours = ColourRun.Rose }));

    /// <summary>The way of the card to its place. The room takes its colours in the same time.</summary>
    public CurveParams MovementCurve { get; init; } = Flight(0.3f);

    public CurveParams RotationCurve { get; init; } = Flight(0.3f);

    public CurveParams ScaleCurve { get; init; } = Flight(0.3f);

    /// <summary>None for what nobody cheers at.</summary>
    public RevealEffects? VisualEffects { get; init; }

    /// <summary>Seconds before the player can hurry it.</summary>
    public float MinDuration { get; init; } = 0.1f;

    public SKColor BackgroundColour { get; init; } = Palette.Ground;

    /// <summary>Towards the edges of the room.</summary>
    public SKColor VignetteColour { get; init; } = Palette.Ink;

    /// <summary>From the outside in; none takes those of the card's club.</summary>
    public IReadOnlyList<SKColor>? RingColours { get; init; }

    public static GachaRewardAnimationSettings Of(SingleRewardData reward) => reward.RewardType == RewardType.Card
        ? CardTierToGachaAnimationSettings.GetDataForId(reward.Tier)
        : RewardTypeToGachaAnimationSettings.GetDataForId(reward.RewardType);

    static GachaRewardAnimationSettings Warmer(float part) =>
        BaseSettings with { BackgroundColour = Inks.Mix(Palette.Ground, Palette.Raised, part) };

    static CurveParams Flight(float seconds, Curves.Type curve = Curves.Type.Quadratic) => new() { Time = seconds, Curve = curve };
}

/// <summary>What happens around a card when its face is seen, each from 0, nothing, to 1.</summary>
/// <param name="Rays">Across the rings behind it.</param>
/// <param name="Flare">A flash on it.</param>
public sealed record RevealEffects(float Rays = 0, float Flare = 0, bool HasPaperStrips = false);
