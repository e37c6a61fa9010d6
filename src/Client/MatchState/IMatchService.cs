using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Session;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;

namespace Fieldmark.Client.MatchState;

/// <summary>
/// The match that is being played. Actions belong to an input request; what they change arrives as a state. When one fails, its
/// callback runs and the request is still open. Once a match can't go on, the service reports why and leaves for the frontend.
/// </summary>
public interface IMatchService : IDisposable
{
    /// <summary>What a match is joined with; null when there is none to come back to.</summary>
    IObservable<MatchStartOptions?> MatchStartOptions { get; }

    IObservable<MatchTrackData> MatchTrackData { get; }

    /// <summary>The states of the match in order, on the thread that received them. They wait for the first observer.</summary>
    IObservable<GameState> GameState { get; }

    /// <summary>Whether the player waits for the server; published on any thread.</summary>
    IObservable<bool> IsConnecting { get; }

    /// <summary>Milliseconds to the server and back; -1 when it did not answer.</summary>
    IObservable<long> ConnectionPing { get; }

    /// <summary>The last state that the player has seen.</summary>
    IObservable<int> LatestGameDeltaIndex { get; }

    /// <summary>
    /// When the player acted, in seconds since the start of the game; 0 again with everything that the server says, and when the action has
    /// failed.
    /// </summary>
    IObservable<float> LastActionTimestamp { get; }

    /// <summary>The error code of every action that the server refuses, on any thread, after the action's callback.</summary>
    IObservable<string> RefusedActions { get; }

    /// <summary>
    /// The match hasn't begun: the player is there, but not yet his opponent. While the line is down nobody knows that.
    /// </summary>
    bool AwaitsOpponent { get; }

    /// <summary>Ends the connection; the match itself goes on.</summary>
    void Disconnect();

    /// <summary>False when the match can't be joined. The player has been told why, unless he stopped it himself.</summary>
    Task<bool> JoinMatch(MatchStartOptions options);

    /// <summary>Takes a batch of changes into the state of the present match. A negative version is the next one.</summary>
    void ApplyDelta(int version, IEnumerable<Delta> deltas);

    /// <summary>Lets a match that was found too late never have been, so that the opponent doesn't wait for the player.</summary>
    void Decline(FindMatchResponse.Types.MatchFound match);

    /// <summary>The player has seen the end and leaves.</summary>
    void MatchCompleted();

    void SetLatestGameDeltaIndex(int index);

    /// <summary>Gives the match up, over a connection of its own: it also arrives when the line is down at first.</summary>
    void ConcedeGame(Action? errorCallback);

    void DiscardCard(string id, int cardIndex, Action? errorCallback);

    void ActionActivateAbility(string id, int cardIndex, string abilityId, Action? errorCallback);

    void ActionMoveCard(string id, int cardIndex, Position position, Action? errorCallback);

    void ActionPassBall(string id, int targetCardIndex, Action? errorCallback);

    void ActionPlaceCard(string id, int cardIndex, Position position, Action? errorCallback);

    void ActionPlaceGoalkeeper(string id, int cardIndex, Action? errorCallback);

    void ActionSkillBoost(string id, int targetCardIndex, int duplicateCardIndex, Action? errorCallback);

    void ActionYield(string id, Action? errorCallback);

    void PickActiveCards(string id, IReadOnlyCollection<CardReference> cards, Action? errorCallback);

    void PickSelectionCards(string id, IReadOnlyCollection<CardReference> cards, Action? errorCallback);

    void TickLastActionTimestamp();

    void ResetLastActionTimestamp();

    void AddNetworkReconnectScreenCount();

    void AddNetworkErrorCount();

    void AddOtherErrorCount();

    void SetGoalNumber(bool isPlayer, int goalNumber);

    void SetYellowCardNumber(bool isPlayer, int yellowCardNumber);
}
