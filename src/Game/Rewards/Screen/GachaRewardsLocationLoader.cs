/*
 * Turns navigation parameters into one model for the screen, and tells the rewards service how the
 * command ended. CreateModel fetches the pictures and gives the model a callback to Continue,
 * which reports the command as finished, sends the tutorial's telemetry and navigates on.
 * _commandId links these steps: Continue clears it, so ReleaseCommand, which runs before another
 * model is made and on destruction, reports an interruption for a command that is still open.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Newtonsoft.Json.Linq;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Rewards.Screen;

/// <summary>Hands the rewards to the screen, and acknowledges them when the player goes on. There is no other way out.</summary>
public sealed class GachaRewardsLocationLoader : BaseScreenLocationLoader<GachaRewardScreenViewModel, GachaRewardScreenModel?>
{
    static readonly TimeSpan LongestWaitForPictures = TimeSpan.FromSeconds(0.5);

    /// <summary>
    /// Keeps the picture requests connected until the loader is destroyed, beyond the short wait
    /// for them.
    /// </summary>
    readonly CompositeDisposable _pictures = [];
    IGachaRewardsService _rewards = null!;
    ICosmeticsService _cosmetics = null!;
    IBaseAssetLoaderService<AssetType> _assets = null!;
    IReviewService _review = null!;
    IFtueAnalyticsDataService _ftueData = null!;
    IAnalyticsService _analytics = null!;
    ISceneNavigator _navigator = null!;

    /// <summary>The command whose rewards the player has not seen to the end.</summary>
    string? _commandId;

    /// <summary>
    /// Has to run before CreateModel, as the services are null until then.
    /// </summary>
    void Initialise(
        IGachaRewardsService rewards, ICosmeticsService cosmetics, IBaseAssetLoaderService<AssetType> assets, IReviewService review,
        IFtueAnalyticsDataService ftueData, IAnalyticsService analytics, ISceneNavigator navigator)
    {
        (_rewards, _cosmetics, _assets, _review) = (rewards, cosmetics, assets, review);
        (_ftueData, _analytics, _navigator) = (ftueData, analytics, navigator);
    }

    protected override async Task<IObservable<GachaRewardScreenModel?>?> CreateModel(Parameters? parameters)
    {
        // Comes before the new id is stored, or a command still open would be overwritten without
        // being reported.
        ReleaseCommand();
        _commandId = parameters?.GetParam<string>("UICommandId");
        // Without parameters or rewards the load fails here, which is why the lines below can use
        // the parameters unchecked.
        var rewards = parameters?.GetParam<IReadOnlyList<BundleRewardData>>("BundleRewards") ?? throw new InvalidIdClientException(this);
        var packs = rewards.OfType<PackRewardData>().ToList();
        var cardBackId = await _cosmetics.SelectedCardBackId.FirstAsync();
        var wrappers = packs.Select(pack => pack.PackId).Distinct().Select(id => Preload(id, AssetType.Pack));
        // The requests run side by side, so the wait is about half a second in all, not for each
        // picture. Packs with ids A, A and B ask for two wrappers.
        await Task.WhenAll([.. wrappers, Preload(cardBackId, AssetType.CardBack)]);
        // Both ends of the range count, and three such packs make three checks.
        foreach (var _ in packs.Where(pack => pack.Tier is >= CardTier.Tier7 and <= CardTier.Tier9))
            _review.CheckDisplayReview(ReviewTrigger.TierSevenCardAwarded);

        return Observable.Return(new GachaRewardScreenModel(rewards, cardBackId)
        {
            StartingCollectionValue = parameters.GetParam<int>("startingCollectionValue"),
            ShowCollectionScore = parameters.GetParam<bool>("showCollectionValue"),
            OnContinuePressed = () => Continue(packs, parameters.GetParam<string>("ReturnURL")),
        });
    }

    protected override void OnEnable() => _navigator.DisableBackButton(BackButtonDisableReason.GachaScreen, true);

    protected override void OnDestroy()
    {
        _navigator.DisableBackButton(BackButtonDisableReason.GachaScreen, false);
        _pictures.Dispose();
        ReleaseCommand();
        base.OnDestroy();
    }

    /// <summary>A picture that is late or fails is done without.</summary>
    async Task Preload(string? id, AssetType type)
    {
        if (string.IsNullOrEmpty(id))
            return;

        // An error is turned into a plain value, so it ends the wait instead of failing the load.
        // Connecting separately lets the request go on after the wait has given up.
        var picture = _assets.GetTexture(id, type).Select(_ => Unit.Default).Catch(Observable.Return(Unit.Default)).Replay(1);
        _pictures.Add(picture.Connect());
        // The timer can end the sequence before it has a value, and awaiting an empty one throws;
        // the default prevents that.
        await picture.Take(1).TakeUntil(Observable.Timer(LongestWaitForPictures, Runtime.MainThread)).DefaultIfEmpty();
    }

    void ReleaseCommand()
    {
        if (_commandId is { Length: > 0 } id)
            _rewards.RewardSequenceInterrupted(id);
    }

    void Continue(List<PackRewardData> packs, string? returnUrl)
    {
        if (_commandId is { Length: > 0 } id)
            _rewards.RewardSequenceFinished(id);
        // Forgotten once it is reported as finished, so that OnDestroy doesn't report it as
        // interrupted too.
        _commandId = null;

        // The two flags count the first two times the player goes on: the first time sets one, the
        // second time the other, and later times send nothing.
        if (!_ftueData.ViewedFirstFtueStarterPackCards)
        {
            _ftueData.ViewedFirstFtueStarterPackCards = true;
            SendCardsRewardedTelemetryEvent(packs, "starter_pack_1_rewards");
        }
        else if (!_ftueData.ViewedSecondFtueStarterPackCards)
        {
            _ftueData.ViewedSecondFtueStarterPackCards = true;
            SendCardsRewardedTelemetryEvent(packs, "starter_pack_2_rewards");
        }

        if (string.IsNullOrEmpty(returnUrl))
            Close();
        else
            NavigationService.PushState(returnUrl);
    }

    void SendCardsRewardedTelemetryEvent(List<PackRewardData> packs, string stageId)
    {
        // Rewards without a card id drop out here, and if no id is left, no event is sent.
        var cards = new JArray(packs.SelectMany(pack => pack.Contents).Select(reward => reward.CardData?.Id).OfType<string>());
        if (cards.Count > 0)
            _analytics.SendEvent("ftue_stage_complete", new JObject { ["cards_rewarded"] = cards, ["stage_id"] = stageId });
    }
}
