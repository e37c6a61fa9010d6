/*
 * Measures how a signed-in client takes over 5,000 card copies, and then how it answers new
 * filters and search terms. Run puts a MessageTap in front of the frontend API, signs in, and
 * steps the runtime until a whole state and some cards have come through. From then on it pushes
 * messages through the tap itself, while two subscriptions keep the newest cards and the newest
 * list for the later steps.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Fieldmark.Game.App;
using Fieldmark.Game.Tests.PlayerState;
using Games.Corvane.TesselMobilePresentation.V1;
using CardInstance = Games.Corvane.TesselMobilePresentation.V1.CardInstance;

namespace Fieldmark.Bench;

/// <summary>A player with 5,000 cards: how long the client takes over a new state, and over a new filter.</summary>
static class CollectionBench
{
    const int Copies = 5000, PieceSize = 1000;

    [Benchmark("snapshot", "filter", "search")]
    public static void Run()
    {
        // The cards are those of that day.
        using var backend = new BenchBackend(options => options with { Time = JumpingClock.Common });
        using var runtime = new Runtime(JumpingClock.Common, new SwitchableLogger());
        using var game = new GameClient(runtime, backend.GameOptions with { FirstUrl = null }, services =>
        {
            // The decorator makes Get<IFrontendApi>() return the tap, on which the cast after
            // SignIn relies.
            services.RegisterDecorator<MessageTap, IFrontendApi>();
            services.RegisterInstance<IBaseAssetLoaderService<AssetType>>(new WorldFiles());
        });
        SignIn(game, runtime);
        var tap = (MessageTap)game.Get<IFrontendApi>();
        var collection = game.Get<ICardCollectionService>();
        IReadOnlyDictionary<string, CardCollectionCardData> cards = null!;
        FilteredCards list = null!;
        collection.OnDataChanged.Subscribe(now => cards = now);
        collection.OnFilteredCardsChanged.Subscribe(now => list = now);
        // SignIn only starts its calls, so the waiting happens here. Cards must have arrived
        // before the pieces are built, because i * 7 % ids.Length fails on an empty array.
        runtime.StepUntil(() => tap.Whole != null && cards.Count > 0, "The player's state");

        var ids = cards.Keys.ToArray();
        // This gives five pieces of 1,000 copies, and only the last has End set, as (4 + 1) * 1000
        // reaches 5,000.
        var pieces = Enumerable.Range(0, Copies)
            .Select(i => new CardInstance { InstanceId = $"{i:x32}", CardId = ids[i * 7 % ids.Length], Printable = i % 3 == 0 })
            .Chunk(PieceSize).Select((piece, index) => new WatchCardInventoryResponse
            {
                CardInventory = new() { CardInstances = { piece } },
                State = new() { End = (index + 1) * PieceSize >= Copies },
            }).ToArray();
        var batch = 0;
        Measure.Report("snapshot", Measure.Frames(() =>
        {
            batch++;
            tap.Messages.OnNext(tap.Whole!);
            foreach (var piece in pieces)
            {
                // The same piece objects are sent again in each batch, so the five share an id
                // that is new each time.
                piece.State.Id = $"batch {batch}";
                tap.Cards.OnNext(piece);
            }
        }, count: 300, warmUp: 300).Milliseconds, "ms");
        // Hundreds of batches have been sent by now, so the sum is right only if each replaced the
        // one before instead of adding to it.
        if (cards.Values.Sum(card => card.Copies) != Copies)
            throw new InvalidOperationException("The copies did not arrive.");

        var change = 0;
        // The increment comes first, and the other values use its result: at change 8 the sort
        // type is 0 and the direction 1. The sort type differs from call to call, so no two
        // requests in a row are equal.
        Measure.Report("filter", Measure.Frames(() => collection.SetFilterParameters(new()
        {
            Owned = true, SortType = (SortType)(++change % 8), SortDirection = (SortDirection)(change / 8 % 2),
            InDeck = change % 3 == 0 ? false : null,
        }), count: 300, warmUp: 300).Milliseconds, "ms");
        Measure.Report("search", Measure.Frames(() =>
            collection.SetFilterParameters(new() { SearchTerm = "abcdefghiklmnoprst"[++change % 18].ToString() }), count: 300,
                warmUp: 300).Milliseconds, "ms");
        GC.KeepAlive(list);
    }

    static void SignIn(GameClient game, Runtime runtime)
    {
        _ = runtime.Texts.Initialise();
        game.Get<ILocalGameDataService>().Load().Subscribe();
        var auth = game.Get<IAuthApi>();
        auth.CreateAuthSecret().SelectMany(answer => auth.CreateAccount(answer.AuthSecret))
            .Subscribe(account => game.Get<IRequestAuthentication>().SetRefreshToken(account.RefreshToken, account.AccessToken));
    }
}
