/*
 * Answers the training mode's gRPC calls through the same FindMatch as friendly matches, with
 * GameMode.Training.
 */
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Backend.Modes;

/// <summary>Matches against the computer, for practice.</summary>
sealed class TrainingCalls(FindMatch find) : TrainingModeService.TrainingModeServiceBase
{
    /// <summary>
    /// The deck is looked up by id and season together; without such a pair the call ends in
    /// DeckUnknown.
    /// </summary>
    public override Task FindMatch(
        IAsyncStreamReader<FindMatchRequest> requests, IServerStreamWriter<FindMatchResponse> responses, ServerCallContext call) =>
        find.ForDeck(GameMode.Training, requests, responses, call);

    /// <summary>
    /// Judges the card ids in the request itself, so the deck need not be saved yet.
    /// </summary>
    public override Task<ValidateDeckResponse> ValidateDeck(ValidateDeckRequest request, ServerCallContext call) =>
        Task.FromResult(find.Validate(GameMode.Training, request, call));
}
