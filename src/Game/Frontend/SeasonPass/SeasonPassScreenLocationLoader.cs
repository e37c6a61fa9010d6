/*
 * Combines the pass, the store's offer, the claim in progress and the experience under way into
 * one stream of screen models. CreateModel sets up the stream, and ModelOf turns each combination
 * into a banner and a list of levels. The scroll position goes its own way: OnFocusLost writes it
 * to a box kept with the parameters, and AfterLoad reads it back. Initialise fills the services
 * and has to run before any of this.
 */
using System.Reactive.Linq;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Challenges;
using Fieldmark.Game.Frontend.Challenges;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>Shows the pass for as long as it runs. Rewards come up over it, and the player returns to where he was.</summary>
public sealed class SeasonPassScreenLocationLoader : BaseScreenLocationLoader<SeasonPassScreenViewModel, SeasonPassScreenModel>
{
    const string BattlePassPlacement = "store.pass";

    IChallengeEventService _challengeEvents = null!;
    IFrontendService _frontendService = null!;
    IUiCommandService _uiCommandService = null!;
    IBasicRewardController _basicRewards = null!;
    INetworkTimeService _networkTime = null!;
    /// <summary>
    /// A box rather than a bare number, so that what OnFocusLost writes lands in the very object
    /// that was kept. Null inside means that no position has been stored yet.
    /// </summary>
    StrongBox<double?> _offset = new();
    bool _isFirstModel = true;

    void Initialise(
        IChallengeEventService challengeEvents, IFrontendService frontendService, IUiCommandService uiCommandService,
        IBasicRewardController basicRewards, INetworkTimeService networkTime) =>
        (_challengeEvents, _frontendService, _uiCommandService, _basicRewards, _networkTime) =
            (challengeEvents, frontendService, uiCommandService, basicRewards, networkTime);

    /// <summary>What was left in the last round can be taken before its level is reached in this one.</summary>
    /// <param name="repeating">The level comes in a later round.</param>
    public static SeasonPassRewardState CalculateFreeRewardState(int currentXp, int thresholdXp, bool claimed, bool repeating) =>
        currentXp < thresholdXp && (claimed || !repeating) ? SeasonPassRewardState.Locked
        : claimed ? SeasonPassRewardState.Claimed
        : SeasonPassRewardState.Claimable;

    /// <summary>
    /// Ownership matters only for what could otherwise be claimed. With 500 experience, an
    /// unclaimed level at 400 is Claimable by the free rule and becomes ClaimableWithPass without
    /// the pass; Locked and Claimed come through unchanged.
    /// </summary>
    public static SeasonPassRewardState CalculatePremiumRewardState(
        int currentXp, int thresholdXp, bool claimed, bool premiumTrackAccessible, bool repeating)
    {
        var state = CalculateFreeRewardState(currentXp, thresholdXp, claimed, repeating);
        return state == SeasonPassRewardState.Claimable && !premiumTrackAccessible ? SeasonPassRewardState.ClaimableWithPass : state;
    }

    protected override Task<IObservable<SeasonPassScreenModel>?> CreateModel(Parameters? parameters)
    {
        // Every dialog takes the place of this one, so the position is kept with the entry in the history.
        _offset = parameters?.Keep("Offset", _offset) ?? _offset;
        // A null list counts as not on sale. Store updates that leave the answer as it was are
        // dropped, so they build no new model.
        var isOnSale = _frontendService.OnStoreItemsChanged
            .Select(items => items?.Any(item => item.PlacementId.StartsWith(BattlePassPlacement, StringComparison.Ordinal)) == true)
            .DistinctUntilChanged();
        // Nothing comes out until all four sources have given a value; after that, a change in any
        // one of them calls ModelOf again.
        return AtOnce(_challengeEvents.OnChallengeEventDataChanged
            .CombineLatest(isOnSale, _challengeEvents.Claiming, _basicRewards.ExperienceUnderWay, ModelOf));
    }

    protected override Task AfterLoad(Parameters? parameters)
    {
        if (_offset.Value is { } offset)
            ViewModel.Offset = offset;
        return Task.CompletedTask;
    }

    public override void OnFocusGained() =>
        _uiCommandService.AllowUICommandsProcess(IUiCommandService.ProcessReason.SeasonPassScreen, true);

    public override void OnFocusLost()
    {
        _offset.Value = ViewModel.Offset;
        _uiCommandService.AllowUICommandsProcess(IUiCommandService.ProcessReason.SeasonPassScreen, false);
    }

    SeasonPassScreenModel ModelOf(ChallengeEventData? pass, bool isOnSale, string? claiming, int underWay)
    {
        // A null pass fails this test just as one that isn't active does, and the exception ends
        // the stream with an error.
        if (pass?.IsActive(_networkTime.Date) != true)
            throw new ExpiredDataException("passData");
        var levels =
            new SeasonPassLevelContainerModel(pass, claiming, (track, reward) => _challengeEvents.ClaimReward(pass.EventId, track, reward));
        // Only the first model chooses a starting row. Later ones arrive while the player may be
        // scrolling, and shouldn't ask for another place.
        if (_isFirstModel)
            levels.StartingModelIndex = levels.HighestReached;
        _isFirstModel = false;
        // The banner leaves out the experience still under way, while the levels above are built
        // from the full pass.
        var banner = new SeasonPassInfoModel(pass.Without(underWay))
        {
            ShowButton = isOnSale && !pass.PremiumTrackAccessible, OnButtonPressed = GoToStore,
        };
        return new(banner, levels, () => OpenDialog(ChallengesScene.Route));
    }

    void GoToStore()
    {
        if (!IsInFront)
            return;
        _challengeEvents.BuyPass();
        NavigationService.GoToOffers();
    }
}
