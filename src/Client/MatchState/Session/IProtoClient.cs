using Fieldmark.Client.MatchState.Document;
using Games.Corvane.Stonegate.V2;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>
/// One connection to a match server. An action's task fails as its call did. Its callback runs before that, but not when the server is
/// only unable to take actions for now: whoever sent it may send it again.
/// </summary>
public interface IProtoClient
{
    /// <summary>Opens the stream of states. Ends when the server answers; a refusal may only come with the first read.</summary>
    Task JoinMatch(string joinToken);

    /// <summary>Tells the server that the player has left the finished match.</summary>
    Task MatchEndAck();

    Task DiscardCard(string id, int cardIndex, Action? errorCallback);

    Task ActionActivateAbility(string id, int cardIndex, string abilityId, Action? errorCallback);

    Task ActionMoveCard(string id, int cardIndex, Position position, Action? errorCallback);

    Task ActionPassBall(string id, int targetCardIndex, Action? errorCallback);

    Task ActionPlaceCard(string id, int cardIndex, Position position, Action? errorCallback);

    Task ActionPlaceGoalkeeper(string id, int cardIndex, Action? errorCallback);

    Task ActionSkillBoost(string id, int targetCardIndex, int duplicateCardIndex, Action? errorCallback);

    Task ActionYield(string id, Action? errorCallback);

    Task PickActiveCards(string id, IEnumerable<CardReference> cards, Action? errorCallback);

    Task PickSelectionCards(string id, IEnumerable<CardReference> cards, Action? errorCallback);

    Task ConcedeGame(Action? errorCallback);

    /// <summary>Ends with the server's sign of life.</summary>
    Task Ping();

    /// <summary>The next batch; null when the server has ended the match. Cancelled when the line has broken off.</summary>
    Task<StateChanged?> Receive(CancellationToken cancellation);
}
