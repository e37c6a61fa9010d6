/*
 * Measures the market twice, each time in a temporary folder of its own. Both runs begin with
 * Join, which opens accounts on a short-lived backend; the folder carries them over to the backend
 * that runs next. CountLost has all traders trade at once while it kills and restarts the backend
 * process, then compares their books with the backend's state. TimeSearch fills the market in an
 * in-process backend and times one search after another. Traders pass orders through a shared
 * queue, and whoever ends an order also writes into its seller's books.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Fieldmark.Backend;
using Fieldmark.Backend.Tests;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Bench;

/// <summary>The market under load: whether it keeps every card and coin through crashes, and how fast it finds what is for sale.</summary>
static class MarketBench
{
    static readonly GameWorld World = new(TimeProvider.System);

    [Benchmark("market-lost", "market-lost-trades")]
    public static void Lost() => InFolder(CountLost);

    [Benchmark("market-search", "market-search-median")]
    public static void Search() => InFolder(TimeSearch);

    /// <summary>
    /// Blocks until the run is over, so the folder is deleted only after the run has stopped its
    /// backend.
    /// </summary>
    static void InFolder(Func<string, Task> run)
    {
        var folder = Directory.CreateTempSubdirectory("fieldmark-bench-").FullName;
        run(folder).Wait();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Everybody keeps books of what he was answered, and asks again after a crash as the game does. In the end each wallet and each
    /// collection has to be what the books say.
    /// </summary>
    static async Task CountLost(string folder)
    {
        const int Players = 200, Crashes = 10;
        var traders = await Join(folder, Players);
        var (process, _) = BackendProcess.Start(folder);
        try
        {
            var orders = new ConcurrentQueue<Order>();
            using var end = new CancellationTokenSource();
            var trading = traders.Select(trader => trader.Trade(orders, end.Token)).ToList();
            for (var crash = 0; crash < Crashes; crash++)
            {
                // An uneven pause of 1.5 to 4 seconds lets each kill hit the trades at a different
                // point.
                await Task.Delay(Random.Shared.Next(1500, 4000));
                // The process must be gone before its successor starts, because both use the same
                // folder and port.
                process.Kill();
                await process.WaitForExitAsync();
                (process, _) = BackendProcess.Start(folder);
            }
            // No trader starts another step after this, but steps under way go on asking until
            // they are answered. Only then do the books hold everything the last backend did, and
            // a buyer may still write into another trader's books until all have ended.
            await end.CancelAsync();
            await Task.WhenAll(trading).WaitAsync(TimeSpan.FromMinutes(2));

            var lost = 0;
            foreach (var trader in traders)
                lost += await trader.CountDifferences();
            Measure.Report("market-lost", lost, "cards and coins");
            Measure.Report("market-lost-trades", traders.Sum(trader => trader.Purchases), "sales");
        }
        finally
        {
            // The variable names the latest process, so this ends whichever backend is running,
            // also after a failure.
            process.Kill();
            await process.WaitForExitAsync();
        }
    }

    static async Task TimeSearch(string folder)
    {
        // Each of the 100 sellers lists 10,000 / 100 = 100 cards and therefore needs that many
        // spare ones. Trader 0 only searches, hence the one extra account.
        const int Sellers = 100, Orders = 10_000, MostFound = 5000, Queries = 300, WarmUp = 30;
        var traders = await Join(folder, Sellers + 1);
        await using var backend = await LocalBackend.Start(new() { Folder = folder, DrawAhead = false });
        await Task.WhenAll(traders.Skip(1).Select(async trader =>
        {
            for (var i = 0; i < Orders / Sellers; i++)
                await trader.List();
        }));

        var season = World.Running.Cards.Select(card => card.Id).ToList();
        var times = new List<double>();
        using var call = traders[0].Market.SearchSellOrders();
        // Each third query filters by the running season's cards, while the sort field alternates
        // between 1 and 2. Query 2 thus filters with field 1 and query 5 with field 2, so six
        // queries go through all combinations.
        for (var i = 0; i < WarmUp + Queries; i++)
        {
            var start = Stopwatch.GetTimestamp();
            await call.RequestStream.WriteAsync(new()
            {
                Filters = i % 3 == 2 ? new() { CardIds = new() { AllowedCardIds = { season } } } : new(),
                SortBy = (SearchSellOrdersRequest.Types.SortByField)(1 + i % 2),
            });
            // The next request waits for this answer, so a time never includes another search.
            await call.ResponseStream.MoveNext();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // An unfiltered search has to return exactly 5000 orders, or a fast time would only
            // mean that work was left out.
            if (i % 3 != 2 && call.ResponseStream.Current.SellOrders.Count != MostFound)
                throw new InvalidOperationException("The search has missed orders.");
        }
        // The first 30 of 330 times are dropped before sorting. Of the 300 left, index 300 * 99 /
        // 100 = 297 is reported, the 298th smallest.
        var sorted = times.Skip(WarmUp).Order().ToArray();
        Measure.Report("market-search", sorted[sorted.Length * 99 / 100], "ms");
        Measure.Report("market-search-median", Measure.Median(sorted), "ms");
    }

    /// <summary>Makes rich players in a folder. Whichever backend runs there later listens on the same port.</summary>
    static async Task<Trader[]> Join(string folder, int count)
    {
        // The backend is disposed when the method returns, which frees folder and port for the
        // next one; the traders' clients live on and reach that one.
        await using var backend = await LocalBackend.Start(new() { Folder = folder, DrawAhead = false, RichPlayers = true });
        return await Task.WhenAll(Enumerable.Range(0, count).Select(_ => Trader.Join(backend.GrpcPort)));
    }

    sealed record Order(string Id, Trader Seller, string Copy, Card Card, int Price)
    {
        public int Tax => Backend.World.Market.TaxOf(Card.Tier, Price);
    }

    /// <summary>
    /// Gold, copies and open orders are the books. Other traders' tasks reach _gold and _open
    /// through Close, so these need atomic access; copies, spare and _client are touched only by
    /// the trader's own steps.
    /// </summary>
    sealed class Trader(TestClient client, int gold, HashSet<string> copies, Queue<(string Copy, Card Card)> spare)
    {
        readonly ConcurrentDictionary<string, Order> _open = [];
        int _gold = gold;
        TestClient _client = client;

        public int Purchases { get; private set; }

        /// <summary>
        /// Made anew at each access, so a repeated call goes through the client that Insist has
        /// just put in place.
        /// </summary>
        public TradingService.TradingServiceClient Market => new(_client.Calls);

        public static async Task<Trader> Join(int port)
        {
            using var client = new TestClient(port);
            var secret = (await client.Auth.CreateAuthSecretAsync(new())).AuthSecret;
            client.SignIn((await client.Auth.CreateAccountAsync(new() { AuthSecret = secret })).AccessToken);
            using var watch = client.Watch();
            var gold = (await watch.Next()).Wallet.Wallet_[Currencies.Gold];
            var cards = (await client.Cards()).Select(copy => (Copy: copy.InstanceId, Card: World.Cards[copy.CardId])).ToList();
            // No starter deck holds a card above tier 4, so these are free to go.
            var spare = cards.Where(copy => copy.Card is { Tier: > CardTier.Tier4, Variant: null }).Shuffle();
            // All cards go into the books, not only the spare ones, so the final comparison covers
            // the whole collection.
            return new(client.SecondDevice(), gold, [.. cards.Select(copy => copy.Copy)], new(spare));
        }

        /// <summary>
        /// With spare cards and open orders at hand, a step lists with a chance of 1/3, cancels
        /// with 2/3 * 1/4 = 1/6, and otherwise tries to buy. An own order that comes out of the
        /// queue is passed over.
        /// </summary>
        public async Task Trade(ConcurrentQueue<Order> orders, CancellationToken end)
        {
            while (!end.IsCancellationRequested)
            {
                if (Random.Shared.Next(3) == 0 && spare.Count > 0)
                    orders.Enqueue(await List());
                else if (Random.Shared.Next(4) == 0 && _open.Values.FirstOrDefault() is { } own)
                    await Cancel(own);
                else if (Pick(orders) is { } order && order.Seller != this)
                    await Buy(order);
                // The pause ignores the token, which is looked at only between steps; a step once
                // begun is always booked.
                await Task.Delay(Random.Shared.Next(200), CancellationToken.None);
            }
        }

        public async Task<Order> List()
        {
            // Throws when no card is spare, so callers check first or list no more than they have.
            var (copy, card) = spare.Dequeue();
            // Too dear for simulated players, who keep no books.
            var price = Backend.World.Market.FairPrice(card, printable: true) * Random.Shared.Next(120, 300) / 100;
            var day = TimeSpan.FromDays(1).ToDuration();
            var request = new CreateSellOrderRequest { CardInstanceId = copy, CurrencyAmount = price, Duration = day };
            var answer = await Insist(headers => Market.CreateSellOrderAsync(request, headers));
            copies.Remove(copy);
            // The order is booked as open before Trade puts it in the queue, so a buyer's Close
            // finds it.
            return _open[answer!.SellOrderId] = new(answer.SellOrderId, this, copy, card, price);
        }

        /// <summary>
        /// Zero means that the books agree. Gold counts by amount, cards and orders by number.
        /// </summary>
        public async Task<int> CountDifferences()
        {
            using var later = _client.SecondDevice();
            using var watch = later.Watch();
            var state = await watch.Next();
            return Math.Abs(state.Wallet.Wallet_[Currencies.Gold] - _gold)
                + Differences([.. (await later.Cards()).Select(copy => copy.InstanceId)], copies)
                + Differences([.. state.ActiveSellOrders.Orders.Select(order => order.SellOrderId)], _open.Keys);

            // Counts what is in only one of the two: 5 found and 4 booked with 3 in common give 5
            // + 4 - 6 = 3. A copy found twice counts as well.
            static int Differences(List<string> found, ICollection<string> booked) =>
                found.Count + booked.Count - 2 * found.Intersect(booked).Count();
        }

        /// <summary>Half of the time the order stays for another taker, so that many are fought over.</summary>
        static Order? Pick(ConcurrentQueue<Order> orders) =>
            (Random.Shared.Next(2) == 0 ? orders.TryPeek(out var order) : orders.TryDequeue(out order)) ? order : null;

        async Task Cancel(Order order)
        {
            if (await Insist(headers => Market.CancelSellOrderAsync(new() { SellOrderId = order.Id }, headers)) is null)
                return;
            // Cancelling costs half the tax, rounded down, but at least 1: a tax of 7 costs 3, a
            // tax of 1 costs 1.
            order.Seller.Close(order, -Math.Max(1, order.Tax / 2));
            Receive(order);
        }

        async Task Buy(Order order)
        {
            // Null means that the order was gone; whoever ended it has booked it, so nothing
            // changes here.
            if (await Insist(headers => Market.BuyNowAsync(new() { SellOrderId = order.Id }, headers)) is null)
                return;
            // With a price of 100 and a tax of 5, the seller gains 95 and the buyer pays 100.
            order.Seller.Close(order, order.Price - order.Tax);
            Interlocked.Add(ref _gold, -order.Price);
            Receive(order);
            Purchases++;
        }

        void Close(Order order, int gain)
        {
            // Only one caller can remove the order, so a second confirmed sale or cancellation of
            // it stops the run.
            if (!_open.TryRemove(order.Id, out _))
                throw new InvalidOperationException("An order has ended twice.");
            Interlocked.Add(ref _gold, gain);
        }

        void Receive(Order order)
        {
            copies.Add(order.Copy);
            spare.Enqueue((order.Copy, order.Card));
        }

        /// <summary>Asks until a backend answers; null when somebody else was quicker.</summary>
        async Task<T?> Insist<T>(Func<Metadata, AsyncUnaryCall<T>> call) where T : class
        {
            // One id serves all attempts. An answer can get lost after the work is done, and a new
            // id would make the repetition look like a new request.
            var id = Guid.NewGuid().ToString();
            for (var attempt = 0; ; attempt++)
            {
                try
                {
                    return await call(new() { { "zqv-request-id", id } });
                }
                catch (RpcException failure) when (failure.Status.Detail == ErrorCodes.SellOrderGone)
                {
                    return null;
                }
                catch (RpcException failure) when (failure.Trailers.GetValue("error_code") is null && attempt < 200)
                {
                    await Task.Delay(300);
                    // The old client is disposed at the end of this block, after its successor has
                    // been made from it.
                    using var broken = _client;
                    _client = broken.SecondDevice();
                }
            }
        }
    }
}
