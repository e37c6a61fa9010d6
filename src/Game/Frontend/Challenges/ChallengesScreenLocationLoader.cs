/*
 * Feeds the challenges screen from three live sources: the pass, the player's challenges and the
 * id of the one being replaced. Whenever one of them changes, ModelOf builds a whole new model,
 * whose callback leads back to the challenge service.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Challenges;
using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Game.Frontend.Challenges;

/// <summary>Shows the challenges for as long as there is a pass that they fill.</summary>
public sealed class ChallengesScreenLocationLoader : BaseScreenLocationLoader<ChallengesScreenViewModel, ChallengesScreenModel>
{
    IChallengeEventService _challengeEvents = null!;
    IChallengeService _challenges = null!;
    INetworkTimeService _networkTime = null!;
    IFtueAnalyticsDataService _ftueAnalytics = null!;

    void Initialise(
        IChallengeEventService challengeEvents, IChallengeService challenges, INetworkTimeService networkTime,
        IFtueAnalyticsDataService ftueAnalytics) =>
        (_challengeEvents, _challenges, _networkTime, _ftueAnalytics) = (challengeEvents, challenges, networkTime, ftueAnalytics);

    /// <summary>
    /// CombineLatest yields nothing until each source has given a value, even if that value is
    /// null.
    /// </summary>
    protected override Task<IObservable<ChallengesScreenModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_challengeEvents.OnChallengeEventDataChanged.CombineLatest(_challenges.Challenges, _challenges.Replacing, ModelOf));

    public override void OnFocusGained() => _ftueAnalytics.ViewedChallenges = true;

    /// <summary>
    /// Challenges may be null, the pass may not: a missing or inactive one throws, which ends the
    /// stream with an error. The pass is checked against network time only when a source changes,
    /// not as time runs out.
    /// </summary>
    ChallengesScreenModel ModelOf(ChallengeEventData? pass, ChallengeData? challenges, string? replacing) =>
        pass?.IsActive(_networkTime.Date) == true
            ? new(pass, challenges, replacing, _challenges.ReplaceChallenge)
            : throw new ExpiredDataException("eventData");
}
