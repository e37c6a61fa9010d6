using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Tells the player's screen what has happened, until a client says that it was shown.</summary>
sealed class CommandCalls(PlayerStore players, Follow follow) : UICommandService.UICommandServiceBase
{
    public override async Task Watch(WatchRequest request, IServerStreamWriter<WatchResponse> responses, ServerCallContext call)
    {
        var sent = new HashSet<string>();
        var hasJustCome = true;
        await follow.Player(call, async player =>
        {
            foreach (var command in player.Commands)
            {
                if (sent.Add(command.Id))
                    await responses.WriteAsync(WatchResponse.Parser.ParseFrom(command.Message));
            }
            // That was all that has been waiting for the player.
            if (hasJustCome)
                await responses.WriteAsync(new() { Id = Guid.NewGuid().ToString("N"), Sync = new() });
            hasJustCome = false;
        });
    }

    /// <summary>The player needn't be there for it: some news goes by itself.</summary>
    public override Task<Empty> Complete(CompleteRequest request, ServerCallContext call) => players.Change(
        call.Player(), call.RequestId(),
        player => player.Commands.Exists(command => request.Ids.Contains(command.Id))
            ? player with { Commands = player.Commands.RemoveAll(command => request.Ids.Contains(command.Id)) }
            : player);
}
