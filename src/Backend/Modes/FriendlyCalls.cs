/*
 * Answers the friendly mode's gRPC calls by passing each to the shared FindMatch with
 * GameMode.Friendly.
 */
using Games.Corvane.TesselMobilePresentation.Friendly.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Backend.Modes;

/// <summary>Matches that count for nothing but experience; enough of them open the cup.</summary>
sealed class FriendlyCalls(FindMatch find) : FriendlyModeService.FriendlyModeServiceBase
{
    /// <summary>
    /// Needs no earlier matches or energy, unlike Competitive; a deck that breaks rules is answered
    /// with InvalidDeck, and no search starts.
    /// </summary>
    public override Task FindMatch(
        IAsyncStreamReader<FindMatchRequest> requests, IServerStreamWriter<FindMatchResponse> responses, ServerCallContext call) =>
        find.ForDeck(GameMode.Friendly, requests, responses, call);

    /// <summary>
    /// A deck of a past season can pass, since only Competitive demands the running one.
    /// </summary>
    public override Task<ValidateDeckResponse> ValidateDeck(ValidateDeckRequest request, ServerCallContext call) =>
        Task.FromResult(find.Validate(GameMode.Friendly, request, call));
}
