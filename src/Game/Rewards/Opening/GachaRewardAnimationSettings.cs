using Fieldmark.Art;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState.Rewards;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>How a reward is revealed.</summary>
/// <param name="Colours">Of the rings, from the outside in; none takes those of the card's club.</param>
/// <param name="MinDuration">Seconds before the player can hurry it.</param>
public sealed record GachaRewardAnimationSettings(IReadOnlyList<SKColor>? Colours, float MinDuration)
{
    static readonly SKColor[] Prism =
    [
        new(0xff2a1250), new(0xff3c1a78), new(0xff57249c), new(0xff7c31b8), new(0xffa843c4),
        new(0xffd65bbf), new(0xffff7fae), new(0xffffae84), new(0xffffdc82),
    ];

    static readonly GachaRewardAnimationSettings Plain = new(null, 0.1f);

    static readonly GachaRewardAnimationSettings Silver = new(Inks.Steps(new(0xff12233f), new(0xffdfe9ff), RevealRings.Count), 0.2f)
    {
        Rays = 0.6f,
    };

    static readonly GachaRewardAnimationSettings Best = new(Prism, 0.3f) { Rays = 1, Flare = 1, HasPaperStrips = true };

    static readonly GachaRewardAnimationSettings Special = Best with { Colours = ColourRun.Dusk };

    /// <summary>How bright the rays behind the card are, from 0 to 1.</summary>
    public float Rays { get; init; }

    /// <summary>How bright the flash on it is, from 0 to 1.</summary>
    public float Flare { get; init; }

    public bool HasPaperStrips { get; init; }

    public static BaseMapping<CardTier, GachaRewardAnimationSettings> CardTierToGachaAnimationSettings { get; } = new(
        CardTier.Base, Plain,
        new(CardTier.Tier5, Silver),
        new(CardTier.Tier6, Silver),
        new(CardTier.Tier7, Silver with { Rays = 1, Flare = 0.6f }),
        new(CardTier.Tier8, Silver with { Rays = 1, Flare = 0.8f }),
        new(CardTier.Tier9, Best),
        new(CardTier.Collector, Special),
        new(CardTier.FieldmarkPerformers, Special),
        new(CardTier.Exclusive, Special));

    public static BaseMapping<RewardType, GachaRewardAnimationSettings> RewardTypeToGachaAnimationSettings { get; } = new(
        RewardType.Currency, Plain with { Colours = ColourRun.Straw },
        new(RewardType.Cosmetic, Plain with { Colours = ColourRun.Friendly, Rays = 0.6f }),
        new(RewardType.Pass, Special with { Colours = ColourRun.Rose }));

    public static GachaRewardAnimationSettings Of(SingleRewardData reward) => reward.RewardType == RewardType.Card
        ? CardTierToGachaAnimationSettings.GetDataForId(reward.Tier)
        : RewardTypeToGachaAnimationSettings.GetDataForId(reward.RewardType);
}
