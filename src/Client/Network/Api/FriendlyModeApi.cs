/*
 * Searches for friendly matches over a two-way call and checks decks for this mode with a unary
 * one.
 */
using Games.Corvane.TesselMobilePresentation.Friendly.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IFriendlyModeApi"/>
public sealed class FriendlyModeApi : GameModeApi<FriendlyModeService.FriendlyModeServiceClient>, IFriendlyModeApi
{
    /// <summary>
    /// The inherited overload opens the call, writes this request as its first message and ties the
    /// token to completing the request side.
    /// </summary>
    public Task<FindMatchStream> FindMatch(string deckId, int season, CancellationToken cancellationToken) =>
        FindMatch(options => Client.FindMatch(options), new FindMatchRequest { DeckId = deckId, Season = season }, cancellationToken);

    /// <summary>
    /// Runs under the usual deadline, unlike the same check in training.
    /// </summary>
    public IObservable<ValidateDeckResponse> ValidateDeck(IEnumerable<string> cardIds, int season) =>
        Ask(options => Client.ValidateDeckAsync(new() { CardIds = { cardIds }, Season = season }, options));

    protected override FriendlyModeService.FriendlyModeServiceClient CreateClient(ChannelBase channel) => new(channel);
}
