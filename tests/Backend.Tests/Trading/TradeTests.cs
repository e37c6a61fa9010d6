/*
 * Tests the card market through the calls a client makes, with real players and simulated ones on
 * both sides of a sale. Before each test a new backend starts, and a seller and a buyer get 1000
 * gold and no copy of the one card that the tests trade. A test then lists, buys, cancels and
 * searches with the helpers at the end, and compares gold and copies by Has, which reads the
 * player store. After StartAgain a client must be connected anew with On before it calls again.
 */
using System.Text;
using System.Text.Json.Nodes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Storage;
using Fieldmark.Backend.Trading;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.Extensions.DependencyInjection;
using Xunit;
using static Games.Corvane.TesselMobilePresentation.Trading.V1.SearchSellOrdersRequest.Types;
using Offer = Games.Corvane.TesselMobilePresentation.Trading.V1.SearchSellOrdersResponse.Types.AvailableSellOrder;

namespace Fieldmark.Backend.Tests.Trading;

public sealed class TradeTests : IAsyncLifetime
{
    /// <summary>
    /// What each trader owns after Reset. The expected sums are written as differences from it.
    /// </summary>
    const int Gold = 1000;

    // For a card of tier 5, which is worth 48: one price that simulated players pay, and one that only a real one would.
    const int Cheap = 30, Dear = 105;

    /// <summary>
    /// The clients to dispose of after a test, including those that a reconnected one has replaced.
    /// </summary>
    readonly List<TestClient> _clients = [];
    TestBackend _backend = null!;
    TestClient _seller = null!, _buyer = null!;
    Card _card = null!;

    /// <summary>
    /// Looked up at each use, because StartAgain replaces the running backend and its services.
    /// </summary>
    GameWorld World => _backend.Running.Services.GetRequiredService<GameWorld>();

    public async ValueTask InitializeAsync()
    {
        // The order matters: the card comes from the running backend's world, and Trader needs it
        // to remove copies of it.
        _backend = await TestBackend.Start();
        _card = World.Running.Cards.First(card => card is { Tier: CardTier.Tier5, Variant: null, IsGoalkeeper: false });
        (_seller, _buyer) = (await Trader(), await Trader());
    }

    public ValueTask DisposeAsync()
    {
        // The connections close before the backend they lead to.
        _clients.ForEach(client => client.Dispose());
        return _backend.DisposeAsync();
    }

    [Fact]
    public async Task A_sale_moves_the_copy_and_the_gold_once_and_tells_the_seller()
    {
        // The challenge starts at 0, so its value at the end tells how often the purchase was
        // counted.
        await _backend.Change(_buyer, player => player with
        {
            Name = "Buyer",
            Challenges = player.Challenges with { Open = player.Challenges.Open.SetItem(0, new("c", "transfer-coup", 0, null)) },
        });
        var id = await List(_seller, Dear);
        using var state = _seller.Watch();
        var order = Assert.Single((await state.Next()).ActiveSellOrders.Orders);
        Assert.Equal((id, Dear, 5), (order.SellOrderId, order.BuyNowAmount, order.CancelAmount));
        // A listed copy leaves the collection at once, and sellers do not find their own offers.
        Assert.DoesNotContain(await _seller.Cards(), card => card.CardId == _card.Id);
        Assert.DoesNotContain(await Search(_seller), offer => offer.SellOrderId == id);
        await Refused.With("own_sell_order", () => Buy(_seller, id));

        var answer = await Buy(_buyer, id, "first");
        Assert.Equal(8, answer.ScoreDelta);
        // Messages without a list of orders are passed over; the one awaited has the list, and it
        // is empty.
        Assert.Empty((await state.Next(message => message.ActiveSellOrders != null)).ActiveSellOrders.Orders);
        // The seller begins to listen for commands only after the sale, so the news must have been
        // kept for her.
        using var commands = _seller.WatchCommands();
        var sale = (await commands.Next(command => command.SellOrderCompleted != null)).SellOrderCompleted;
        Assert.Equal("Buyer", sale.BuyerProfile.DisplayName);
        // The tax of 10.5 is rounded to the even coin.
        Assert.Equal((Dear, 10, 95), (sale.BoughtAtPrice, sale.TransactionTax, sale.SellerReceived));

        // A request id must outlive a restart: "first" brings back the old answer and takes no
        // more gold, while "second" is a new purchase of an order that is gone.
        await _backend.StartAgain();
        _clients.Add(_buyer = _buyer.On(_backend.Running.GrpcPort));
        Assert.Equal(answer, await Buy(_buyer, id, "first"));
        await Refused.With("sell_order_gone", () => Buy(_buyer, id, "second"));
        // The buyer has 1000 - 105 = 895 and the seller 1000 + 105 - 10 = 1095. Has does not use
        // the connection, so the seller needs no new one.
        Assert.Equal((Gold - Dear, 1), await Has(_buyer));
        Assert.Equal((Gold + 95, 0), await Has(_seller));
        // Two calls with the id "first" count as one purchase.
        Assert.Equal(1, (await _backend.StateOf(_buyer)).Challenges.Open[0].Value);
        var history = await Calls(_buyer).GetSellOrderCreationViewModelAsync(new() { CardId = _card.Id });
        Assert.Equal(Dear, history.RecentlySold[0].BoughtAtPrice);
    }

    [Fact]
    public async Task A_sale_names_what_fits_into_the_sellers_wallet()
    {
        // Of the 95 coins due for the sale only 9 fit, which fills the wallet to 999,999,999.
        await _backend.Change(_seller, player => player with { Wallet = player.Wallet.SetItem(Currencies.Gold, 999_999_990) });
        await Buy(_buyer, await List(_seller, Dear));
        using var commands = _seller.WatchCommands();
        var sale = (await commands.Next(command => command.SellOrderCompleted != null)).SellOrderCompleted;
        Assert.Equal((Dear, 9), (sale.BoughtAtPrice, sale.SellerReceived));
    }

    [Fact]
    public async Task Nobody_fills_the_market_alone_and_no_answer_is_larger_than_clients_take()
    {
        // As an earlier version allowed it.
        await _backend.Change(_seller, player => player with
        {
            SellOrders =
            [
                .. Enumerable.Range(0, 6000).Select(number => new SellOrder(
                    $"order-{number}", new($"copy-{number}", _card.Id, false), Dear, 10, _backend.Now.AddDays(1), null)),
            ],
        });
        // The orders were put straight into the player's state, past the check that listing makes;
        // one more by the usual way is refused.
        await Refused.With("too_many_sell_orders", () => List(_seller, Dear));
        // At least 6000 offers are open, but an answer ends at 5000.
        Assert.Equal(5000, (await Search(_buyer)).Count);
    }

    [Fact]
    public async Task Of_two_buyers_and_a_seller_who_cancels_one_wins_and_the_others_pay_nothing()
    {
        var third = await Trader();
        for (var round = 0; round < 15; round++)
        {
            // Each round starts from equal wallets and no copies, so the outcomes below hold for
            // all 15 rounds.
            foreach (var client in _clients)
                await Reset(client);
            var id = await List(_seller, Dear);
            // These are functions, so nothing starts before the shuffle has settled who goes
            // first.
            Func<Task>[] attempts = [() => Buy(_buyer, id), () => Buy(third, id), () => Cancel(_seller, id)];
            Random.Shared.Shuffle(attempts);
            Assert.Single(await Task.WhenAll(attempts.Select(Wins)), won => won);
            (int, int)[] all = [await Has(_seller), await Has(_buyer), await Has(third)];
            // Either the seller cancels, pays 5 and has her copy back, or one buyer pays 105 for
            // the copy and the seller gets 95. The losers still have their 1000.
            Assert.True(all is [(Gold - 5, 1), (Gold, 0), (Gold, 0)]
                or [(Gold + 95, 0), (Gold - Dear, 1), (Gold, 0)]
                or [(Gold + 95, 0), (Gold, 0), (Gold - Dear, 1)], string.Join(", ", all));
        }
    }

    [Fact]
    public async Task Two_players_can_buy_from_each_other_at_the_same_moment()
    {
        // Purchases are only collected here and start together once all 16 orders are listed, so
        // that they cross.
        var purchases = new List<Func<Task>>();
        for (var i = 0; i < 8; i++)
        {
            var (his, hers) = (await List(_seller, Dear), await List(_buyer, Dear));
            purchases.AddRange(() => Buy(_buyer, his), () => Buy(_seller, hers));
        }
        // Two purchases that waited for each other would fail the test after 30 seconds instead of
        // hanging it.
        await Task.WhenAll(purchases.Select(buy => buy())).WaitAsync(TimeSpan.FromSeconds(30));
        // Each sells eight copies for 95 net and buys eight for 105: 8 * 95 - 8 * 105 = -80. Even
        // 840 spent before any income is within 1000, so the order of the purchases does not
        // matter.
        Assert.Equal((Gold - 80, 8), await Has(_seller));
        Assert.Equal((Gold - 80, 8), await Has(_buyer));
    }

    [Fact]
    public async Task A_simulated_offer_is_bought_once_and_not_by_who_cannot_pay()
    {
        var now = _backend.Time.GetUtcNow();
        // The offer must still stand in an hour by the market's own reckoning. If it is missing
        // then, that is because it was bought and not because it ran out.
        var offer = (await Search(_buyer)).First(offer => Market.Find(World, offer.SellOrderId, now.AddHours(1)) != null);
        var poor = await Trader();
        // Pays away the whole 1000, which leaves nothing for the offer.
        await _backend.Change(poor, player => player.Pay(Currencies.Gold, Gold));
        await Refused.With("not_enough_currency", () => Buy(poor, offer.SellOrderId));
        using var watch = Watch(poor, offer.SellOrderId);
        Assert.Equal(offer.ExpiresAt, (await watch.Next()).ExpiresAt);

        TestClient[] rivals = [_buyer, _seller];
        // Each rival's own id serves as request id, so the two attempts are different requests,
        // and the winner's can be repeated later.
        var won = await Task.WhenAll(rivals.Select(client => Wins(() => Buy(client, offer.SellOrderId, client.Id))));
        var winner = Assert.Single(rivals.Where((_, i) => won[i]));
        // One price is missing from the two wallets together, so the loser paid nothing.
        Assert.Equal(2 * Gold - offer.BuyNowAmount, (await Has(_buyer)).Gold + (await Has(_seller)).Gold);
        // What simulated sellers ask is more than anybody would pay the player for it.
        var history = await Calls(winner).GetSellOrderCreationViewModelAsync(new() { CardId = offer.CardId });
        Assert.Equal(
            Market.RecentSales(World.Cards[offer.CardId], _backend.Time.GetUtcNow()).Select(sale => sale.Price).Take(5),
            history.RecentlySold.Select(sale => sale.BoughtAtPrice));
        // Whoever watches an offer learns of its sale by an end that lies in the past.
        Assert.True((await watch.Next()).ExpiresAt.ToDateTimeOffset() < _backend.Time.GetUtcNow());
        Assert.DoesNotContain(offer, await Search(poor));
        var other = (await Search(poor))[0];
        // The request id is the one of the first purchase, so the old answer comes back and the
        // other offer stays on the market.
        await Buy(winner, other.SellOrderId, winner.Id);
        Assert.Contains(other, await Search(poor));

        // The simulated players' stock is made anew every hour, and with every start.
        _backend.Time.Advance(TimeSpan.FromHours(1));
        Assert.DoesNotContain(offer, await Search(poor));
        await _backend.StartAgain();
        _clients.Add(winner = winner.On(_backend.Running.GrpcPort));
        Assert.DoesNotContain(offer, await Search(winner));

        // Eight days are longer than a token lasts, hence the renewal. The repeated request must
        // still be recognised: the wallet lacks the price just once.
        _backend.Time.Advance(TimeSpan.FromDays(8));
        _backend.Renew(winner);
        await Buy(winner, offer.SellOrderId, winner.Id);
        Assert.Equal(Gold - offer.BuyNowAmount, (await Has(winner)).Gold);
    }

    [Fact]
    public async Task Nobody_gets_more_copies_of_a_numbered_print_than_there_are()
    {
        var prints = World.Cards.Values.Where(IsNumbered).ToList();
        var offer = (await Search(_buyer)).First(offer => IsNumbered(World.Cards[offer.CardId]));
        // Gives the buyer the whole edition of each numbered print: for a limit of 3, three copies
        // with ids of their own.
        await _backend.Change(_buyer, player => player with
        {
            Cards = player.Cards.AddRange(prints.SelectMany(card => Enumerable.Range(0, card.Variant!.Limit()!.Value)
                .Select(_ => new OwnedCard(Guid.NewGuid().ToString("N"), card.Id, false)))),
        });

        // The offers are hidden only from the player who holds the full edition; the seller still
        // finds the same one.
        Assert.DoesNotContain(await Search(_buyer), found => IsNumbered(World.Cards[found.CardId]));
        Assert.Contains(offer, await Search(_seller));
        await Refused.With("sell_order_gone", () => Buy(_buyer, offer.SellOrderId));
        var rewards = _backend.Running.Services.GetRequiredService<Rewards>();
        // Packs must keep to the limit too: after 30 of them the number of numbered copies is
        // still the sum of the limits.
        await _backend.Change(_buyer, player => rewards.Give(player, [new(GoodsKind.Pack, Packs.Team.Id, 30)]).Player);
        Assert.Equal(
            prints.Sum(card => card.Variant!.Limit()),
            (await _backend.StateOf(_buyer)).Cards.Count(copy => IsNumbered(World.Cards[copy.CardId])));

        // False for a card without a variant and for a variant without a limit.
        static bool IsNumbered(Card card) => card.Variant?.Limit() != null;
    }

    [Fact]
    public async Task A_search_finds_the_simulated_offers_that_can_be_bought_at_that_minute()
    {
        // The minutes add up: the market is compared after 0, 25, 50, 75 and 675 minutes, within
        // an hour and across several.
        foreach (var minutes in new[] { 0, 25, 25, 25, 600 })
        {
            _backend.Time.Advance(TimeSpan.FromMinutes(minutes));
            _backend.Renew(_buyer);
            var now = _backend.Time.GetUtcNow();
            var open = Market.Offers(World, now).Select(offer => offer.Id).Where(id => Market.Find(World, id, now) != null);
            // Both sides are sorted by id, since only the set of offers matters. No player has
            // listed anything, so simulated offers are all there is.
            Assert.Equal(open.Order(), (await Search(_buyer)).Select(offer => offer.SellOrderId).Order());
        }
    }

    [Fact]
    public async Task While_the_seller_is_away_cheap_copies_are_sold_and_dear_ones_come_back()
    {
        string[] ids = [await List(_seller, Cheap), await List(_seller, Dear)];
        await _backend.StartAgain();
        _clients.AddRange(_seller = _seller.On(_backend.Running.GrpcPort), _buyer = _buyer.On(_backend.Running.GrpcPort));
        // Both orders outlast the restart. The day that follows is as long as they were listed
        // for.
        Assert.Equal(2, (await Search(_buyer)).Count(offer => ids.Contains(offer.SellOrderId)));
        _backend.Time.Advance(TimeSpan.FromDays(1));

        Assert.DoesNotContain(await Search(_buyer), offer => ids.Contains(offer.SellOrderId));
        // Sold or run out, an order can no longer be bought or cancelled, but watching it still
        // tells which card it was for.
        foreach (var id in ids)
        {
            await Refused.With("sell_order_gone", () => Buy(_buyer, id));
            await Refused.With("sell_order_gone", () => Cancel(_seller, id));
            using var watch = Watch(_buyer, id);
            Assert.Equal(_card.Id, (await watch.Next()).CardId);
        }
        using var state = _seller.Watch();
        Assert.Single((await state.Next()).TransferList.Entries);
        // The cheap copy brought 30 - 6 = 24, and the one copy is the dear one come back. 6 go off
        // 30 but 10 off 105, so the deduction is not one fixed share of the price.
        Assert.Equal((Gold + Cheap - 6, 1), await Has(_seller));
        Assert.Equal((Gold, 0), await Has(_buyer));
    }

    [Fact]
    public async Task A_real_buyer_who_comes_before_the_simulated_one_is_the_only_one()
    {
        await Buy(_buyer, await List(_seller, Cheap));
        _backend.Time.Advance(TimeSpan.FromDays(1));
        // Changes nothing, but takes the seller's state through the store after the day has
        // passed, so that a second sale or a returned copy would show below.
        await _backend.Change(_seller, player => player);
        Assert.Equal((Gold + Cheap - 6, 0), await Has(_seller));
    }

    [Fact]
    public async Task An_open_search_answers_each_query_and_follows_the_market_until_the_client_is_done()
    {
        using var call = Calls(_buyer).SearchSellOrders();
        // Waits for one message, whether asked for or not. The limit turns a missing one into a
        // failure.
        async Task<IList<Offer>> Next()
        {
            Assert.True(await call.ResponseStream.MoveNext().WaitAsync(TimeSpan.FromSeconds(30)));
            return call.ResponseStream.Current.SellOrders;
        }

        // Takes the next message as the answer, which holds only while no unasked one is waiting
        // to be read.
        async Task<IList<Offer>> Ask(Filters filters, SortByField by = SortByField.SortByPrice, SortOrder order = SortOrder.Ascending)
        {
            await call.RequestStream.WriteAsync(new() { Filters = filters, SortBy = by, SortOrder = order });
            return await Next();
        }

        var all = await Ask(new());
        // Sorting with OrderBy keeps offers of equal price in the order they came, so only the
        // order of prices is checked.
        Assert.Equal(all.OrderBy(offer => offer.BuyNowAmount), all);
        Assert.Equal(all, await Ask(new()));
        var byTime = await Ask(new(), SortByField.SortByTimeLeft, SortOrder.Descending);
        // Only the times are compared, as offers that end at the same moment may come in any
        // order.
        Assert.Equal(all.Select(offer => offer.ExpiresAt).OrderDescending(), byTime.Select(offer => offer.ExpiresAt));
        Assert.Equal(all.Where(offer => !offer.Printable), await Ask(new() { Printability = false }));
        // An empty list of cards allows none, whereas leaving the list out, as in the first query,
        // allows all.
        Assert.Empty(await Ask(new() { CardIds = new() }));
        var ofCard = await Ask(new() { CardIds = new() { AllowedCardIds = { _card.Id } } });
        Assert.Equal(all.Where(offer => offer.CardId == _card.Id), ofCard);

        // The last query stays in force, so a new offer of that card arrives unasked. When the
        // seller's account is deleted, her order goes and the earlier result returns.
        var id = await List(_seller, Dear);
        Assert.Contains(await Next(), offer => offer.SellOrderId == id);
        await _seller.Auth.DeleteAccountAsync(new());
        Assert.Equal(ofCard, await Next());
        await Refused.With("sell_order_gone", () => Buy(_buyer, id));

        // Once the client has finished asking, the server ends its side too, so there is no
        // further message.
        await call.RequestStream.CompleteAsync();
        Assert.False(await call.ResponseStream.MoveNext());
    }

    [Fact]
    public async Task What_cannot_be_listed_stays_in_the_collection()
    {
        var start = await _backend.StateOf(_seller);
        // One copy for each card of the deck, in the deck's order. With the spare, a second copy
        // of the third card, they become the whole collection, so one sale is possible and the
        // others break a rule.
        var team = start.Decks[0].CardIds.Select(id => start.Cards.First(copy => copy.CardId == id)).ToList();
        var (keeper, other, spare) = (team[0], team[1], team[2] with { Id = "spare" });
        var lowest = Market.LowestPrice(World.Cards[spare.CardId].Tier);
        await _backend.Change(_seller, player => player with { Cards = [.. team, spare] });

        await Refused.With("card_unknown", () => List(_buyer, spare.Id, 20));
        await Refused.With("buy_now_price_out_of_bounds", () => List(_seller, spare.Id, lowest - 1));
        await Refused.With("buy_now_price_out_of_bounds", () => List(_seller, spare.Id, int.MaxValue));
        await Refused.With("request_invalid", () => List(_seller, spare.Id, 20, days: 2));
        await Refused.With("last_copy_in_deck", () => List(_seller, other.Id, 20));
        // Without decks the rule about the last copy no longer applies, and the ones behind it
        // show.
        await _backend.Change(_seller, player => player with { Decks = [] });
        // Selling this copy leaves as many copies as selling the spare, but one different card
        // fewer.
        await Refused.With("not_enough_players", () => List(_seller, other.Id, 20));
        await Refused.With("not_enough_goalkeepers", () => List(_seller, keeper.Id, 20));

        // The lowest price itself is allowed; one coin less was refused above.
        var id = await List(_seller, spare.Id, lowest);
        await Refused.With("card_unknown", () => List(_seller, spare.Id, lowest));
        await Refused.With("sell_order_gone", () => Cancel(_buyer, id));
        // Cancelling costs gold. With an empty wallet it is refused, and the copy stays with the
        // order, so the collection is the team without the spare.
        await _backend.Change(_seller, player => player.Pay(Currencies.Gold, Gold));
        await Refused.With("not_enough_currency", () => Cancel(_seller, id));
        Assert.Equal(team, (await _backend.StateOf(_seller)).Cards);
    }

    [Fact]
    public async Task A_player_who_was_saved_before_the_market_opened_can_trade()
    {
        // Makes the saved state look as if it knew nothing of orders. The assertion guards the
        // name: if nothing were removed, the test would prove nothing.
        var saved = JsonNode.Parse(PlayerTable.Write(await _backend.StateOf(_seller)))!.AsObject();
        Assert.True(saved.Remove("SellOrders"));
        // Writes past the player store straight into the database. The restart must then read a
        // state without orders and manage without the three dropped tables.
        await _backend.Running.Services.GetRequiredService<Database>().Do(database =>
        {
            database.Execute("update players set state = @0 where id = @1", Encoding.UTF8.GetBytes(saved.ToJsonString()), _seller.Id);
            database.Execute("drop table sell_orders");
            database.Execute("drop table sales");
            database.Execute("drop table sums");
        });
        await _backend.StartAgain();
        _clients.Add(_seller = _seller.On(_backend.Running.GrpcPort));
        await Cancel(_seller, await List(_seller, Dear));
        Assert.Equal((Gold - 5, 1), await Has(_seller));
    }

    async Task<TestClient> Trader()
    {
        var client = await _backend.NewPlayer();
        _clients.Add(client);
        await Reset(client);
        return client;
    }

    /// <summary>
    /// Sets the gold rather than adding to it and removes only copies of the tests' card, so it can
    /// be repeated between rounds.
    /// </summary>
    Task Reset(TestClient client) => _backend.Change(client, player => player with
    {
        Wallet = player.Wallet.SetItem(Currencies.Gold, Gold),
        Cards = player.Cards.RemoveAll(copy => copy.CardId == _card.Id),
    });

    async Task<(int Gold, int Copies)> Has(TestClient client)
    {
        var player = await _backend.StateOf(client);
        return (player.Wallet[Currencies.Gold], player.Cards.Count(copy => copy.CardId == _card.Id));
    }

    /// <summary>Gives the player a copy of the tests' card and lists it.</summary>
    async Task<string> List(TestClient client, int price)
    {
        // A new id for each copy lets one player list the card several times.
        var copy = new OwnedCard(Guid.NewGuid().ToString("N"), _card.Id, false);
        await _backend.Change(client, player => player with { Cards = player.Cards.Add(copy) });
        return await List(client, copy.Id, price);
    }

    static async Task<string> List(TestClient client, string copy, int price, int days = 1) => (await Calls(client).CreateSellOrderAsync(
        new() { CardInstanceId = copy, CurrencyAmount = price, Duration = TimeSpan.FromDays(days).ToDuration() })).SellOrderId;

    /// <summary>
    /// The request id decides whether a call is a new purchase or the repetition of an earlier one,
    /// so tests that repeat a purchase pass their own.
    /// </summary>
    static async Task<BuyNowResponse> Buy(TestClient client, string id, string request = "") =>
        await Calls(client).BuyNowAsync(new() { SellOrderId = id }, new Metadata { { "zqv-request-id", request } });

    static async Task Cancel(TestClient client, string id) => await Calls(client).CancelSellOrderAsync(new() { SellOrderId = id });

    static Watching<WatchSellOrderResponse> Watch(TestClient client, string id) =>
        new(Calls(client).WatchSellOrder(new() { SellOrderId = id }));

    /// <summary>
    /// Asks once without filters and takes the first answer; leaving the method disposes of the
    /// call, so no later changes are followed.
    /// </summary>
    static async Task<IList<Offer>> Search(TestClient client)
    {
        using var call = Calls(client).SearchSellOrders();
        await call.RequestStream.WriteAsync(new());
        await call.ResponseStream.MoveNext();
        return call.ResponseStream.Current.SellOrders;
    }

    /// <summary>
    /// Only "sell_order_gone" counts as losing. Any other refusal goes through and fails the test.
    /// </summary>
    static async Task<bool> Wins(Func<Task> attempt)
    {
        try
        {
            await attempt();
            return true;
        }
        catch (RpcException failure) when (failure.Status.Detail == "sell_order_gone")
        {
            return false;
        }
    }

    static TradingService.TradingServiceClient Calls(TestClient client) => new(client.Calls);
}
