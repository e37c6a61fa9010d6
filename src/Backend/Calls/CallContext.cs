using Fieldmark.Backend.Players;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>What every call knows: who makes it, and which attempts belong together.</summary>
static class CallContext
{
    public const string RequestIdHeader = "zqv-request-id";

    static readonly object PlayerKey = new();

    public static void SetPlayer(this ServerCallContext call, Player player) => call.UserState[PlayerKey] = player;

    /// <summary>The signed-in player.</summary>
    public static Player Player(this ServerCallContext call) => (Player)call.UserState[PlayerKey];

    /// <summary>The state that the signed-in player has now.</summary>
    public static PlayerState State(this ServerCallContext call) => call.Player().State ?? throw new Refusal(ErrorCodes.AccountDeleted);

    public static string? Language(this ServerCallContext call) => call.RequestHeaders.GetValue("accept-language");

    /// <summary>The same text for every attempt at one call, or null when the client doesn't name its calls.</summary>
    public static string? RequestId(this ServerCallContext call) =>
        call.RequestHeaders.GetValue(RequestIdHeader) is { Length: > 0 } id ? call.Method + " " + id : null;

    /// <summary>Changes the signed-in player as he wishes, once for all attempts at this call.</summary>
    public static Task<Empty> Act(this PlayerStore players, ServerCallContext call, Func<PlayerState, PlayerState> act) =>
        players.Act(call, player => (act(player), new Empty()));

    public static Task<T> Act<T>(
        this PlayerStore players, ServerCallContext call, Func<PlayerState, (PlayerState State, T Answer)> act)
        where T : IMessage<T>, new() => players.Act(call.Player(), call.RequestId(), act);
}
