using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Rewards.Screen;

/// <summary>The screen on which packs are opened.</summary>
static class GachaRewardsScene
{
    public const string Name = "GachaRewards", Route = "/frontend/rewards";

    public static SceneObject Build()
    {
        var view = new GachaRewardScreenViewModel();
        var loader = new GachaRewardsLocationLoader { ViewModel = view, ChangeModelType = ChangeModelType.Transition };
        return new SceneObject(Name, view).And(loader);
    }

    [TestScene("rewards-pack")]
    static SceneObject Pack() =>
        new SceneObject("Scene", new GachaRewardScreenViewModel().Out(out var view)).And(new Opener(view));

    [TestScene("rewards-summary")]
    static SceneObject Summary() => new("Scene", new GachaRewardScreenViewModel
    {
        Model = Example(
        [
            new SingleRewardData("GOLD", AssetType.CurrencyLarge, RewardType.Currency, 1000),
            new SingleRewardData("back-05", AssetType.CardBack, RewardType.Cosmetic, 1),
            new SingleRewardData("pass-1", AssetType.PassLarge, RewardType.Pass, 1),
            .. Cards(CardTier.Base, CardTier.Tier9, CardTier.FieldmarkPerformers),
        ]),
    });

    static List<SingleRewardData> Cards(params CardTier[] tiers) =>
        [.. tiers.Select(tier => new SingleRewardData(CardData.GetExampleWithTier(tier), (int)tier * 5))];

    static GachaRewardScreenModel Example(List<BundleRewardData> rewards) =>
        new(rewards, CardBackId: null) { StartingCollectionValue = 1240, ShowCollectionScore = true };

    /// <summary>Does what the loader would, once the scene is live.</summary>
    sealed class Opener(GachaRewardScreenViewModel view) : Component
    {
        protected override void Start() => _ = view.TransitionToModel(Example(
            [new PackRewardData(Cards(CardTier.Base, CardTier.Tier3, CardTier.Tier5, CardTier.Tier9, CardTier.Collector), "PACK_SEASON")]));
    }
}
