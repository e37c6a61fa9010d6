/*
 * Keeps two streams open for each client, one for the player's state with the news and one for the
 * card inventory. Both run through Follow, which calls back with the player's state, and both
 * compare it with the state they handled last, held in a local variable of the call. So each new
 * call starts with nothing sent and gets everything once.
 */
using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf.Collections;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>The player's state and cards, live.</summary>
sealed class FrontendCalls(Follow follow, Snapshot snapshot, PlayerStore players, PlayerClock clock) : FrontendService.FrontendServiceBase
{
    const int CardsInPiece = 1000;

    public override Task Watch(WatchRequest request, IServerStreamWriter<WatchResponse> responses, ServerCallContext call)
    {
        var language = call.Language();
        PlayerState? sent = null;
        RepeatedField<WatchResponse.Types.NewsItem>? sentNews = null;
        // On the first pass sentNews is null and equals no list, so the first message goes out
        // even when it is empty.
        return follow.Player(call, async player =>
        {
            var message = snapshot.Changes(sent, player, language, request.CurrencyCode);
            var hasJustCome = sent == null;
            // Set before the early return too: the next changes are then measured from this state,
            // not from the last one written.
            sent = player;
            // Every message repeats the news: one without would tell the client that there is none.
            var news = snapshot.News(player, language);
            if (message.CalculateSize() == 0 && news.Equals(sentNews))
                return;
            message.NewsItems.Add(sentNews = news);
            await responses.WriteAsync(message);
            // Afterwards, since the game waits for that message.
            if (hasJustCome)
                await players.Change(call.Player(), null, player => player with { PlayedAt = clock.Now });
        });
    }

    public override Task WatchCardInventory(
        WatchCardInventoryRequest request, IServerStreamWriter<WatchCardInventoryResponse> responses, ServerCallContext call)
    {
        PlayerState? sent = null;
        return follow.Player(call, async player =>
        {
            // On the first pass there is no earlier state, so even an empty inventory gets
            // through.
            if (sent?.Cards == player.Cards)
                return;
            sent = player;
            var batch = Guid.NewGuid().ToString("N");
            // The test for zero sends one empty piece when there are no cards. With 2500 cards the
            // pieces start at 0, 1000 and 2000, and only the last has End set; with exactly 1000 a
            // single piece does. All share the batch id.
            for (var first = 0; first == 0 || first < player.Cards.Count; first += CardsInPiece)
            {
                await responses.WriteAsync(new()
                {
                    State = new() { Id = batch, End = first + CardsInPiece >= player.Cards.Count },
                    CardInventory = new()
                    {
                        CardInstances =
                        {
                            player.Cards.Skip(first).Take(CardsInPiece)
                                .Select(card =>
                                    new CardInstance { InstanceId = card.Id, CardId = card.CardId, Printable = card.Printable }),
                        },
                    },
                });
            }
        });
    }
}
