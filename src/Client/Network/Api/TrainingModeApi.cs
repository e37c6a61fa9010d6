/*
 * Searches for training matches over a two-way call and checks decks against the rules of this
 * mode.
 */
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="ITrainingModeApi"/>
public sealed class TrainingModeApi : GameModeApi<TrainingModeService.TrainingModeServiceClient>, ITrainingModeApi
{
    /// <summary>
    /// The arguments choose the inherited overload, which waits for a signed-in player and sends
    /// this request first.
    /// </summary>
    public Task<FindMatchStream> FindMatch(string deckId, int season, CancellationToken cancellationToken) =>
        FindMatch(options => Client.FindMatch(options), new FindMatchRequest { DeckId = deckId, Season = season }, cancellationToken);

    /// <summary>
    /// Goes the patient way, so the usual deadline isn't set. The card ids are enumerated only when
    /// the call is made, and again for another subscription, so the sequence must be repeatable.
    /// </summary>
    public IObservable<ValidateDeckResponse> ValidateDeck(IEnumerable<string> cardIds, int season) =>
        AskPatiently(options => Client.ValidateDeckAsync(new() { CardIds = { cardIds }, Season = season }, options));

    protected override TrainingModeService.TrainingModeServiceClient CreateClient(ChannelBase channel) => new(channel);
}
