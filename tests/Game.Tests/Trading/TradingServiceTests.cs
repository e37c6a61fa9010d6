/*
 * Tests the trading service and the sums around it without the market page. Most tests script what
 * the backend tells the client: Own gives copies, SetAside fills the transfer list, and Tell sends
 * orders. Calls to the trading API end in WaitingApi, which records them and stays silent until
 * the test answers, so the moments between a press and its answer can be examined. The tests of
 * prices compare SaleTerms with fixed numbers and with the backend's own rules.
 */
using System.Reactive;
using System.Reactive.Subjects;
using System.Reflection;
using Autofac;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Game.Tests.PlayerState;
using Fieldmark.Game.Trading;
using Fieldmark.Game.Trading.CreateSale;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Newtonsoft.Json;
using Xunit;
using CardTier = Fieldmark.Client.PlayerState.CardTier;
using Wire = Games.Corvane.TesselMobilePresentation.V1;
using World = Fieldmark.Backend.World;

namespace Fieldmark.Game.Tests.Trading;

public sealed class TradingServiceTests : IDisposable
{
    /// <summary>
    /// Created before the constructor body runs, which registers it in place of the real API.
    /// </summary>
    readonly ITradingApi _api = DispatchProxy.Create<ITradingApi, WaitingApi>();
    readonly ScriptedGame _scripted;

    /// <summary>
    /// Replaces the card definitions by six small ones. The wait at the end matters, because the
    /// tests would otherwise run against the collection as it was before the new file was read.
    /// </summary>
    public TradingServiceTests()
    {
        _scripted = new(services => services.RegisterInstance(_api));
        (string Id, int Season, string Position, string Tier)[] cards =
        [
            ("a", 1, "forward", "Base"), ("b", 1, "forward", "Base"), ("keeper", 1, "goalkeeper", "Base"),
            ("album", 1, "forward", "Collector"), ("gift", 1, "forward", "Exclusive"), ("academy", 99, "forward", "Base"),
        ];
        var definitions = cards.ToDictionary(card => card.Id, card => new { card.Id, card.Season, card.Position, card.Tier });
        _scripted.Files.Replace("card-data.json", JsonConvert.SerializeObject(new { cards = definitions }));
        Game.StepUntil(() => Cards.Length == cards.Length);
    }

    TestGame Game => _scripted.Game;

    ITradingService Trading => Game.Get<ITradingService>();

    CardCollectionCardData[] Cards => [.. Game.First(Game.Get<ICardCollectionService>().OnDataChanged).Values];

    /// <summary>
    /// The proxy that DispatchProxy creates derives from WaitingApi, so the cast reaches the list
    /// behind the interface.
    /// </summary>
    List<(string Copy, Subject<Unit> Answer)> Calls => ((WaitingApi)_api).Calls;

    public void Dispose() => _scripted.Dispose();

    [Fact]
    public void The_transfer_list_groups_copies_in_the_collections_order_once_it_knows_them()
    {
        SetAside("copy 0", "copy 1", "copy 2", "copy 3", "copy 77");
        // The copies are not known yet, so there is no card to group them under.
        Assert.Empty(Game.First(Trading.OnTransferListChanged).Entries);

        // The first copy is the printable one.
        _scripted.Own("b", "b", "a", "b", "b");
        var list = Game.First(Trading.OnTransferListChanged);
        // Copies are numbered from zero in the order of Own: copy 2 is the "a", copies 1 and 3 are
        // digital "b", and copy 0 is the printable "b". Copy 4 was not set aside, and copy 77
        // belongs to no card and is left out.
        Assert.Equal(
            [("a", false, 1), ("b", false, 2), ("b", true, 1)],
            list.Entries.Select(entry => (entry.CardId, entry.Printable, entry.CardInstanceIds.Count)));
        Assert.Equal((3, 1, 2), (list.GetCardCount("b", out var printable, out var digital), printable, digital));
    }

    [Fact]
    public void Quick_presses_set_aside_different_copies_and_a_failed_one_can_be_tried_again()
    {
        _scripted.Own("a", "a", "a");
        void Press() => Game.Do(trading => trading.AddCardToTransferList("a", printable: false));

        Press();
        Press();
        Press();
        // Of three copies the first is printable, which leaves two. The third press finds none
        // free and makes no call.
        Assert.Equal(["copy 1", "copy 2"], Calls.Select(call => call.Copy));

        // The first is answered before the list says so, and the second fails.
        Game.Do(_ => Calls[0].Answer.OnNext(Unit.Default));
        Game.Do(_ => Calls[0].Answer.OnCompleted());
        Game.Do(_ => Calls[1].Answer.OnError(new InvalidOperationException()));
        // Copy 1 stays reserved after its success, although the list has not named it yet. The
        // failure frees copy 2, so this press takes it again and the next finds nothing.
        Press();
        Press();
        Assert.Equal(["copy 1", "copy 2", "copy 2"], Calls.Select(call => call.Copy));
    }

    [Fact]
    public void Neither_album_cards_nor_copies_that_are_set_aside_can_fill_a_deck()
    {
        _scripted.Own("keeper", "a", "b", "b", "album", "gift");
        // One goalkeeper, and "a" and "b" as the others. The two copies of "b" count once, and
        // "album" and "gift" do not count.
        Assert.Equal((1, 2), Usable());
        SetAside("copy 0", "copy 1", "copy 2");
        // The keeper and "a" have lost their sole copy, while "b" still has copy 3.
        Assert.Equal((0, 1), Usable());

        (int, int) Usable() => (Trading.GetUsableCardCountInDeck(Cards, true), Trading.GetUsableCardCountInDeck(Cards, false));
    }

    [Fact]
    public void Own_orders_follow_the_filter_and_leave_with_their_player()
    {
        _scripted.Own("a");
        _scripted.Tell(new() { ActiveSellOrders = new() { Orders = { Order("a", 5), Order("keeper", 9), Order("b", 5), Order("?", 1) } } });
        // The order for "?" is dropped, since no definition has that id.
        Assert.Equal("a b keeper", Listed(CardFilterParameters.TradingDefault));
        // Descending order also turns round the two orders that cost 5.
        Assert.Equal("keeper b a", Listed(new() { SortType = SortType.Price, SortDirection = SortDirection.Descending }));
        Assert.Equal("b keeper", Listed(new() { Owned = false }));

        Game.Do(_ => Game.Get<IFrontendService>().Reset());
        _scripted.SignIn("somebody else");
        // The filter goes back to its default along with the orders, so the next player does not
        // inherit it.
        Assert.Equal(CardFilterParameters.TradingDefault, Trading.CardFilterParameters);
        Assert.Equal("", Listed(default));

        string Listed(CardFilterParameters filter)
        {
            Game.Do(trading => trading.SetFilterParameters(filter));
            return string.Join(' ', Game.First(Trading.OnFilteredActiveSellOrdersChanged).Cards.Select(order => order.CardData.Id));
        }

        // The expiry is the start of 1970, and the orders are listed all the same: the list does
        // not sort them out by the clock.
        static Wire.ActiveSellOrders.Types.ActiveSellOrder Order(string card, int price) =>
            new() { SellOrderId = card, CardId = card, BuyNowAmount = price, ExpiresAt = new Timestamp() };
    }

    [Fact]
    public void A_query_names_cards_only_when_the_filter_leaves_some_out()
    {
        _scripted.Own("b", "academy");
        // Compared as bytes, so a field that is set by mistake would show, even one that no other
        // line here reads.
        Assert.Equal("0A0010011801", Convert.ToHexString(MarketSearch.QueryOf(Cards, CardFilterParameters.TradingDefault).ToByteArray()));
        // The academy card is owned too, but is not among the names.
        Assert.Equal(["b"], MarketSearch.QueryOf(Cards, new() { Owned = true }).Filters.CardIds.AllowedCardIds);
        Assert.Empty(MarketSearch.QueryOf(Cards, new() { Season = 7 }).Filters.CardIds.AllowedCardIds);
        Assert.False(MarketSearch.QueryOf(Cards, new() { Printable = false }).Filters.Printability);
    }

    /// <summary>
    /// Half of 25 is 12.5 and becomes 12. The fee is the larger of a tenth of the price and a share
    /// of the worth: 1.2 against 2.5, which gives 2. For 150 it is 15 against 10. A worth of 1
    /// gives a minimum of 0, and the suggested price is then 100.
    /// </summary>
    [Theory]
    [InlineData(25, 0.5f, 0.1f, null, 12, 12, 2)]
    [InlineData(200, 0.5f, 0.05f, 150, 150, 100, 15)]
    [InlineData(1, 0.5f, 0.1f, null, 100, 0, 10)]
    public void Halves_go_to_the_even_coin(int worth, float minimumRatio, float taxRatio, int? chosen, int price, int minimum, int fee)
    {
        var tiers = new Dictionary<CardTier, int> { [CardTier.Base] = worth };
        var pricing = new CardReleaseTierPricing(tiers, 1, 0.1f, minimumRatio, taxRatio);
        Assert.Equal(new(price, minimum, fee), SaleTerms.Of(pricing, CardTier.Base, chosen));
    }

    /// <summary>
    /// Client and backend calculate separately, and a rounding that differs by one coin would show
    /// the seller a wrong fee. Hence 300,000 prices for each tier, from the lowest one upwards.
    /// </summary>
    [Fact]
    public void The_backend_takes_the_fee_that_the_seller_was_shown()
    {
        var tiers = System.Enum.GetValues<World.CardTier>();
        var pricing = new CardReleaseTierPricing(
            tiers.ToDictionary(tier => (CardTier)tier, World.Economy.ReleaseGold), 1,
            World.Economy.SaleTaxRatio, World.Economy.MinimumPriceRatio, World.Economy.MinimumSaleTaxRatio);
        foreach (var tier in tiers)
        {
            var lowest = World.Market.LowestPrice(tier);
            Assert.DoesNotContain(Enumerable.Range(lowest, 300_000), price =>
                SaleTerms.Of(pricing, (CardTier)tier, price) != new SaleTerms(price, lowest, World.Market.TaxOf(tier, price)));
        }
    }

    /// <summary>
    /// The names have to match the numbering of Own, which calls its copies "copy 0", "copy 1" and
    /// so on.
    /// </summary>
    void SetAside(params string[] copies) => _scripted.Tell(new()
    {
        TransferList = new() { Entries = { copies.Select(copy => new Wire.TransferList.Types.Entry { CardInstanceId = copy }) } },
    });

    /// <summary>Notes calls about a copy, and leaves it to the test to answer them.</summary>
    public class WaitingApi : DispatchProxy
    {
        public List<(string Copy, Subject<Unit> Answer)> Calls { get; } = [];

        /// <summary>
        /// Expects a method whose first argument is the id of a copy and whose result is a stream
        /// of Unit. Other signatures fail at the cast or when the result is handed back.
        /// </summary>
        protected override object Invoke(MethodInfo? method, object?[]? arguments)
        {
            Calls.Add(((string)arguments![0]!, new()));
            return Calls[^1].Answer;
        }
    }
}
