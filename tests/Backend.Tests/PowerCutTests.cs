/*
 * Runs purchases, card trades and a match at the same time against one backend, cuts its power at
 * a random moment and checks what is left afterwards. Cut repeats this with consecutive seeds and
 * gathers the failures; PlayThroughOne is one round. Its local functions count a purchase or trade
 * only after the answer has come, so the counters are a lower bound for what the restarted backend
 * must still know. The remaining checks compare gold with cards, since a half-kept change would
 * put them out of step.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Tests.Match;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.Store.V1;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.Extensions.DependencyInjection;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>The power fails while players are in the middle of a match, a purchase and a trade.</summary>
public sealed class PowerCutTests
{
    /// <summary>
    /// The buyer can afford every copy: 60 × 105 = 6,300 of 10,000 gold. The seller gets only 95 of
    /// the 105 paid, so a trade takes 10 gold out of the two wallets together.
    /// </summary>
    const int Gold = 10_000, Copies = 60, Price = 105, Proceeds = 95, PackPrice = 20;

    [Fact]
    public Task What_was_confirmed_outlives_a_power_cut_and_matches_go_on() => Cut(rounds: 3, seed: 1);

    [Fact(Explicit = true)]
    public Task Fifty_power_cuts() => Cut(rounds: 50, seed: Environment.TickCount);

    /// <summary>
    /// A failing round does not stop the others; its seed goes into the final message. With seed 1
    /// and three rounds the seeds are 1, 2 and 3. A seed repeats the drawn delay, but not the exact
    /// timing of the calls.
    /// </summary>
    static async Task Cut(int rounds, int seed)
    {
        var faults = new List<string>();
        for (var round = 0; round < rounds; round++)
        {
            try
            {
                // The limit turns a round that hangs into a reported failure.
                await PlayThroughOne(new Random(seed + round)).WaitAsync(TimeSpan.FromSeconds(60));
            }
            catch (Exception failure)
            {
                faults.Add($"Seed {seed + round}: {failure}");
            }
        }
        Assert.True(faults.Count == 0, $"{faults.Count} of {rounds} went wrong.\n{string.Join('\n', faults)}");
    }

    static async Task PlayThroughOne(Random random)
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        var card = backend.Running.Services.GetRequiredService<GameWorld>().Running.Cards.First(
            card => card is { Tier: CardTier.Tier5, Variant: null, IsGoalkeeper: false }).Id;
        using TestClient seller = await backend.NewPlayer(), buyer = await backend.NewPlayer(), player = await backend.NewPlayer();
        // All three start with the same gold and without a single copy of the card, so the copies
        // counted later can only come from the sixty handed to the seller below.
        foreach (var client in (TestClient[])[seller, buyer, player])
            await backend.Change(client, state => state with
            {
                Wallet = state.Wallet.SetItem(Currencies.Gold, Gold), MatchesPlayed = Leagues.MatchesBeforeOpening,
                Cards = state.Cards.RemoveAll(copy => copy.CardId == card),
            });
        await backend.Change(seller, state => state with
        {
            Cards = state.Cards.AddRange(Enumerable.Range(0, Copies).Select(copy => new OwnedCard($"copy {copy}", card, false))),
        });
        // Must be read before the purchases and the match start, because cards and energy are
        // later compared with it.
        var before = await backend.StateOf(player);

        var (purchases, trades) = (0, 0);
        var match = await FindMatch(player);
        // Buying and trading end when a call stays unanswered, so this task finishes only because
        // of the cut, unless the work runs out first.
        var everything = Task.WhenAll(Buy(), Trade(), Play(match, backend));
        await Task.Delay(random.Next(1500));
        // Copied before the cut: these were confirmed for certain and may not be lost. The
        // counters themselves can still rise until the tasks have ended.
        var (bought, traded) = (purchases, trades);
        var port = backend.Running.GrpcPort;
        await backend.CutPower(random);
        await everything;
        Assert.Equal(port, backend.Running.GrpcPort);

        using TestClient sellerAgain = seller.On(backend.Running.GrpcPort), playerAgain = player.On(backend.Running.GrpcPort);
        var (after, sellers, buyers) = (await backend.StateOf(player), await backend.StateOf(seller), await backend.StateOf(buyer));
        var packs = (Gold - after.Wallet[Currencies.Gold]) / PackPrice;
        // Purchases run one after another, so at most one can have been carried out without its
        // answer arriving. With 40 confirmed before the cut and 42 in the end, 40 to 43 packs are
        // right.
        Assert.InRange(packs, bought, purchases + 1);
        Assert.Equal(before.Cards.Count + packs * Packs.Goalkeepers.Slots.Length, after.Cards.Count);
        var sold = buyers.Cards.Count(copy => copy.CardId == card);
        Assert.InRange(sold, traded, trades + 1);
        // No copy may vanish or double: it is with the buyer, on offer or still with the seller.
        // If power fails between listing and buying, it counts as a sell order. With 10 sold and
        // one listed, 49 remain; the wallets then hold 10,950 and 8,950.
        Assert.Equal(Copies, sold + sellers.SellOrders.Count + sellers.Cards.Count(copy => copy.CardId == card));
        Assert.Equal(
            (Gold + sold * Proceeds, Gold - sold * Price), (sellers.Wallet[Currencies.Gold], buyers.Wallet[Currencies.Gold]));

        // The match goes on or has never been, unless it was over before; and it counts once, whatever is played again of it.
        var isOver = await Play(match, backend);
        var standing = (await backend.StateOf(player)).Competition;
        // The result may reach the player's record a little after the match has ended, so a
        // finished match is polled for. An unknown match is not waited for, as it may never have
        // been counted.
        for (; isOver && CountOf(standing.Record) == 0; standing = (await backend.StateOf(player)).Competition)
            await Task.Delay(5);
        Assert.InRange(CountOf(standing.Record), 0, 1);
        // A counted match costs exactly one energy, and an uncounted one costs none.
        Assert.Equal(before.Competition.Energy - CountOf(standing.Record), standing.Energy);
        Assert.True(await Play(await FindMatch(playerAgain), backend));

        async Task Buy()
        {
            var store = new StoreService.StoreServiceClient(player.Calls);
            while (await IsAnswered(async () => await store.PurchaseItemAsync(new() { StoreItemId = "keeper-pack" })))
                purchases++;
        }

        // Listing and buying form one step here: a trade counts only when both calls were
        // answered. Copies go in order, so no more than one is in between at the cut.
        async Task Trade()
        {
            var (selling, buying) = (new TradingService.TradingServiceClient(seller.Calls), new TradingService.TradingServiceClient(buyer.Calls));
            for (var copy = 0; copy < Copies; copy++)
            {
                var listing = new CreateSellOrderRequest
                {
                    CardInstanceId = $"copy {copy}", CurrencyAmount = Price, Duration = TimeSpan.FromDays(1).ToDuration(),
                };
                if (!await IsAnswered(async () =>
                    await buying.BuyNowAsync(new() { SellOrderId = (await selling.CreateSellOrderAsync(listing)).SellOrderId })))
                    return;
                trades++;
            }
        }
    }

    static int CountOf(CupRecord record) => record.Wins + record.Draws + record.Losses;

    /// <summary>False when nobody answers any more.</summary>
    static async Task<bool> IsAnswered(Func<Task> call)
    {
        try
        {
            await call();
            return true;
        }
        catch (RpcException failure) when (failure.Trailers.GetValue("zqv-error-code") is null)
        {
            return false;
        }
    }

    /// <summary>Plays a match to its end. False when the match is unknown, or its server goes away.</summary>
    static async Task<bool> Play(FindMatchResponse.Types.MatchFound found, TestBackend backend)
    {
        using var match = new MatchClient(backend.Running.GrpcPort, found.Match.JoinToken, found.Match.PlayerIndex);
        try
        {
            await match.Join();
            await match.Play();
            return true;
        }
        catch (RpcException failure) when (failure.Trailers.GetValue("zqv-error-code") is null or "match_not_found")
        {
            return false;
        }
    }

    /// <summary>
    /// Takes the first deck of the first season in the watched state. The search stream is read to
    /// its end, and its last response must be the one that carries the match.
    /// </summary>
    static async Task<FindMatchResponse.Types.MatchFound> FindMatch(TestClient player)
    {
        using var watching = player.Watch();
        var (season, decks) = (await watching.Next(message => message.Decks is not null)).Decks.SeasonDecks.First();
        using var call = new CompetitiveModeService.CompetitiveModeServiceClient(player.Calls).FindMatch();
        await call.RequestStream.WriteAsync(new() { DeckId = decks.Decks.Keys.First(), Season = season });
        FindMatchResponse? last = null;
        await foreach (var response in call.ResponseStream.ReadAllAsync())
            last = response;
        return last!.MatchFound;
    }
}
