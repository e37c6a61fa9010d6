/*
 * Saves a deck with one unary call per subscription, on request only over versions that the caller
 * names.
 */
using System.Reactive;
using Fieldmark.Protocol;
using Games.Corvane.TesselMobilePresentation.Decks.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IDecksApi"/>
public sealed class DecksApi : BaseApi<DecksService.DecksServiceClient>, IDecksApi
{
    public IObservable<Unit> UpsertDeck(
        string deckId, string deckName, IEnumerable<string> cardIds, int season, IReadOnlyList<string>? from = null) =>
        Do(options =>
        {
            // Null sends no header, so any version may be replaced. The versions "a" and "b"
            // travel as "a b", so none may contain a space itself.
            if (from != null)
                options.Headers!.Add(DeckVersion.Header, string.Join(' ', from));
            return Client.UpsertDeckAsync(
                new() { Deck = new() { Id = deckId, Name = deckName, CardIds = { cardIds }, Season = season } }, options);
        });

    protected override DecksService.DecksServiceClient CreateClient(ChannelBase channel) => new(channel);
}
