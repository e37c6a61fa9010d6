using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Client.PlayerState.Challenges;

/// <summary>Follows the player's challenges, and notices when the last one is done.</summary>
public sealed class ChallengeService : IChallengeService, IDisposable
{
    readonly BehaviorSubject<ChallengeData?> _challenges = new(null);
    readonly SingleCall _replacement = new();
    readonly CompositeDisposable _disposables = [];

    /// <summary>Finished challenges that the player has heard of, in this run or before it.</summary>
    readonly HashSet<string> _told = [];
    IChallengeApi _challengeApi = null!;
    IErrorService _errorService = null!;

    /// <summary>There has been something to do since the board was last cleared.</summary>
    bool _hasUnclaimedChallenges;

    bool _hasClaimed;

    void Initialise(
        IFrontendService frontendService, IChallengeApi challengeApi, IErrorService errorService, IUiCommandService uiCommandService,
        IReviewService reviewService, IValueTrackerService valueTrackers)
    {
        (_challengeApi, _errorService) = (challengeApi, errorService);
        _disposables.Add(_replacement);
        _disposables.Add(frontendService.OnChallengesChanged.OfType<ChallengeData>().Subscribe(challenges =>
        {
            if (IsFirstOfPlayer(challenges))
                _told.UnionWith(challenges.ChallengeInstances.Where(Rests).Select(challenge => challenge.Id));
            _challenges.OnNext(challenges);
            _hasUnclaimedChallenges |= !AllRest;
            NoticeClearedBoard();
        }));
        _disposables.Add(uiCommandService.OnCurrentCommandChanged.Where(command => command?.ChallengeClaimed != null).Subscribe(_ =>
        {
            _hasClaimed = true;
            // From then on the coach can explain challenges.
            valueTrackers.ChangeValue("challengesComplete", 1);
            NoticeClearedBoard();
        }));

        // The command and the new board come on two streams, in either order.
        void NoticeClearedBoard()
        {
            if (!_hasClaimed || !_hasUnclaimedChallenges || !AllRest)
                return;
            _hasClaimed = _hasUnclaimedChallenges = false;
            reviewService.CheckDisplayReview(ReviewTrigger.ChallengesCleared);
        }
    }

    public IObservable<ChallengeData?> Challenges => _challenges;

    public IObservable<string?> Replacing => _replacement.Subject;

    bool AllRest => _challenges.Value!.ChallengeInstances.All(Rests);

    public ChallengeInstance? TakeFinished(int xp)
    {
        foreach (var challenge in _challenges.Value?.ChallengeInstances ?? [])
            if (Rests(challenge) && challenge.RewardXp == xp && _told.Add(challenge.Id))
                return challenge;
        return null;
    }

    public void ReplaceChallenge(string challengeId)
    {
        var replaced = _challenges.Where(board => board?.ChallengeInstances.Any(challenge => challenge.Id == challengeId) == false);
        _replacement.Start(challengeId, () => _challengeApi.ReplaceChallenge(challengeId), replaced, _errorService);
    }

    public void Dispose() => _disposables.Dispose();

    static bool Rests(ChallengeInstance challenge) => challenge.State == ChallengeState.Cooldown;

    /// <summary>Challenges go one by one, so a board without any of the last one's is another player's.</summary>
    bool IsFirstOfPlayer(ChallengeData board) =>
        _challenges.Value?.ChallengeInstances.Any(known => board.ChallengeInstances.Any(challenge => challenge.Id == known.Id)) != true;
}
