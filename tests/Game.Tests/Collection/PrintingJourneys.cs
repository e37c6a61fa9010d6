/*
 * Takes printable copies through basket, checkout page and payment, and checks that a copy is used
 * up only by an order that was really confirmed. Start builds the game with two cards of four
 * printable copies each, Fill puts copies into the basket, and OpenBasket does both and opens it.
 * CheckOut and AnswerInBrowser then play the player's part, and Pay confirms. Failures are made by
 * wrapping IPrintingApi, so that single calls fail, wait or lose their answer. A copy costs $1.50
 * in the sums here, so six copies just reach the $9.00 at which orders begin.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.Platform.Checkout;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Collection.CardView;
using Fieldmark.Game.Collection.Drawers;
using Fieldmark.Game.Tests.Network;
using Fieldmark.Game.Tests.Start;
using Games.Corvane.TesselMobilePresentation.Printing.V1;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Collection;

/// <summary>From a printable copy to an order, with the checkout page fetched and answered as a browser would.</summary>
public sealed class PrintingJourneys : IDisposable
{
    const string TestOrder = "This is a test order: nothing is charged, printed or sent.";

    /// <summary>
    /// Outlives the single game, so that a test can end one and start the next on the same data.
    /// </summary>
    readonly TemporaryFolder _folder = new();
    /// <summary>
    /// Set by Start, which every test calls, directly or through OpenBasket, before it touches the
    /// game.
    /// </summary>
    TestGame _game = null!;

    /// <summary>Two plain cards, with four printable copies each. Six copies are the smallest order.</summary>
    string[] _cards = [];

    /// <summary>
    /// The game goes before the folder that it keeps its files in. A test that replaces the game
    /// disposes of the earlier one itself.
    /// </summary>
    public void Dispose()
    {
        _game.Dispose();
        _folder.Dispose();
    }

    /// <summary>
    /// Asks the service anew on every access, so two reads with a step in between may differ.
    /// </summary>
    OrderStatus Status => _game.First(_game.Get<ICardPrintingService>().OnOrderStatusChanged);

    Basket Basket => _game.First(_game.Get<ICardPrintingService>().OnBasketChanged);

    /// <summary>
    /// Counts the saved printable copies of all cards: eight after Start. Copies in the basket are
    /// still among them until the order is confirmed.
    /// </summary>
    int Printable => _game.Kept.Cards.Count(copy => copy.Printable);

    [Fact]
    public void An_order_goes_from_the_card_through_the_browser_into_the_history()
    {
        Start();
        _game.Tap("Orders");
        _game.See("You haven’t ordered any printed cards yet.");
        _game.Key("Escape");
        _game.Settle();
        _game.OpenTab("View");
        _game.Tap(_game.TileOf(_cards[0]));
        _game.Look("print-card");
        _game.DoubleClick(_game.PlaceOf("Print it"));
        _game.See("1 card");
        // Puts one printable copy on the transfer list. Seven of the eight are ordered below, and
        // the one left over must be this one.
        _game.Change(player => player with { TransferList = [player.Cards.First(copy => copy.Printable).Id] });
        // One copy is in the basket already, so 1 + 2 + 4 make seven, and seven times $1.50 is
        // $10.50.
        Fill(2, 4);
        _game.See("$10.50");
        _game.Look("print-tab");

        _game.Tap(_game.Named("Basket"));
        _game.See("Choose the country that your cards go to.");
        _game.Pick("Choose a delivery country", "Austria");
        _game.Tap(_game.See<Toggle>(toggle => toggle.Object.Name == "Cases"));
        _game.Tap("Parcel, 3 to 5 days, tracked");
        _game.See("$33.70");
        _game.See(TestOrder);
        _game.Look("print-basket-real");
        _game.CheckOut();
        // Paying has to wait until the browser has approved.
        Assert.False(_game.CanPress("Pay"));
        _game.See("7 cards with cases, before tax");
        _game.Look("print-waiting");
        Assert.Contains("$33.70", _game.AnswerInBrowser("approve"));
        // The second click must not order again; a single order is expected in the history.
        _game.DoubleClick(_game.PlaceOf("Pay"));
        _game.See("Thank you!");
        _game.Look("print-thanks");
        _game.Tap("OK");
        // In another language all cards are told anew, which is no other order.
        foreach (var language in (string[])["de", "en"])
        {
            _game.Runtime.Texts.Selected = _game.Runtime.Texts.Find(language);
            _game.Settle();
        }

        var order = Assert.Single(_game.Kept.PrintOrders);
        Assert.Equal((0, 1), (Basket.Copies, Printable));
        Assert.Equal(_game.Kept.TransferList, _game.Kept.Cards.Where(copy => copy.Printable).Select(copy => copy.Id));
        // The reported price is in cents, so $33.70 is 3370, followed by seven cards and a case
        // for each.
        Assert.Equal((order.Id, 3370, 7, 7), ReportedOrder());

        _game.Tap("Orders");
        _game.Tap("Complete");
        _game.See("7 cards");
        _game.Look("print-order-real");
        _game.Tap("Ask about this order");
        _game.See($"About your order {order.Id}: what shall I look up?");
    }

    [Fact]
    public void An_order_that_is_too_small_says_so_and_an_emptied_basket_closes()
    {
        // Two copies come to $3.00, below the smallest order.
        OpenBasket(2, 0);
        _game.See("Orders begin at $9.00 before delivery. Add more cards.");
        Assert.False(_game.CanPress("Check out"));
        _game.Tap(_game.TileOf(_cards[0]).Action());
        // One copy is left after the first tap, so the tile is found by its count of 1 and by its
        // width. Taking it out empties the basket, which must then close by itself.
        _game.Tap(_game.See<CardCollectionCardViewModel>(tile => tile is { Model.CopyCount: 1, Object.Width: > 200 and < 300 }).Action());
        _game.Settle();
        _game.See("Click the price below a card to put it into the basket.");
    }

    [Fact]
    public void A_declined_payment_leads_back_to_the_basket()
    {
        OpenBasket(3, 3);
        _game.Expect("payment_declined");
        _game.CheckOut();
        _game.AnswerInBrowser("decline");
        _game.See("Payment declined");
        _game.Tap("OK");
        _game.StepUntil(() => _game.CanPress("Check out"), "The basket, priced again");
        // A declined payment costs nothing: all six copies are still in the basket and all eight
        // still printable.
        Assert.Equal((6, 8), (Basket.Copies, Printable));
    }

    [Fact]
    public void A_copy_that_is_sold_before_the_confirmation_is_not_printed()
    {
        OpenBasket(4, 2);
        _game.Expect("card_not_printable");
        _game.CheckOut();
        _game.AnswerInBrowser("approve");
        // All copies of this card are in the order, so no other can take the place of the one that is sold.
        _game.Change(player => player with
        {
            Cards = player.Cards.Remove(player.Cards.First(copy => copy.Printable && copy.CardId == _cards[0])),
        });
        _game.Tap("Pay");
        _game.See("One of these cards has been sold, released or printed meanwhile. Cancel, and order anew.");
        _game.Tap("Cancel");
        _game.See("Orders begin at $9.00 before delivery. Add more cards.");
        // The sold copy leaves the basket as well as the collection, 6 to 5 and 8 to 7. Five
        // copies are $7.50, which is why the basket now asks for more.
        Assert.Equal((5, 7), (Basket.Copies, Printable));
    }

    [Fact]
    public void An_order_whose_game_was_killed_runs_out_and_prints_nothing()
    {
        // One clock for both games, so that the order ages for the second as it would have for the
        // first.
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        OpenBasket(3, 3, clock: clock);
        _game.CheckOut();
        // Kept before the game ends, as the next one has not opened any page and needs to be told
        // which to answer.
        var page = _game.Runtime.Device.OpenedUrl;
        _game.Dispose();

        _game = TestGame.AtHome(folder: _folder.Path, backend: options => options with { Time = clock });
        _game.AnswerInBrowser("approve", page);
        _game.OpenCards("Print");
        _game.Tap("Orders");
        _game.See("Processing");
        // Approval alone doesn't print. The order was never confirmed, so after 31 minutes it has
        // failed and all eight copies are still there.
        clock.Advance(TimeSpan.FromMinutes(31));
        _game.See("Failed");
        Assert.Equal(8, Printable);
    }

    [Fact]
    public void Cards_that_are_to_be_printed_show_the_face_that_comes_out_of_the_press()
    {
        Start();
        // One number fills the first card alone, since Fill stops at the shorter of its two lists.
        Fill(1);
        Assert.All(_game.Inside(() => ((CardCollectionPrintingDrawerModel)_game.Page().Drawer!).Cards),
            card => Assert.True(_game.First(card.FrontendCardModel).DetailsModel.IsPrintingMode));
        _game.Tap(_game.TileOf(_cards[0]));
        _game.See<CardCollectionViewCardViewModel>(card => card.Model!.FrontendCardModel.DetailsModel.IsPrintingMode);
    }

    [Fact]
    public void A_browser_that_does_not_open_is_told()
    {
        OpenBasket(3, 3);
        _game.Expect("browser_not_opened");
        // Nobody has said where players really pay.
        _game.Get<IPayPalService>().Initialise(Fieldmark.Client.Platform.Checkout.Environment.Production, null);
        _game.AcceptTerms();
        _game.See("No browser");
        _game.Tap("OK");
        _game.StepUntil(() => _game.CanPress("Check out"), "The basket, priced again");
        // So nothing was ordered.
        _game.Key("Escape");
        _game.Settle();
        _game.Tap("Orders");
        _game.See("You haven’t ordered any printed cards yet.");
    }

    [Fact]
    public void An_error_popup_leaves_an_approved_order_alone_and_leaving_ends_it()
    {
        OpenBasket(3, 3);
        _game.Expect("code_unknown");
        _game.CheckOut();
        _game.AnswerInBrowser("approve");
        // Remembered in order to tell the same order from a new one that would look alike on the
        // page.
        var first = Status.OrderID;
        _game.Get<IErrorService>().ReportException(new ClientException("code_unknown", ""));
        _game.Tap("OK");
        _game.StepUntil(() => _game.CanPress("Pay"), "The same order again");
        Assert.Equal(first, Status.OrderID);

        _game.Step(0.5);
        _game.Key("Escape");
        _game.Settle();
        // Leaving the page drops the order but not the six copies in the basket.
        Assert.Equal((null, 6), (Status.OrderID, Basket.Copies));
    }

    [Fact]
    public void What_a_basket_lacks_is_said_before_why_its_last_order_was_refused()
    {
        var refusal = new RequestException("") { ErrorCode = "estimate_outdated" };
        // Fails the first attempt to create an order, and that one alone.
        OpenBasket(3, 3, services => Failing<IPrintingApi>.Register(services, nameof(IPrintingApi.CreateOrder), refusal, times: 1));
        _game.Expect("estimate_outdated").AcceptTerms();
        _game.See("Have another look at your basket, then order again.");
        // Five copies are too few. Now two messages could be shown, and the one that the player
        // can act on must win over the old refusal.
        _game.Tap(_game.TileOf(_cards[0]).Action());
        _game.See("Orders begin at $9.00 before delivery. Add more cards.");
    }

    [Fact]
    public void Nothing_is_ordered_at_a_price_that_is_out_of_date()
    {
        var fails = false;
        // The wrapper reads the variable at each call, so the test can break and mend the pricing
        // while the game runs.
        OpenBasket(4, 3, services => services.Intercept<IPrintingApi>((_, answer) => fails && answer is IObservable<EstimateCostResponse>
            ? Observable.Throw<EstimateCostResponse>(new RequestException("") { ErrorCode = "internal_error" })
            : answer));
        _game.StepUntil(() => _game.CanPress("Check out"), "A price");
        fails = true;
        // Seven copies become six, which is still enough for an order. The missing price is
        // therefore the sole reason why checking out is barred.
        _game.Tap(_game.TileOf(_cards[0]).Action());
        _game.See("The basket can’t be priced right now. We keep trying.");
        Assert.False(_game.CanPress("Check out"));
        // The service refuses by itself too, and doesn't rely on the button being disabled.
        Assert.Throws<InvalidOperationException>(() => _game.First(_game.Get<ICardPrintingService>().StartOrder()));

        fails = false;
        _game.StepUntil(() => _game.CanPress("Check out"), "A new price");
        Assert.Equal(6, Status.CardInstanceIDs.Count);
    }

    [Fact]
    public void The_basket_is_emptied_when_the_answer_is_lost_and_nobody_asks_for_it_after_the_end_of_the_order()
    {
        var attempts = 0;
        // Defer counts the attempts as they are subscribed to. The first one really confirms the
        // order, but its answer is dropped and a timeout follows, so the backend has the order
        // while the game doesn't know it.
        OpenBasket(3, 3, services => services.Intercept<IPrintingApi>((method, answer) => method == nameof(IPrintingApi.ConfirmOrder)
            ? Observable.Defer(() => ++attempts == 1
                ? ((IObservable<Unit>)answer!).IgnoreElements().Concat(Observable.Throw<Unit>(new TimeoutException()))
                : (IObservable<Unit>)answer!)
            : answer));
        _game.CheckOut();
        _game.AnswerInBrowser("approve");
        _game.Tap("Pay");
        _game.See("Thank you!");
        Assert.Equal(0, Basket.Copies);
        // Time enough for a needless retry. The thanks came without a second confirmation, so the
        // count has to stay at one.
        _game.Step(6);
        Assert.Equal(1, attempts);
    }

    [Fact]
    public void Whoever_leaves_while_he_pays_is_thanked_all_the_same()
    {
        var answer = new Subject<Unit>();
        // Confirms nothing until the subject fires, which leaves the payment open for as long as
        // the test likes.
        OpenBasket(3, 3, services => services.Intercept<IPrintingApi>((method, result) => method == nameof(IPrintingApi.ConfirmOrder)
            ? answer.SelectMany((IObservable<Unit>)result!)
            : result));
        _game.CheckOut();
        _game.AnswerInBrowser("approve");
        _game.Tap("Pay");
        _game.Key("Escape");
        _game.Settle();
        Assert.False(_game.Shows("Pay"));
        // The answer comes when the page has long been left. The thanks and the report of six
        // cards must follow all the same.
        answer.OnNext(Unit.Default);
        _game.See("Thank you!");
        Assert.Equal((Assert.Single(_game.Kept.PrintOrders).Id, 6), (ReportedOrder().Item1, ReportedOrder().Item3));
    }

    [Fact]
    public void Who_pays_on_a_bad_line_can_not_cancel_and_pays_once_for_what_was_in_the_basket_then()
    {
        var (attempts, line) = (0, new BehaviorSubject<bool>(false));
        // The first attempt times out and the second waits for the line, so the payment hangs
        // midway. The order might go through at any moment, and for that reason it can't be
        // cancelled.
        OpenBasket(3, 3, services => services.Intercept<IPrintingApi>((method, answer) => method == nameof(IPrintingApi.ConfirmOrder)
            ? Observable.Defer(() => attempts++ == 0
                ? Observable.Throw<Unit>(new TimeoutException())
                : line.FirstAsync(isUp => isUp).SelectMany((IObservable<Unit>)answer!))
            : answer));
        _game.CheckOut();
        _game.AnswerInBrowser("approve");
        _game.Tap("Pay");
        _game.StepUntil(() => attempts == 2, "Another attempt");
        Assert.False(_game.CanPress("Cancel"));
        _game.Key("Escape");
        _game.Settle();
        // A seventh copy joins the basket during the payment. The order keeps the six it was made
        // with, and this one copy is what remains in the basket.
        _game.Tap(_game.TileOf(_cards[1]).Action());
        Assert.Equal(7, Basket.Copies);

        line.OnNext(true);

        _game.See("Thank you!");
        Assert.Equal(6, Assert.Single(_game.Kept.PrintOrders).Quote.Copies.Count);
        Assert.Equal([(_cards[1], 1)], Basket.CardIds.Select(entry => (entry.Key, entry.Value)));
    }

    [Fact]
    public void Cases_are_dropped_for_a_basket_that_grows_too_large_for_them_and_a_full_one_takes_no_more()
    {
        Start();
        // With the four from Start there are 34 copies, more than the 25 that fit. The basket is
        // thus full before the copies run out.
        _game.Give(_cards[0], printable: 30);
        var printing = _game.Get<ICardPrintingService>();
        printing.SetUpgradeToMagneticCases(true);
        for (var i = 0; i < 30; i++)
            printing.AddToBasket(_cards[0]);
        _game.See("Full: 25 cards");
        _game.StepUntil(() => Status.VerificationToken != null, "A price");
        Assert.False(Basket.UpgradeToMagneticCases);
        // Nine copies of the first card and four of the second are left, so it is the full basket
        // that stops them.
        Assert.All(_game.Page().CardList, tile => Assert.False(tile.CanPrint));
    }

    [Fact]
    public void A_basket_that_has_never_had_a_price_closes_until_it_gets_one()
    {
        var fails = true;
        Start(services => services.Intercept<IPrintingApi>((_, answer) => fails && answer is IObservable<EstimateCostResponse>
            ? Observable.Throw<EstimateCostResponse>(new RequestException("") { ErrorCode = "internal_error" })
            : answer));
        Fill(1, 0);
        _game.See("No price right now");
        var visited = new List<string>();
        // Records the pages from before the tap on, because the basket opens and closes too
        // quickly to be looked at. Exactly these two addresses must come, in this order.
        _game.Get<INavigationService>().OnLocationChanged += (url, _) => visited.Add(url.AbsolutePath);
        _game.Tap(_game.Named("Basket"));
        _game.StepUntil(() => visited is ["/frontend/express-basket", "/frontend"] && _game.IsHome, "The basket, opening and closing");
        Assert.Equal(1, Basket.Copies);

        fails = false;
        _game.StepUntil(() => Status.VerificationToken != null, "A price");
        _game.Tap(_game.Named("Basket"));
        _game.See("Check out");
    }

    [Fact]
    public void An_order_that_can_not_be_followed_is_told_and_given_up()
    {
        // Replaces the stream that follows an order with an error, while creating the order still
        // works.
        OpenBasket(3, 3, services => services.Intercept<IPrintingApi>((method, answer) => method == nameof(IPrintingApi.WatchOrder)
            ? Observable.Throw<WatchOrderResponse>(new ClientException("order_expired", ""))
            : answer));
        _game.Expect("order_expired");
        _game.AcceptTerms();
        _game.Tap("OK");
        _game.StepUntil(() => _game.CanPress("Check out"), "The basket, priced again");
    }

    [Fact]
    public void The_next_player_gets_neither_the_basket_nor_the_order()
    {
        OpenBasket(3, 3);
        _game.CheckOut();
        _game.Get<IRequestAuthentication>().ClearRefreshToken();
        OnlineGame.SignIn(_game, OnlineGame.NewAccount(_game));
        // The new account starts without order and cards. The wait is needed because signing in
        // and the empty estimate take some steps.
        _game.StepUntil(() => Status is { OrderID: null, CardIds.Count: 0 }, "An empty estimate");
        Assert.Equal(0, Basket.Copies);
    }

    /// <summary>
    /// Builds the game in the shared folder and opens the Print tab; without a clock the backend
    /// keeps its own time. The two cards come from the deck, up to Tier4, and are sorted by number,
    /// so that every run picks the same ones in the same order.
    /// </summary>
    void Start(Action<ContainerBuilder>? replace = null, TimeProvider? clock = null)
    {
        _game = TestGame.AtHome(folder: _folder.Path, replace: replace, backend: options => options with { Time = clock ?? options.Time });
        var cards = _game.First(_game.Get<ICardDataService>().OnCardDataUpdated);
        _cards = [.. _game.KeepOnlyTheDeck().Where(id => cards[id].Tier <= CardTier.Tier4)
            .OrderBy(id => cards[id].Number, StringComparer.Ordinal).Take(2)];
        foreach (var card in _cards)
            _game.Give(card, printable: 4);
        _game.OpenCards("Print");
    }

    /// <summary>
    /// Puts copies into the basket tap by tap, one number for each card: Fill(2, 4) takes two of
    /// the first and four of the second.
    /// </summary>
    void Fill(params int[] copies)
    {
        _game.Settle();
        foreach (var (card, count) in _cards.Zip(copies))
        {
            for (var i = 0; i < count; i++)
                _game.Tap(_game.TileOf(card).Action());
            _game.Step(0.1);
        }
    }

    /// <summary>
    /// Starts, fills the basket and opens it. The country is set beforehand, so that the basket has
    /// a price without the player having to choose one.
    /// </summary>
    void OpenBasket(int first, int second, Action<ContainerBuilder>? replace = null, TimeProvider? clock = null)
    {
        Start(replace, clock);
        _game.Get<ILocalGameDataService>().SetShippingCountry("PT");
        Fill(first, second);
        _game.Tap(_game.Named("Basket"));
        _game.See("Check out");
        _game.Step(0.5);
    }

    (string? Id, int? Price, int Cards, int? Cases) ReportedOrder()
    {
        // Waits for the event file to be written. It must hold a revenue event and exactly one
        // overview of a basket, so an order reported twice fails here.
        _game.StepUntil(() => _game.Runtime.Saves.AreDone);
        var events = File.ReadLines(_folder[Path.Join("client", EventFile.FileName)]).Select(JObject.Parse).ToArray();
        Assert.Contains(events, line => (string?)line["event"] == "printing_revenue");
        var basket = Assert.Single(events, line => (string?)line["event"] == "printing_basket_overview")["properties"]!;
        // The cards are counted per tier, and their sum is the size of the order. Without cases
        // the last value may be missing and is then null.
        return (
            (string?)basket["printing_order_id"], (int?)basket["price"], basket["cards_ordered_tiers"]!.Values().Sum(count => (int)count),
            (int?)basket["accessories_ordered"]?["MagneticCase"]);
    }
}
