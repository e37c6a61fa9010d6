/*
 * Serves the calls of a client during a match, each of which names its seat by token alone. Join
 * and Action turn that token into a match and a team through Find, then hand the work to the match
 * and translate what comes back into messages or refusals. DestroyToken passes its token straight
 * to RunningMatches, which does nothing for one it doesn't know.
 */
using Fieldmark.Backend.Calls;
using Fieldmark.Backend.Modes;
using Games.Corvane.Stonegate.V2;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.AspNetCore.Authorization;

namespace Fieldmark.Backend.Match;

/// <summary>The match server as clients see it. The token of a match is all that they show.</summary>
[AllowAnonymous]
sealed class StonegateCalls(RunningMatches matches, Follow follow) : Stonegate.StonegateBase
{
    public override async Task Join(JoinRequest request, IServerStreamWriter<JoinResponse> responses, ServerCallContext call)
    {
        var (match, team) = await Find(request.JoinToken);
        // The client gives up on a call that has no headers within two seconds.
        await call.WriteResponseHeadersAsync([]);
        await follow.UntilClosed(call, closed => match.Watch(team, batch => responses.WriteAsync(new() { StateChanged = batch }), closed));
    }

    public override async Task<Empty> Action(ActionRequest request, ServerCallContext call)
    {
        var (match, team) = await Find(request.JoinToken);
        // Read only after the token is resolved, so a call for an ended match hears how it ended
        // even if its payload can't be read.
        if (ActionReader.Read(request.Payload) is not var (requestId, action))
            throw new Refusal(ErrorCodes.ActionInvalid, StatusCode.InvalidArgument);
        return await match.Act(team, requestId, action) switch
        {
            Verdict.Accepted => new Empty(),
            Verdict.StaleInput => throw new Refusal(ErrorCodes.ActionStale),
            Verdict.MatchOver => throw new Refusal(ErrorCodes.MatchOver),
            _ => throw new Refusal(ErrorCodes.ActionIllegal),
        };
    }

    public override Task<EchoMessage> Echo(EchoMessage request, ServerCallContext call) => Task.FromResult(request);

    public override async Task<Empty> DestroyToken(DestroyTokenRequest request, ServerCallContext call)
    {
        await matches.Leave(request.JoinToken);
        return new Empty();
    }

    /// <summary>
    /// The kept ends are asked only when no seat has this token. If a match was swept after a win,
    /// its winner gets MatchWonMeanwhile; without a kept outcome the null falls through to
    /// MatchUnknown.
    /// </summary>
    async Task<(RunningMatch Match, int Team)> Find(string token) =>
        await matches.Find(token) ?? throw new Refusal(await matches.EndOf(token) switch
        {
            MatchOutcome.Won => ErrorCodes.MatchWonMeanwhile,
            MatchOutcome.Drawn => ErrorCodes.MatchDrawnMeanwhile,
            MatchOutcome.Lost => ErrorCodes.MatchLostMeanwhile,
            _ => ErrorCodes.MatchUnknown,
        }, StatusCode.NotFound);
}
