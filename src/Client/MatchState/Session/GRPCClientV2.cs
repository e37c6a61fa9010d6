/*
 * Carries one player's side of a match over gRPC. JoinMatch opens the stream of states, which
 * Receive then reads one at a time, while actions go out as separate calls that need only the join
 * token. Every call is awaited through Answer, which turns gRPC failures into RequestException, so
 * that callers deal with one kind of error. PerformAction adds a time limit, a log entry and the
 * error callback for actions.
 */
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState.Document;
using Games.Corvane.Stonegate.V2;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>Talks to a match server over a channel that somebody else has opened, and closes.</summary>
public sealed class GRPCClientV2(IGameLogger logger, ChannelBase channel) : IProtoClient
{
    /// <summary>
    /// Applies to actions only. The stream has to outlast it, and the other calls set no deadline.
    /// </summary>
    static readonly TimeSpan ActionLimit = TimeSpan.FromSeconds(40);

    readonly Stonegate.StonegateClient _client = new(channel);
    /// <summary>
    /// Null until JoinMatch, and not cleared afterwards, so one instance begins at most one stream,
    /// even if that join fails.
    /// </summary>
    AsyncServerStreamingCall<JoinResponse>? _currentBattleStream;

    /// <summary>All that the server knows the player by. Whoever only gives a match up doesn't join it before.</summary>
    public string JoinToken { get; set; } = "";

    public async Task JoinMatch(string joinToken)
    {
        // Checked before the token is stored, so a refused second join leaves the token in use
        // untouched.
        if (_currentBattleStream != null)
            throw new InvalidOperationException("tried to join twice");
        JoinToken = joinToken;
        _currentBattleStream = _client.Join(new JoinRequest { JoinToken = joinToken });
        // Waits for the response headers only; the first state is left for Receive.
        await Answer(_currentBattleStream.ResponseHeadersAsync).ConfigureAwait(false);
    }

    public Task MatchEndAck() => Answer(_client.DestroyTokenAsync(new DestroyTokenRequest { JoinToken = JoinToken }).ResponseAsync);

    public Task DiscardCard(string id, int cardIndex, Action? errorCallback) =>
        PerformAction(ActionPayload.DiscardCard(id, cardIndex), errorCallback);

    public Task ActionActivateAbility(string id, int cardIndex, string abilityId, Action? errorCallback) =>
        PerformAction(ActionPayload.ActivateAbility(id, cardIndex, abilityId), errorCallback);

    public Task ActionMoveCard(string id, int cardIndex, Position position, Action? errorCallback) =>
        PerformAction(ActionPayload.MoveCard(id, cardIndex, position), errorCallback);

    public Task ActionPassBall(string id, int targetCardIndex, Action? errorCallback) =>
        PerformAction(ActionPayload.PassBall(id, targetCardIndex), errorCallback);

    public Task ActionPlaceCard(string id, int cardIndex, Position position, Action? errorCallback) =>
        PerformAction(ActionPayload.PlaceCard(id, cardIndex, position), errorCallback);

    public Task ActionPlaceGoalkeeper(string id, int cardIndex, Action? errorCallback) =>
        PerformAction(ActionPayload.PlaceGoalkeeper(id, cardIndex), errorCallback);

    public Task ActionSkillBoost(string id, int targetCardIndex, int duplicateCardIndex, Action? errorCallback) =>
        PerformAction(ActionPayload.SkillBoost(id, targetCardIndex, duplicateCardIndex), errorCallback);

    public Task ActionYield(string id, Action? errorCallback) => PerformAction(ActionPayload.Yield(id), errorCallback);

    public Task PickActiveCards(string id, IEnumerable<CardReference> cards, Action? errorCallback) =>
        PerformAction(ActionPayload.PickActiveCards(id, cards), errorCallback);

    public Task PickSelectionCards(string id, IEnumerable<CardReference> cards, Action? errorCallback) =>
        PerformAction(ActionPayload.PickSelectionCards(id, cards), errorCallback);

    /// <summary>
    /// Works without a stream, as long as JoinToken has been set.
    /// </summary>
    public Task ConcedeGame(Action? errorCallback) => PerformAction(ActionPayload.Concede(), errorCallback);

    /// <summary>
    /// The echoed text is not compared; the caller only learns whether the call succeeded.
    /// </summary>
    public Task Ping() => Answer(_client.EchoAsync(new EchoMessage { Payload = "Hello, world!" }).ResponseAsync);

    /// <summary>
    /// Needs JoinMatch first, since there is no stream to read before it. The result is null once
    /// the server has ended the stream.
    /// </summary>
    public async Task<StateChanged?> Receive(CancellationToken cancellation)
    {
        var states = _currentBattleStream!.ResponseStream;
        try
        {
            return await Answer(states.MoveNext(cancellation)).ConfigureAwait(false) ? states.Current.StateChanged : null;
        }
        catch (RequestException e) when (e.ErrorCode == ErrorCodes.NetworkError)
        {
            // A lost connection surfaces as a cancellation, with the cause kept inside. Errors
            // that the server reports itself pass through as RequestException.
            throw new OperationCanceledException("The line to the match server has broken off.", e);
        }
    }

    /// <summary>
    /// Returns normally only if the server accepted the call. A failure is logged and always thrown
    /// on, so a caller that passes a callback still has to handle the exception.
    /// </summary>
    async Task PerformAction(Struct payload, Action? errorCallback)
    {
        var request = new ActionRequest { JoinToken = JoinToken, Payload = new Value { StructValue = payload } };
        try
        {
            // gRPC expects the deadline in UTC: an action sent at 12:00:00 gives up at 12:00:40.
            // Without ConfigureAwait(false), the callback below runs in the caller's
            // synchronisation context if there is one.
            await Answer(_client.ActionAsync(request, deadline: DateTime.UtcNow + ActionLimit).ResponseAsync);
        }
        catch (Exception e)
        {
            // Relies on every payload having a type; without one this lookup would throw and hide
            // the real error.
            logger.Warning($"GRPCClientV2.PerformAction - {payload.Fields["type"].StringValue} failed: {e.Message}");
            // Only a RequestException of kind Unable skips the callback; exceptions of other types
            // invoke it too.
            if (e is not RequestException { Kind: FailureKind.Unable })
                errorCallback?.Invoke();
            throw;
        }
    }

    /// <summary>
    /// Passes the result through unchanged and translates only RpcException; other exceptions reach
    /// the caller as they are.
    /// </summary>
    static async Task<T> Answer<T>(Task<T> call)
    {
        try
        {
            return await call.ConfigureAwait(false);
        }
        catch (RpcException e)
        {
            // Whatever the server says itself is an answer, also when it gives no reason.
            var isLost = RequestException.IsUnanswered(e) || e.StatusCode == StatusCode.DeadlineExceeded;
            // A lost call gets the network error code, which Receive looks for. Otherwise the code
            // comes from the trailers, and is null if the server sent none.
            throw new RequestException(e.Message, e)
            {
                ResponseStatus = e.StatusCode,
                ErrorCode = isLost ? ErrorCodes.NetworkError : e.Trailers.GetValue("zqv-error-code"),
                ErrorInstance = e.Trailers.GetValue("zqv-error-instance"),
            };
        }
    }
}
