/*
 * Plays through the card market as a player would, with taps, keys and typed text, and checks what
 * the screens show against the gold and the copies that the services report. A test calls Start
 * for a running game, moves through the pages with the helpers of Trader, and waits with See,
 * Settle or StepUntil before it goes on. The games of one test share a backend folder and a
 * backend clock, so two of them meet on the same market, and advancing that clock is what sells or
 * expires an order.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Score;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Localisation;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Start;
using Fieldmark.Game.Trading.BuyCard;
using Fieldmark.Game.Trading.Page;
using Fieldmark.Game.Trading.Pieces;
using Fieldmark.Game.Trading.TradeComplete;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Microsoft.Extensions.Time.Testing;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Trading;

public sealed class MarketJourneys : IDisposable
{
    // A Wednesday: neither a week nor a season ends while an order runs.
    readonly FakeTimeProvider _backendTime = new(JumpingClock.Midweek);
    /// <summary>
    /// Holds the backend's data for one test. A second Start in the same test gets the same folder,
    /// which is how a buyer sees what a seller lists.
    /// </summary>
    readonly TemporaryFolder _backendFolder = new();

    public void Dispose() => _backendFolder.Dispose();

    [Fact]
    public void A_refused_price_history_is_an_empty_one()
    {
        // Answers of this one type become an error with a code, and the others pass through
        // untouched. The offers therefore still load, and the popup opens with a history that was
        // refused.
        using var game = Start(Player.Rich, services => services.Intercept<ITradingApi>((_, answer) =>
            answer is IObservable<GetSellOrderCreationViewModelResponse>
                ? Observable.Throw<GetSellOrderCreationViewModelResponse>(new RequestException("refused") { ErrorCode = "card_unknown" })
                : answer));
        // The refusal must not close the popup or raise an error popup: the rest of the card is
        // shown, and the list of sales reads as if there were none.
        game.OpenMarket(TradingTab.Buy);
        game.Tap(game.See<TradingCardViewModel>());
        game.See("sells this card");
        game.Step(0.5);
        game.Tap("Sold recently");
        game.See("No copy has been sold lately.");
    }

    /// <summary>
    /// Follows one purchase from the sorted list to the emptied offer. Gold is read before the
    /// first tap on an offer, because the final sum is measured against it.
    /// </summary>
    [Fact]
    public void A_player_searches_filters_and_buys_a_card_that_he_lacks()
    {
        using var game = Start(Player.PastAcademy);
        game.OpenMarket(TradingTab.Buy);
        game.See<TradingCardViewModel>();
        game.Look("journey-market-buy");

        game.Tap("Filter");
        game.Step(0.5);
        game.Look("journey-market-filter");
        game.Tap("Lowest first");
        game.Step(0.3);
        game.Tap("Highest first");
        game.Step(0.3);
        game.Tap("Show cards");
        game.Settle();
        // The pattern needs at least two offers, and the strict comparison fails while the order
        // is still ascending or if both ends cost the same.
        game.StepUntil(() => game.Offers() is [var first, .., var last] && first.Price > last.Price, "The dearest offer first");
        game.Look("journey-market-dearest");

        // The dearest offer has to cost more than the player owns, or the popup would not name the
        // missing coins. The message shows that difference, so both numbers are taken before the
        // tap.
        var (gold, dearest) = (game.Coins(), game.Offers()[0]);
        game.Tap(game.Tile(dearest.CardData, dearest.Price));
        game.See($"You need {Counts.InThousands(dearest.Price - gold)} more coins.");
        game.Key("Escape");
        game.Settle();

        // It must be affordable, and a card without a copy, so that exactly one copy afterwards
        // proves a single purchase.
        var offer = game.Offers().First(offer => offer.Price <= gold && game.CopiesOf(offer.CardData) == 0);
        game.Search(offer.CardData);
        // This condition also holds for an empty list. It is the Tile call below that demands the
        // offer itself, by card and by price.
        game.StepUntil(() => game.Offers().All(found => found.CardData.SecondName == offer.CardData.SecondName), "Only that name");
        game.Step(0.2);
        game.Tap(game.Tile(offer.CardData, offer.Price));
        game.See("sells this card");
        game.Step(0.5);
        game.Tap("Sold recently");
        var history = game.See<PriceHistoryViewModel>(history => history.ActiveViewModels.Count > 0);
        // The past sales are drawn with the same kind of card as offers, but nothing in the list
        // may be pressed.
        Assert.DoesNotContain(history.Object.FindAll<Button>(), button => button.CanBeUsed);
        game.Look("journey-market-offer");

        // Two quick clicks must buy once. A second purchase would show below as another copy or as
        // gold that is missing twice.
        game.DoubleClick(game.PlaceOf($"Buy for {offer.Price}"));
        game.See<GachaScreenCollectionValueViewModel>();
        game.Step(0.8);
        game.Look("journey-market-bought");
        game.Settle();
        game.StepUntil(() => game.CopiesOf(offer.CardData) == 1 && game.Coins() == gold - offer.Price, "The card for the gold");
        // Compared by order and not by card, since somebody else may offer the same card and that
        // offer may stay.
        game.StepUntil(() => game.Offers().All(found => found.SellOrderId != offer.SellOrderId), "A market without the offer");
        Assert.True(game.Shows("Market"));
    }

    /// <summary>
    /// The spare card is worth 48 coins, from which the numbers follow: half of it, 24, is the
    /// lowest price, and a price of 105 leaves the seller 95 after a fee of 10.
    /// </summary>
    [Fact]
    public void A_player_lists_a_card_takes_it_back_lists_it_again_and_hears_that_it_was_sold()
    {
        using var game = Start(Player.Rich);
        var (card, gold) = (game.SpareCard(), game.Coins());
        // A card has to be on the transfer list before the selling side has a tile for it.
        game.Do(trading => trading.AddCardToTransferList(card.Id, printable: false));
        game.OpenMarket(TradingTab.Sell);

        game.BeginSale(card);
        // One coin under the minimum of 24. The warning comes while the price is typed, without a
        // press on the button.
        game.TypePrice(23);
        game.See("This card costs at least 24 coins.");
        game.TypePrice(99_999);
        game.Tap("3 days");
        // It takes the place of the sale, which comes back as it was.
        game.Expect("code_unknown").Get<IErrorService>().ReportException(new ClientException("code_unknown", ""));
        game.Tap("OK");
        // Too high a price is refused at this press, not while it is typed as the low one is.
        game.Tap("Put up for sale");
        game.See("Price too high");
        game.Look("journey-market-too-high");
        // Escape closes the refusal and leaves the sale open beneath it, so the next price goes
        // into the same field.
        game.Key("Escape");
        game.TypePrice(105);
        game.See("95");
        game.Look("journey-market-create");
        // Two clicks must make one order, which Assert.Single checks below.
        game.DoubleClick(game.PlaceOf("Put up for sale"));
        game.Settle();

        var tile = game.Tile(card, 105);
        // The backend clock stands still between calls to Advance, so the end can be compared
        // exactly. It also shows that the choice of three days outlived both popups.
        Assert.Equal(_backendTime.GetUtcNow().AddDays(3).UtcDateTime, Assert.Single(OwnOrders(game)).ExpiresAt);
        game.Look("journey-market-sell");
        game.Tap(tile);
        game.See("Time left");
        game.Look("journey-market-own");
        game.DoubleClick(game.PlaceOf("Take it back for 5"));
        game.Settle();
        // Taking back an order of 105 costs 5, and the double click before must not charge that
        // twice.
        game.StepUntil(() => game.Coins() == gold - 5 && game.CopiesOf(card) == 1, "The card back, less the fee");

        game.Sell(card, 40);
        // Sell lists for a day, so twenty hours leave the order running, and it is a sale and not
        // an expiry that ends it.
        _backendTime.Advance(TimeSpan.FromHours(20));
        game.See("Sold!");
        // The seller gets 34 of the 40 coins. The fee of 6 is more than the tenth that 105 paid,
        // because a cheap sale meets the lower bound of the fee.
        game.See("34");
        game.Look("journey-market-sold");
        game.Tap("Nice");
        game.Settle();
        // The popup closes before its command is done. Waiting for no current command makes sure
        // that the news is not merely hidden.
        game.StepUntil(() => game.First(game.Get<IUiCommandService>().OnCurrentCommandChanged) == null, "The news acknowledged");
        // Less 5 for the order taken back, plus 34 from the sale, and the copy is gone.
        Assert.Equal((gold - 5 + 34, 0), (game.Coins(), game.CopiesOf(card)));
        game.See("You have no cards of this season on the market.");
    }

    /// <summary>
    /// The check is the end of Sell, which waits for a tile with the card and its new price. A page
    /// that left out cards of the season before would never show it.
    /// </summary>
    [Fact]
    public void Whoever_offers_a_card_of_a_past_season_finds_it_on_the_market()
    {
        using var game = Start(Player.Rich);
        var card = game.SpareCard(seasonsAgo: 1);
        game.Do(trading => trading.AddCardToTransferList(card.Id, printable: false));
        game.OpenMarket(TradingTab.Sell);
        game.Sell(card, 200);
    }

    [Fact]
    public void An_order_that_expires_while_its_seller_looks_at_it_closes_silently_and_brings_the_card_back()
    {
        using var game = Start(Player.Rich);
        var (card, gold) = (game.SpareCard(), game.Coins());
        game.Do(trading => trading.AddCardToTransferList(card.Id, printable: false));
        game.OpenMarket(TradingTab.Sell);
        game.Sell(card, 200);
        game.Tap(game.Tile(card, 200));
        game.See("Time left");
        game.Step(0.5);

        // Exactly the day for which Sell lists, so the order ends while its popup is open.
        _backendTime.Advance(TimeSpan.FromDays(1));
        game.Settle();
        // A tile without a price is a card on the transfer list, so finding it proves that the
        // popup has closed and the card is for the player to sell again.
        game.Tile(card, price: null);
        // Nothing is taken for an order that runs out, unlike the 5 percent for one that is taken
        // back.
        Assert.Equal((gold, 1), (game.Coins(), game.CopiesOf(card)));
    }

    /// <summary>
    /// Both games run against one backend. The buyer searches before the order exists, so the tile
    /// that he taps has to reach his open page as an update.
    /// </summary>
    [Fact]
    public void Two_players_trade_and_an_offer_goes_while_its_popup_is_open()
    {
        using var seller = Start(Player.Rich);
        using var buyer = Start(Player.PastAcademy);
        var (card, sellersGold, buyersGold) = (seller.SpareCard(), seller.Coins(), buyer.Coins());
        // The buyer may own the card already, so his purchase is measured as one copy more.
        var copies = buyer.CopiesOf(card);
        buyer.OpenMarket(TradingTab.Buy);
        buyer.Search(card);
        seller.Do(trading => trading.AddCardToTransferList(card.Id, printable: false));
        seller.OpenMarket(TradingTab.Sell);
        seller.Sell(card, 200);

        buyer.Tap(buyer.Tile(card, 200));
        buyer.See("Buy for 200");
        // Goes through the service rather than the page, so the order vanishes under the buyer's
        // open popup. It costs the seller 10, which is 5 percent of 200.
        seller.Do(trading => trading.CancelSellOrder(OwnOrders(seller)[0].SellOrderId));
        seller.Sell(card, 150);
        // The same card is on offer again for 150 by now. The popup must still say that it is
        // gone, because it belongs to the order and not to the card.
        buyer.See("No longer for sale");
        buyer.Key("Escape");
        buyer.Settle();

        buyer.Tap(buyer.Tile(card, 150));
        buyer.See(seller.First(seller.Get<IFrontendService>().OnProfileChanged)!.DisplayName);
        buyer.Tap("Buy for 150");
        buyer.See("It’s yours!");
        // Leaving in the middle of the count must not take the page along when the count ends.
        buyer.Key("Escape");
        buyer.Step(4);
        Assert.True(buyer.Shows("Market"));
        buyer.StepUntil(() => (buyer.Coins(), buyer.CopiesOf(card)) == (buyersGold - 150, copies + 1), "The card for the gold");

        seller.See("Sold!");
        seller.See(buyer.First(buyer.Get<IFrontendService>().OnProfileChanged)!.DisplayName);
        // Less 10 for the order taken back, plus 150 without its fee of 15.
        seller.StepUntil(() => (seller.Coins(), seller.CopiesOf(card)) == (sellersGold - 10 + 135, 0), "The gold for the card");
    }

    [Fact]
    public void The_search_opens_again_after_its_call_was_lost_and_keeps_the_players_place()
    {
        using var game = Start(Player.PastAcademy);
        game.OpenMarket(TradingTab.Buy);
        game.See<TradingCardViewModel>();
        game.Scroll(new SKPoint(540, 1000), 12);
        game.Step(2);
        var place = game.See<TradingCardRowContainerViewModel>().OffsetOf(Axis.Vertical);
        // Guards the comparison below, which would also hold if the list had not scrolled and both
        // places were zero.
        Assert.True(place > 500);
        game.Tap("Sell");
        game.Settle();
        game.Tap("Buy");
        game.Settle();
        Assert.Equal(place, game.See<TradingCardRowContainerViewModel>().OffsetOf(Axis.Vertical));

        var season = game.Offers()[0].CardData.Season;
        // Without its token the client has to sign in again before the next search can be
        // answered. The change of season is what asks for that search.
        game.Do(_ => game.Get<IRequestAuthentication>().ClearAccessToken());
        game.Tap(game.See<Button>(button => button.Object.Name == "Previous season"));
        game.StepUntil(() => game.Offers() is [var first, ..] && first.CardData.Season == season - 1, "Offers of the season before");
    }

    /// <summary>
    /// The call that watches an order fails without end, so trying again cannot help. The player
    /// must get one popup and the log one entry, not one for each attempt.
    /// </summary>
    [Fact]
    public void Whoever_taps_an_offer_that_has_just_gone_is_told_so_once()
    {
        var refusal = new RequestException("gone") { ErrorCode = "sell_order_gone" };
        using var game = Start(
            Player.PastAcademy, services => Failing<ITradingApi>.Register(services, "WatchSellOrder", refusal, times: int.MaxValue));
        game.Expect("sell_order_gone").OpenMarket(TradingTab.Buy);
        game.Tap(game.See<TradingCardViewModel>());
        game.See("Too late");
        game.Tap("OK");
        game.Settle();
        // Closing the notice leads back to the offers.
        game.See<TradingCardViewModel>();
        Assert.Single(game.Log.Exceptions, logged => logged.Contains("sell_order_gone"));
    }

    /// <summary>
    /// The first BuyNow fails and the second goes through, from the same popup and without a new
    /// tap on the offer.
    /// </summary>
    [Fact]
    public void A_purchase_that_is_refused_can_be_tried_again()
    {
        var refusal = new RequestException("internal_error") { ErrorCode = "internal_error" };
        using var game = Start(Player.PastAcademy, services => Failing<ITradingApi>.Register(services, "BuyNow", refusal, times: 1));
        game.Expect("internal_error").OpenMarket(TradingTab.Buy);
        game.See<TradingCardViewModel>();
        var (gold, price) = (game.Coins(), game.Offers()[0].Price);
        // One copy beforehand makes the purchase a second one, which is the case without a score.
        game.Give(game.Offers()[0].CardData.Id, digital: 1);
        game.Tap(game.See<TradingCardViewModel>());
        game.Tap($"Buy for {price}");
        game.Tap("OK");
        game.Step(1);
        game.Tap($"Buy for {price}");
        // No score is counted for a second copy, but he has to see that it worked.
        game.See("It’s yours!");
        // Looks again half a second later, so a message that merely flashes by would fail.
        game.Step(0.5);
        Assert.True(game.Shows("It’s yours!"));
        game.StepUntil(() => game.Coins() == gold - price, "The purchase");
    }

    /// <summary>
    /// The first visit explains the market as a whole and leaves the buying side for later: its own
    /// text comes on the way back from selling. After that the sides stay quiet until the help
    /// button asks.
    /// </summary>
    [Fact]
    public void A_new_player_is_told_about_each_side_of_the_market_once()
    {
        using var game = Start(Player.PastAcademy);
        game.ForgetExplanationsOfScreens();

        game.Tap("Market");
        Read("The market");
        IsLeftAlone();
        game.Tap("Sell");
        Read("Selling");
        game.Tap("Buy");
        Read("Buying");
        game.Tap("Sell");
        game.Step(1);
        game.Tap("Buy");
        IsLeftAlone();
        game.Tap(game.See<Button>(button => button.Object.Name == "Buying help"));
        Read("Buying");

        // Two seconds give a late popup the time to appear before its absence counts.
        void IsLeftAlone()
        {
            game.Step(2);
            Assert.Empty(game.Seen<GenericInfoPopupViewModel>());
        }

        // Exactly one popup may be open, so two explanations on top of each other fail here.
        void Read(string title)
        {
            game.See(title);
            Assert.Single(game.Seen<GenericInfoPopupViewModel>());
            game.Tap("OK");
        }
    }

    /// <summary>
    /// Runs when it is asked for by name, as it makes pictures and film frames for people to look
    /// at and asserts nothing about them.
    /// </summary>
    [Fact(Explicit = true)]
    public void Films_the_market_in_German()
    {
        using var game = Start(Player.Rich);
        var cards = game.First(game.Get<ICardCollectionService>().OnDataChanged).Values.Select(card => card.CardData).ToList();
        var card = game.SpareCard();
        // Fills the selling side with up to seven cards of the same season and tier, so the
        // pictures show a full page.
        foreach (var other in cards.Where(other => other.Season == card.Season && other.Tier == card.Tier).Take(7))
            game.Do(trading => trading.AddCardToTransferList(other.Id, printable: false));
        game.OpenMarket(TradingTab.Buy);
        // Must follow OpenMarket, which taps the English word. From here on the test looks for
        // German texts.
        game.Do(_ => game.Runtime.Texts.Selected = game.Runtime.Texts.Locales.First(locale => locale.Code == "de"));
        game.See("Kaufen");
        game.Look("journey-market-de-buy");
        game.Tap(game.See<TradingCardViewModel>());
        game.See<TradingBuyCardViewModel>();
        game.SaveFilm("market-offer", 0.35, frames: 6);
        game.Look("journey-market-de-offer");
        game.Key("Escape");
        game.Settle();
        game.Tap("Verkaufen");
        game.SaveFilm("market-sides", 0.45, frames: 6);
        game.Look("journey-market-de-sell");
        game.Tap(game.See<Button>(button => button.Object.Name == "Selling help"));
        game.Look("journey-market-de-help");
        game.Key("Escape");
        game.BeginSale(card);
        // Lies under the minimum of 24, so the picture shows the sale with its warning.
        game.TypePrice(2);
        game.Look("journey-market-de-create");
        game.TypePrice(30);
        game.Tap("Zum Verkauf anbieten");
        game.Settle();
        _backendTime.Advance(TimeSpan.FromHours(20));
        game.See<TradingTradeCompleteViewModel>();
        game.SaveFilm("market-sold", 0.55, frames: 6);
        game.Look("journey-market-de-sold");
    }

    /// <summary>
    /// Tokens last thirty days because tests advance the clock by up to a day, and a sign-in that
    /// ran out would disturb them. The client's clock is built on the backend's, so both agree on
    /// when an order ends.
    /// </summary>
    TestGame Start(Player player, Action<ContainerBuilder>? replace = null) => TestGame.AtHome(
        player, timeProvider: new FollowingClock(_backendTime), replace: replace,
        backend: options => options with
        {
            Folder = _backendFolder.Path,
            Time = _backendTime,
            AccessTokenLifetime = TimeSpan.FromDays(30),
        });

    /// <summary>
    /// These are the orders that the current filter lets through, read at the moment of the call.
    /// </summary>
    static TradingCardData[] OwnOrders(TestGame game) => game.First(game.Get<ITradingService>().OnFilteredActiveSellOrdersChanged).Cards;
}
