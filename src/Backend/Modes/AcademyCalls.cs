/*
 * Starts a teaching match once the first request of the stream names a stage that the player has
 * unlocked, and leaves the rest of the stream to the common search.
 */
using Fieldmark.Backend.Calls;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Academy.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;
using FindMatchRequest = Games.Corvane.TesselMobilePresentation.Academy.V1.FindMatchRequest;

namespace Fieldmark.Backend.Modes;

/// <summary>The matches that teach the game, one after another; those already played can be played again.</summary>
sealed class AcademyCalls(FindMatch find) : AcademyModeService.AcademyModeServiceBase
{
    public override async Task FindMatch(
        IAsyncStreamReader<FindMatchRequest> requests, IServerStreamWriter<FindMatchResponse> responses, ServerCallContext call)
    {
        if (!await requests.MoveNext(call.CancellationToken))
            throw new RpcException(new Status(StatusCode.Cancelled, ""));
        var stage = requests.Current.FtueId;
        var done = call.State().AcademyStagesDone;
        // With stages A, B, C in order, C needs A and B done, while A needs nothing. The first
        // check matters by itself: for an unknown stage TakeWhile would run through the whole
        // list, and whoever has done all would pass.
        if (!Academy.Stages.Contains(stage)
            || Academy.Stages.TakeWhile(earlier => earlier != stage).Any(earlier => !done.Contains(earlier)))
            throw new Refusal(ErrorCodes.StageLocked);
        await find.Search(new(GameMode.Academy, call.Player(), [], 0, stage), requests, responses, call);
    }
}
