using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Game.Rewards.Card;
using Fieldmark.Game.Rewards.Screen;
using Fieldmark.Game.Rewards.Summary;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using SkiaSharp;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Tests.Rewards;

/// <summary>Rewards to order, and what a player does on their screen.</summary>
static class Opening
{
    public static readonly SKPoint Middle = new(540, 900);

    /// <summary>A pack with a different card of the running game for each of the tiers, all of them new.</summary>
    public static PackRewards Pack(this TestGame game, params int[] tiers)
    {
        var all = game.First(game.Get<ICardDataService>().OnCardDataUpdated).Values.OrderBy(card => card.Id).ToList();
        var contents = new BundleRewards();
        foreach (var (index, tier) in tiers.Index())
        {
            var card = all.Skip(7 * index).First(card => card.Tier == (CardTier)tier && !contents.Cards.ContainsKey(card.Id));
            contents.Cards[card.Id] = 1;
            contents.CollectionValueDeltas[card.Id] = new() { PointsDelta = 5 * tier };
        }

        return new PackRewards { PackId = "PACK_SEASON", Rewards = contents };
    }

    /// <summary>Opens the screen for rewards that the backend knows nothing of.</summary>
    public static void Award(this TestGame game, BundleRewards rewards, string? returnUrl = null)
    {
        game.Inside(() => game.Get<IGachaRewardsService>().ShowRewardSequence("", rewards, returnUrl));
        game.See<GachaRewardScreenViewModel>();
    }

    /// <summary>Waits until the cards could be turned over at once: game time runs faster than downloads here.</summary>
    public static void WaitForFaces(this TestGame game, int count) => game.StepUntil(
        () => game.Runtime.Scenes.FindAll<GachaCardViewModel>().Count(card => card.HasPicture) >= count, "The cards' pictures");

    /// <summary>The cards on the stage whose faces can be seen.</summary>
    public static IEnumerable<GachaCardViewModel> FaceUp(this TestGame game) =>
        game.Seen<GachaCardViewModel>().Where(card => card.Turn > 0.5f);

    /// <summary>Skips to the summary and leaves it. Answers what it showed.</summary>
    public static List<SingleRewardData> TakeRewards(this TestGame game)
    {
        game.See<GachaRewardScreenViewModel>();
        game.StepUntil(
            () =>
            {
                // A single thing has nothing to skip.
                if (!game.Shows("Continue") && !game.TryTap("Open all"))
                    game.Tap(Middle);
                return game.Shows("Continue");
            },
            "The summary");
        var rewards = game.Summary();
        game.Tap("Continue");
        game.StepUntil(() => !game.Runtime.Scenes.FindAll<GachaRewardScreenViewModel>().Any(), "The end of the opening");
        return rewards;
    }

    public static List<SingleRewardData> Summary(this TestGame game) =>
        [.. game.See<RewardSummaryGachaCardContainerViewModel>().Model!.Models!.Select(item => item.GachaCardModel.Data)];
}
