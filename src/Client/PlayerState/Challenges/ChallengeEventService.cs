/*
 * Passes the season pass on from the frontend service and derives from it whether rewards wait and
 * which home buttons are lit or off. ClaimReward sends a claim through the SingleCall, which
 * ignores a second one until the first has failed or its effect has shown in the pass stream.
 * Initialise has to run before the streams or ClaimReward are used, because they read the services
 * it stores.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.PlayerState.Challenges;

/// <summary>Claims the rewards of the season pass, and opens its buttons while it runs.</summary>
public sealed class ChallengeEventService : IChallengeEventService, IConfigProvider, IDisposable
{
    readonly SingleCall _claim = new();
    IFrontendService _frontendService = null!;
    IChallengeEventApi _challengeEventApi = null!;
    IErrorService _errorService = null!;
    INetworkTimeService _networkTime = null!;
    IGameLogger _logger = null!;

    void Initialise(
        IFrontendService frontendService, IChallengeEventApi challengeEventApi, IErrorService errorService, INetworkTimeService networkTime,
        IGameLogger logger)
    {
        (_frontendService, _challengeEventApi, _errorService) = (frontendService, challengeEventApi, errorService);
        (_networkTime, _logger) = (networkTime, logger);
    }

    public IObservable<ChallengeEventData?> OnChallengeEventDataChanged => _frontendService.OnChallengeEventChanged;

    public IObservable<bool> HasUnclaimedRewards => OnChallengeEventDataChanged.Select(pass => pass?.HasUnclaimedRewards == true);

    public IObservable<string?> Claiming => _claim.Subject;

    public int ConfigurationWeight => 1;

    /// <summary>
    /// The clock is read only when a pass comes in, so the buttons follow a start or an end only if
    /// the pass is emitted again at that moment. No pass counts as over: null gives IsOver true and
    /// Waits false.
    /// </summary>
    public IObservable<JToken?> Configuration => OnChallengeEventDataChanged
        .Select(pass => (IsOver: pass?.IsActive(_networkTime.Date) != true, Waits: pass?.HasUnclaimedRewards == true))
        .DistinctUntilChanged()
        .Select(pass => ButtonLayer.Of(("home-challenges", false, pass.IsOver), ("home-pass", pass.Waits, pass.IsOver)));

    public void ClaimReward(string eventId, string rewardTrackId, string rewardId)
    {
        _logger.Info($"Challenge Event - ClaimReward: {eventId} - {rewardTrackId} - {rewardId}");
        // Skip(1) drops the pass that the stream replays on subscribing, which is the state before
        // the claim. After that, another event, no pass, or a pass in which this reward is no
        // longer open counts as done. For a repeating level the very next pass is enough.
        var claimed = OnChallengeEventDataChanged.Skip(1).Where(pass => pass?.EventId != eventId || !pass.Levels.Any(level =>
            // One that repeats may be open again at once.
            !pass.Repeats(level) && (IsStillOpen(level.FreeReward) || IsStillOpen(level.PremiumReward))));
        _claim.Start(rewardId, () => _challengeEventApi.ClaimReward(eventId, rewardTrackId, rewardId), claimed, _errorService);

        bool IsStillOpen(ChallengeEventRewardData reward) => reward.Id == rewardId && reward.IsOpen;
    }

    public void BuyPass() => _logger.Info("User bought season pass");

    public void Dispose() => _claim.Dispose();
}
