/*
 * Plays whole visits to the store, from opening it to the rewards, and checks coins, cards and
 * what the screen shows. Tests open the store through InStore or InStoreBy and press offers
 * through the Shopping extensions. Where timing matters, an intercepted service holds its answers
 * back until the test fires a subject, or a fake clock is moved on by hand. The answers then
 * arrive at the moment under test, such as after the player has left the store or during a match.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Backend.Players;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform.Adverts;
using Fieldmark.Client.Platform.Notifications;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Rewards.Screen;
using Fieldmark.Game.Store;
using Fieldmark.Game.Store.Payment;
using Fieldmark.Game.Store.Shelf;
using Fieldmark.Game.Store.Tiles;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.Match.Flow;
using Fieldmark.Game.Tests.PlayerState;
using Fieldmark.Game.Tests.Rewards;
using Microsoft.Extensions.Time.Testing;
using SkiaSharp;
using Xunit;
using Offers = Fieldmark.Backend.World.Store;
using WatchResponse = Games.Corvane.TesselMobilePresentation.V1.WatchResponse;

namespace Fieldmark.Game.Tests.Store;

/// <summary>Players spend what they have, and take what is free.</summary>
public class StoreJourneys
{
    /// <summary>
    /// What an ordinary test player owns at the start. The amounts expected below are reckoned from
    /// it.
    /// </summary>
    const int StartingCoins = 240;

    [Fact]
    public void A_pack_is_bought_once_by_a_double_click_and_opened()
    {
        using var game = TestGame.AtHome().InStore();
        var cards = game.Cards();

        game.DoubleClick(game.Choose("Season pack", "120"));

        Assert.Equal(5, game.TakeRewards().Count);
        game.See("Season pack");
        game.StepUntil(() => game.Cards() == cards + 5);
        // 240 - 120 = 120 coins: the second click of the pair has neither paid nor opened another
        // pack.
        Assert.Equal(StartingCoins - 120, game.Coins());
    }

    [Fact]
    public void The_first_step_back_after_a_purchase_leads_to_the_page_before_the_store()
    {
        using var game = TestGame.AtHome();
        // The cards page is opened first so that going back has somewhere other than home to lead.
        // A single Escape must reach it, past whatever the purchase and its rewards put on top.
        game.OpenCards();
        game.InStore();
        game.Tap(game.Choose("Keeper pack", "20"));
        game.TakeRewards();
        game.See("Keeper pack");
        game.Settle();
        game.Key("Escape");
        game.See("View");
    }

    [Fact]
    public void Who_lacks_coins_buys_them_from_the_popup_and_then_the_pack()
    {
        using var game = TestGame.AtHome().InStore();
        game.Tap(game.Choose("Star pack", "260"));
        // The pack costs 260 and the player has 240. The popup offers the product for $0.99, which
        // brings 80 coins.
        game.See("20 coins short");

        game.Tap("$0.99");
        game.Tap("Buy for $0.99");
        game.See("Test purchase");
        game.DoubleClick(game.PlaceOf("Confirm"));
        Assert.Equal(80, Assert.Single(game.TakeRewards()).Amount);

        game.Tap(game.Choose("Star pack", "260"));
        Assert.Equal(3, game.TakeRewards().Count);
        // 240 + 80 - 260 = 60 coins. The double click on Confirm has therefore paid once.
        game.WaitForCoins(StartingCoins + 80 - 260);
    }

    [Fact]
    public void Tickets_cannot_be_bought_and_every_way_out_leads_to_the_store()
    {
        using var game = TestGame.AtHome().InStore();
        game.Tap(game.Choose("Archive pack", "3"));
        game.See("3 tickets short");
        game.See("OK");

        game.Key("Escape");

        game.StepUntil(() => game.IsHome);
        game.See("Archive pack");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_test_purchase_that_is_called_off_leaves_nothing(bool byKey)
    {
        using var game = TestGame.AtHome().InStore();
        game.Tap(game.Choose("Welcome bundle", "$2.99"));
        // Found in both cases, so that the Escape key too is pressed only when the test purchase
        // is on screen.
        var cancel = game.PlaceOf("Cancel");

        if (byKey)
            game.Key("Escape");
        else
            game.Tap(cancel);

        game.StepUntil(() => game.IsHome && !game.Shows("Test purchase"));
        game.See("Welcome bundle");
        // Another purchase must go through afterwards, which shows that the cancelled one no
        // longer counts as being in progress.
        game.Tap(game.Choose("Season pack", "120"));
        game.TakeRewards();
        game.WaitForCoins(StartingCoins - 120);
    }

    [Fact]
    public void The_button_beside_what_is_free_explains_the_odds()
    {
        using var game = TestGame.AtHome().InStore();
        var odds = game.See<StoreScreenViewModel>().Object.FindAll<HelpdeskButton>().Single(button => button.IsLive).Object;
        // The button is scrolled into view first, as a tap needs it on the visible part of the
        // shelf.
        odds.GetInParents<ScrollView>()!.Show(odds, margin: 200);
        game.Tap("Odds");
        game.See("How likely is a rare card?");
    }

    [Fact]
    public void The_free_pack_tells_its_odds_is_taken_and_comes_back()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var game = InStoreBy(clock);
        var tile = game.ButtonOf("Free pack").GetInParents<SmallStoreItemViewModel>()!;
        // The first button in the tile opens the odds. The purchase button labelled "Free" is
        // pressed only after that.
        game.Tap(tile.Object.FindAll<Button>().First());
        game.StepUntil(() => game.Texts.Any(text => text.Contains("2 cards, each with these odds", StringComparison.Ordinal)));
        game.Tap("OK");

        game.DoubleClick(game.PlaceOf("Free"));

        Assert.Equal(2, game.TakeRewards().Count);
        game.See("Next in 20 h 0 min");
        // Taking the pack must not reorder the shelf while the player looks at it. The new order
        // shows once he has left the store and come back.
        Assert.True(IsFreeFirst(), "The shelf has moved under the player's eyes.");
        game.Tap("Home");
        game.Settle();
        game.InStore();
        Assert.False(IsFreeFirst());
        var button = game.ButtonOf("Free pack").FindAll<Button>().Single();
        Assert.False(button.Interactable);

        // Exactly the 20 h 0 min that the tile announced, so the button must become pressable and
        // the countdown vanish.
        clock.Advance(TimeSpan.FromHours(20));
        game.StepUntil(() => button.Interactable && !game.Texts.Any(text => text.StartsWith("Next in", StringComparison.Ordinal)));
        game.Tap("Home");
        game.See<ReminderBanner>();

        bool IsFreeFirst()
        {
            // Compares top edges: the free shelf must lie after the battle pass, and it is first
            // if it comes before the first live large item. The check on the pass runs on each
            // call, whatever the result.
            var page = game.See<StoreScreenViewModel>().Object;
            var shelf = page.FindAll<StoreCategoryViewModel>().Single(shelf => shelf is { IsLive: true, Model.ShowOdds: true });
            Assert.True(shelf.Object.StageRect.Top > page.FindAll<StoreBattlePassViewModel>().Single().Object.StageRect.Top);
            return shelf.Object.StageRect.Top < page.FindAll<LargeStoreItemViewModel>().First(item => item.IsLive).Object.StageRect.Top;
        }
    }

    [Fact]
    public void The_coins_for_a_clip_are_shown_after_it()
    {
        using var game = TestGame.AtHome().InStore();

        game.Tap(game.ButtonOf("Free coins"));

        var advert = game.See<AdvertScreen>();
        // The coins are booked while the clip is still running: 240 + 12 = 252. The next line
        // waits until the command that will show them is queued, since otherwise finding no reward
        // screen would prove nothing.
        game.WaitForCoins(StartingCoins + 12);
        game.StepUntil(() => game.Get<IUiCommandService>().Now(commands => commands.OnCurrentCommandChanged) != null);
        game.Step(AdvertScreen.Length);
        Assert.Empty(game.Runtime.Scenes.FindAll<GachaRewardScreenViewModel>());
        // Even after its full length the clip stays until the player closes it, and it offers a
        // single button for that.
        Assert.Single(advert.Object.FindAll<Button>(), button => button.IsLive);
        game.Key("Escape");
        Assert.Equal(12, Assert.Single(game.TakeRewards()).Amount);
        Assert.False(game.ButtonOf("Free coins").FindAll<Button>().Single().Interactable);
    }

    [Fact]
    public void A_clip_doesn_t_follow_whoever_has_gone_elsewhere()
    {
        // A gate for the answer: Take(1) waits for one value, and SelectMany then passes the real
        // result on. A subject doesn't replay, so OnNext must come after the game has subscribed
        // to the call.
        var answer = new Subject<Unit>();
        using var game = TestGame.AtHome(replace: services => services.Intercept<IAdPackApi>((_, result) =>
            answer.Take(1).SelectMany((IObservable<Unit>)result!))).InStore();
        game.Tap(game.ButtonOf("Free coins"));
        game.Tap("Home");
        game.Settle();

        answer.OnNext(Unit.Default);

        Assert.Equal(12, Assert.Single(game.TakeRewards()).Amount);
        // The reward still comes, but the log has no viewed advert, since the player was no longer
        // in the store when the answer arrived.
        Assert.DoesNotContain("ad_viewed", string.Join('\n', game.Log.All), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("Free coins")]
    [InlineData("Free pack")]
    public void A_gift_that_comes_during_a_match_disturbs_nobody(string gift)
    {
        var answer = new Subject<Unit>();
        using var game = TestGame.AtHome(replace: services =>
        {
            services.Intercept<IAdPackApi>(Late);
            services.Intercept<IFreePackApi>(Late);
        }).InStore();
        game.Tap(game.ButtonOf(gift));
        var seat = new Seat(game);
        seat.Search(MatchType.Training);
        // The gift is still held back here. It is released only when the match is waiting for the
        // player's move, where a reward screen would do the most harm.
        seat.PlayUntil(() => seat.IsAsked);

        answer.OnNext(Unit.Default);

        game.Step(1);
        // Still asked a second later, so the gift hasn't covered the match or taken the move away.
        Assert.True(seat.IsAsked);

        object Late(string call, object? result) => answer.Take(1).SelectMany((IObservable<Unit>)result!);
    }

    [Fact]
    public void Money_that_is_paid_once_is_reported_once()
    {
        var answer = new Subject<Unit>();
        // Only redeeming is held back. The store's other calls pass through unchanged, so the
        // offers load and the payment gets as far as its receipt.
        using var game = TestGame.AtHome(replace: services => services.Intercept<IStoreApi>((method, result) =>
            method == nameof(IStoreApi.RedeemPurchase) ? answer.Take(1).SelectMany((IObservable<Unit>)result!) : result)).InStore();
        game.Tap(game.Choose("450", "$4.99"));
        game.Tap("Confirm");
        game.StepUntil(() => game.Log.All.Any(line => line.Contains("Redeeming platform product", StringComparison.Ordinal)));
        game.Settle();
        // A second attempt while the first payment is still being redeemed. It must add neither a
        // reward nor another line to the log.
        game.Tap(game.Choose("450", "$4.99"));
        game.Settle();

        answer.OnNext(Unit.Default);

        Assert.Equal(450, Assert.Single(game.TakeRewards()).Amount);
        Assert.Single(game.Log.All, line => line.Contains("Purchase of '", StringComparison.Ordinal));
    }

    [Fact]
    public void The_pass_is_bought_and_leaves_the_store()
    {
        // The pass costs 900, more than the 240 coins of an ordinary player.
        using var game = TestGame.AtHome(Player.Rich).InStore();
        // The name is read from the tile, so the test doesn't depend on which pass is on sale.
        var name = game.See<StoreScreenViewModel>().Object.FindAll<StoreBattlePassViewModel>().Single().Model!.Name;

        game.Tap(game.Choose(name, "900"));

        Assert.Equal(RewardType.Pass, Assert.Single(game.TakeRewards()).RewardType);
        game.See("Welcome bundle");
        Assert.Empty(game.Seen<StoreBattlePassViewModel>());
    }

    [Theory]
    [InlineData("Season pack", "120", "5 cards of this season. 2\u00a0of them are Tier\u00a03 or better.")]
    [InlineData("Team pack", "220", "10 cards of this season. 3\u00a0of them are Tier\u00a03 or better.")]
    [InlineData("Keeper pack", "20", "2 cards of this season. One of them is a goalkeeper.")]
    [InlineData("Archive pack", "3", "5 cards of last season. One of them is Tier\u00a03 or better.")]
    public void The_question_says_what_is_certain(string pack, string price, string promise)
    {
        using var game = TestGame.AtHome().InStore();

        // Opens the question without answering it, so a pack can be tested that the player
        // couldn't pay for. The expected texts hold no-break spaces, and an ordinary space there
        // would not match.
        game.Choose(pack, price);

        game.See(promise);
    }

    [Fact]
    public void A_question_takes_no_press_until_it_has_come_in_but_the_back_key_closes_it()
    {
        using var game = TestGame.AtHome().InStore();
        // Filled in on each round before closes runs. The lambda captures the variable and not its
        // value, so it taps the place found last.
        var notNow = new SKPoint();
        foreach (var closes in new Action[] { () => game.Tap(notNow), () => game.Key("Escape") })
        {
            game.Tap(game.ButtonOf("Season pack"));
            notNow = game.See<Label>(label => label.Text == "Not now").Object.StageMiddle;
            // This tap comes while the question is still moving in and must be ignored. Half a
            // second later the question is still there, and only then does the same tap or the
            // Escape key close it.
            game.Tap(notNow);
            game.Step(0.5);
            game.See("Not now");
            closes();
            game.Settle();
            Assert.False(game.Shows("Not now"));
        }
        game.Tap(game.ButtonOf("Season pack"));
        game.See("Not now");
        // No wait this time: the key must work at once, even while taps are still ignored.
        game.Key("Escape");
        game.Settle();
        Assert.False(game.Shows("Not now"));
    }

    [Fact]
    public void The_store_is_not_seen_again_between_a_purchase_and_its_pack()
    {
        using var game = TestGame.AtHome().InStore();
        Assert.True(game.CanPress("Home"));
        game.Tap(game.Choose("Season pack", "120"));
        // The condition is tested at every step, so the assertion inside it covers the whole time
        // between payment and pack, and not just its end.
        game.StepUntil(() =>
        {
            // A picture lies over all of it.
            Assert.False(game.CanPress("Home"));
            return game.Seen<GachaRewardScreenViewModel>().Any();
        }, "The pack");
        // It lies over the tabs, and whoever presses one of them in the last moment would miss how his pack opens.
        game.StepUntil(() => game.CanPress("Open all"));
        // Once the pack can be opened, the picture that hid the store must be switched off.
        Assert.False(game.Runtime.Scenes.FindAll<ScreenshotBackgroundScreenViewModel>().Single().RawImage.Object.Active);
        Assert.Equal(5, game.TakeRewards().Count);
        game.Settle();
        Assert.True(game.CanPress("Home"));
    }

    [Fact]
    public void A_cosmetic_leaves_the_shelf_when_it_is_bought_and_the_player_keeps_his_place()
    {
        using var game = TestGame.AtHome().InStore();
        var owned = game.Kept.Cosmetics.Count;

        game.DoubleClick(game.Choose("Avatar", "60"));

        Assert.Equal(RewardType.Cosmetic, Assert.Single(game.TakeRewards()).RewardType);
        game.See("Card back");
        Assert.False(game.Shows("Avatar"));
        // One cosmetic more and 240 - 60 = 180 coins, although the button was clicked twice.
        Assert.Equal((owned + 1, StartingCoins - 60), (game.Kept.Cosmetics.Count, game.Kept.Wallet["GOLD"]));
    }

    [Fact]
    public void An_offer_that_ends_takes_its_question_along_without_an_error()
    {
        // The last minute of a week, and with it of the weekend's bundle.
        var clock = new FakeTimeProvider(new DateTimeOffset(2026, 11, 22, 23, 59, 0, TimeSpan.Zero));
        using var game = InStoreBy(clock);
        // Read from the game instead of taken from the constant, since the test only claims that
        // the amount doesn't change.
        var coins = game.Coins();
        game.Choose("Derby weekend", "380");

        // From 23:59:00 on Sunday to 00:00:30 on Monday, just past the end of the offer while its
        // question is open.
        clock.Advance(TimeSpan.FromMinutes(1.5));

        game.Settle();
        game.See("Welcome bundle");
        Assert.False(game.Shows("Derby weekend"));
        Assert.Equal(coins, game.Coins());
    }

    [Fact]
    public void An_offer_that_is_pressed_while_it_leaves_the_shelf_opens_neither_its_question_nor_an_error()
    {
        // While this is true each state from the backend passes at once. While it is false states
        // wait, and Concat keeps them in order, so the game gets them late but not shuffled.
        var isHeard = new BehaviorSubject<bool>(true);
        using var game = TestGame.AtHome(replace: services => services.Intercept<IFrontendApi>((_, answer) =>
            answer is IObservable<WatchResponse> states
                ? states.Select(state => isHeard.Where(isHeard => isHeard).Take(1).Select(_ => state)).Concat()
                : answer)).InStore();
        // The button is found while the offer is still on the shelf. Then the gate closes, and the
        // backend uses the offer up without the game hearing of it.
        var buy = game.ButtonOf("Welcome bundle");
        isHeard.OnNext(false);
        game.Change(player => player.UseUp(Offers.Find("welcome-bundle", JumpingClock.Midweek)!));
        // Opens the gate as soon as the press changes the location, so the news that the offer is
        // gone arrives just while its question is opening.
        game.Get<INavigationService>().OnLocationChanged += (_, _) => isHeard.OnNext(true);

        game.Tap(buy);

        game.Settle();
        Assert.False(game.Shows("Welcome bundle"));
    }

    [Fact]
    public void News_of_an_offer_leads_to_it()
    {
        using var game = InStoreBy(new FakeTimeProvider(new DateTimeOffset(2026, 11, 21, 12, 0, 0, TimeSpan.Zero)));
        // Far down, where the offer isn't in sight.
        game.ButtonOf("Star pack");
        // Makes sure that the offer starts out of sight, or seeing it at the end wouldn't show
        // that the news had scrolled to it.
        Assert.False(game.Shows("Derby weekend"));
        game.Tap("Home");
        game.TapAtHome("News");
        game.Tap(game.See<Label>(label => label.Text.StartsWith("Derby: ", StringComparison.Ordinal)).Text);
        game.PlaceOf("See the offer");
        game.Step(0.5);
        game.SavePicture("journey-news-offer");
        game.Tap("See the offer");
        game.See("Derby weekend");
        game.Settle();
        game.SavePicture("journey-weekend-offer");
    }

    [Fact]
    public void Who_leaves_the_question_while_he_waits_gets_his_pack_once()
    {
        var answer = new Subject<Unit>();
        // Holds back the answers of the whole store API, so the purchase stays under way until the
        // test releases it. The refusal that the second attempt causes further down is declared as
        // expected.
        using var game = TestGame.AtHome(replace: services => services.Intercept<IStoreApi>((_, call) =>
            answer.Take(1).SelectMany((IObservable<Unit>)call!))).Expect("waiting_for_previous_purchase").InStore();
        game.Tap(game.Choose("Season pack", "120"));
        game.See("One moment");
        Assert.False(game.Shows("Close"), "Whoever gets his pack at once would only see that flash.");
        Assert.False(game.CanPress("Not now"), "He would think that he has bought nothing.");
        // The way to close the question comes with this text, after a short wait. Closing it
        // leaves the purchase running.
        game.See("Your purchase goes on, even if you close this.");
        game.Tap("Close");
        game.Settle();
        game.Tap(game.ButtonOf("Season pack"));
        // The same pack is refused while the first purchase is open, so the answer below brings
        // five cards once and takes 120 coins once.
        game.See("Your last purchase is still on its way.");
        game.Key("Escape");
        game.Settle();

        answer.OnNext(Unit.Default);

        Assert.Equal(5, game.TakeRewards().Count);
        game.WaitForCoins(StartingCoins - 120);
    }

    [Fact]
    public void A_cluster_without_a_store_for_money_shows_no_such_offers_and_holds_nothing_up()
    {
        // Handed to the game directly and not through InStoreBy, because here the time-out itself
        // must follow the jump.
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var game = TestGame.AtHome(timeProvider: clock, replace: builder => builder.RegisterType<NoStore>().As<IPlatformStore>());
        game.Tap("Store");
        // At 260 coins the pack is out of reach. With no coins on sale for money, the popup still
        // has to open and let the player go with OK.
        game.Tap(game.Choose("Star pack", "260"));
        game.Tap("OK");
        game.StepUntil(() => game.IsHome);
        Assert.DoesNotContain(game.Runtime.Scenes.FindAll<Label>(), label => label is { IsLive: true, Text: "Welcome bundle" or "???" });

        var store = game.Get<IStoreService>();
        Exception? failure = null, refusal = null;
        // The purchase waits for a catalogue that can't be loaded. Until it gives up it counts as
        // in progress, and so the free pack on the next line is refused.
        store.BuyItem(new() { StoreId = "gold_80" }).Subscribe(_ => { }, e => failure = e);
        store.BuyFreePack().Subscribe(_ => { }, e => refusal = e);
        Assert.Equal("waiting_for_previous_purchase", Assert.IsType<ClientException>(refusal).ErrorCode);
        // Ten seconds on the fake clock end the wait. The purchase must then fail and free the
        // store for the next one.
        clock.Advance(TimeSpan.FromSeconds(10));
        game.StepUntil(() => failure != null);
        Assert.False(store.PurchaseInProgress);
    }

    /// <summary>The game takes only its date from the clock: a jump would else time out whatever call is under way.</summary>
    static TestGame InStoreBy(FakeTimeProvider clock) => TestGame.AtHome(
        timeProvider: new FollowingClock(clock),
        backend: options => options with { Time = clock, AccessTokenLifetime = TimeSpan.FromDays(30) }).InStore();

    /// <summary>
    /// Stands for a cluster that sells nothing for money. Its catalogue fails to load, no receipts
    /// are pending, and a purchase that reached it would throw.
    /// </summary>
    sealed class NoStore : IPlatformStore
    {
        /// <summary>
        /// Returns a failed task instead of throwing, so the error arrives where the task is
        /// awaited, as it would from a real request.
        /// </summary>
        public Task<PlatformCatalogue> GetProducts(IReadOnlyList<string> productIds) =>
            Task.FromException<PlatformCatalogue>(new HttpRequestException("404"));

        public Task<PlatformReceipt?> Purchase(PlatformProduct product, string account) => throw new NotSupportedException();

        public IEnumerable<PlatformReceipt> PendingReceipts(string account) => [];

        public void ConfirmPendingPurchase(PlatformReceipt receipt) { }
    }
}
