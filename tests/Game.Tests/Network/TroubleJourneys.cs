/*
 * Plays a real game whose backend calls go through a gate, which can be told to refuse them, and
 * checks what the player sees, keeps and pays. The private journeys at the end (a purchase, a
 * trade, a search and so on) take a fail action and call it just before the decisive tap. Most of
 * them then run Recover, which lets the outage last, opens the gate again and returns so that the
 * journey can check its result. The tests differ in the rule they give the gate and in the
 * journeys they send through it. Game, gate and a fake clock are shared by all steps of one test.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Rewards;
using Fieldmark.Game.Tests.Store;
using Fieldmark.Game.Tests.Trading;
using Fieldmark.Game.Trading.Page;
using Fieldmark.Game.Trading.Pieces;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Network;

/// <summary>
/// A server that can't do its part, just when the player has done his. He can go on as soon as it can, what he did is kept or he was
/// told, and nothing happens twice.
/// </summary>
public sealed class TroubleJourneys : IDisposable
{
    const string Slip = "The server slipped", Maintenance = "Mowing the pitch", Token = "zqv-auth";

    static readonly (StatusCode, string)? Expired = (StatusCode.Unauthenticated, "auth_token_expired");

    /// <summary>Longer than anybody in the game waits before he gives up.</summary>
    const int Seconds = 120;

    /// <summary>
    /// Waits that hang on this clock pass as fast as the test can step, so an outage of two minutes
    /// takes no two minutes. Tick moves it with the frames, and Recover adds whole seconds.
    /// </summary>
    readonly FakeTimeProvider _clock = new(JumpingClock.Midweek);
    readonly TestGame _game;
    Gate _gate = null!;

    public TroubleJourneys()
    {
        // The gate can only be made once the backend's port is known, so the callback makes it and
        // hands the game the gate's port instead. That is why the field starts as null although it
        // is set before the constructor ends.
        _game = TestGame.Play(player: Player.Rich, timeProvider: _clock, way: address =>
        {
            _gate = new(address.GrpcPort);
            return address with { GrpcPort = _gate.Port };
        });
        _game.GoHome();
        // Not earlier: files that the game needs at its start would be too late for a clock that is so fast.
        _game.Inside(Tick);
    }

    public void Dispose()
    {
        // The game is disposed of while its calls can get through again, and the gate goes last
        // because the game's connection runs through it.
        _gate.Recover();
        _game.Dispose();
        _gate.Dispose();
    }

    [Fact]
    public void An_internal_error_is_told_by_a_notice_and_passes()
    {
        // Journeys with an optional parameter need a lambda to fit the delegate. Search stands
        // last because it ends in a match and not in the menus where the others begin.
        Action<Action>[] moments =
            [fail => EditDeck(fail), BuyForCoins, fail => BuyForMoney(fail), OpenPack, Trade, Order, fail => Search(fail, () => Recover())];
        foreach (var moment in moments)
        {
            moment(() => Fail(StatusCode.Internal, "internal_error"));
            // Without this wait the next journey could take the old notice for its own.
            _game.StepUntil(() => !_game.Shows(Slip), "The end of the notice");
        }
    }

    [Fact]
    public void The_notice_stays_for_as_long_as_slow_answers_fail_and_ends_with_the_first_success()
    {
        // The request below answers three seconds after it was asked, with an error while
        // isFailing holds. The variable due keeps the clock's ticks at which the present answer
        // falls due.
        var (isFailing, isDone, due) = (true, false, 0L);
        var requests = _game.Get<RequestProvider>();
        requests.UnaryRequest(_ => new AsyncUnaryCall<Empty>(
            Answer(), Task.FromResult(new Metadata()), () => Status.DefaultSuccess, () => [], () => { }), RequestType.Authenticated)
            .Subscribe(_ => isDone = true);
        // Twenty seconds give the first failures time to bring up the notice. After that it is
        // checked at each of sixty seconds, so a gap between two attempts would show.
        Pass(20);
        for (var second = 0; second < 60; second++)
        {
            Pass(1);
            Assert.True(_game.Shows(Slip), $"Gone after {second} seconds more");
        }
        isFailing = false;
        while (!isDone)
            Pass(1);
        Pass(1);
        Assert.False(_game.Shows(Slip));

        void Pass(int seconds)
        {
            // The test's own steps wait for every answer; these only while it is on its way, however busy the machine is.
            for (var i = 0; i < seconds * 10; i++)
            {
                _game.Runtime.Step(0.1);
                // Before the due time there is nothing to wait for. From then on the step lasts
                // until the request counts as answered, because the continuation runs in real time
                // and not on the fake clock.
                _game.Hear(() => _clock.GetUtcNow().UtcTicks < due || requests.Unanswered == 0, "The answer");
            }
        }

        async Task<Empty> Answer()
        {
            var work = Task.Delay(TimeSpan.FromSeconds(3), _clock);
            due = _clock.GetUtcNow().AddSeconds(3).UtcTicks;
            await work;
            return isFailing ? throw new RpcException(new Status(StatusCode.Internal, "")) : new Empty();
        }
    }

    [Fact]
    public void Whoever_leaves_the_market_says_so_and_lets_the_backend_end_the_search()
    {
        const string search = "SearchSellOrders";
        _game.OpenMarket(TradingTab.Buy);
        _game.See<TradingCardViewModel>();
        Assert.Equal(1, _gate.CountOpen(search));
        _game.Tap("Home");
        _game.Hear(() => _gate.CountOpen(search) == 0, "The end of the search");
        // A search that ended because the connection was cut would also bring the count to zero,
        // so the gate is asked about that as well.
        Assert.DoesNotContain(_gate.BrokenOff, call => call.EndsWith(search));
    }

    [Fact]
    public void Whoever_slept_longer_than_his_sign_in_lasts_finds_the_market_and_a_match()
    {
        Action<Action>[] moments = [Visit, fail => Search(fail)];
        foreach (var moment in moments)
            moment(() =>
            {
                // The token is read when the moment comes, because the match search must expire
                // the one that the market visit obtained. Calls with a newer token pass, so a
                // single refresh is enough to go on.
                var token = _game.First(_game.Get<IRequestAuthentication>().AuthTokenChanged)!.AccessToken;
                _gate.Fail(call => call.Headers[Token] == token ? Expired : null);
            });

        void Visit(Action fail)
        {
            fail();
            _game.OpenMarket(TradingTab.Buy);
            _game.See<TradingCardViewModel>();
            _game.Get<INavigationService>().PushState("/frontend");
            _game.Settle();
        }
    }

    [Fact]
    public void A_server_that_takes_no_sign_in_at_all_is_asked_again_with_pauses()
    {
        // Here a new token doesn't help, since the rule looks for the header and not for its
        // value.
        BuyForCoins(() => _gate.Fail(call => call.Headers.ContainsKey(Token) ? Expired : null));
        // Two attempts prove that it goes on asking. At most 60 in an outage of 120 seconds means
        // that they lie two seconds or more apart on average.
        Assert.InRange(_game.Log.All.Count(line => line.Contains("Attempting to refresh access token")), 2, Seconds / 2);
    }

    [Fact]
    public void Maintenance_is_told_once_and_what_the_player_did_counts_afterwards()
    {
        _game.Expect("generic_maintenance_mode", "network_error");
        EditDeck(() => CloseAt("UpsertDeck"), Maintenance);
        BuyForMoney(() => CloseAt("RedeemPurchase"), Maintenance);

        // A purchase that was not made before the new start isn't made behind the player's back either.
        var before = (_game.Coins(), _game.Cards());
        var buy = _game.InStore().Choose("Season pack", "120");
        CloseAt("PurchaseItem");
        _game.Tap(buy);
        Recover(Maintenance);
        _game.StepUntil(() => _game.IsHome, "Home");
        _game.Step(5);
        _game.WaitForWhatTheBackendHas();
        Assert.Equal(before, (_game.Coins(), _game.Cards()));

        // Earlier its screen would keep him from doing anything.
        void CloseAt(string name)
        {
            var isClosed = false;
            // The rule latches: calls pass until one whose path ends with the name, and that one
            // and all after it are refused. With "UpsertDeck" the deck screen can still load, and
            // the closure begins with the saving.
            _gate.Fail(call =>
                (isClosed |= call.Path.Value!.EndsWith(name)) ? (StatusCode.FailedPrecondition, "generic_maintenance_mode") : null);
        }
    }

    [Fact]
    public void A_game_that_has_become_too_old_plays_its_match_to_the_end()
    {
        Search(() => { });
        Fail(StatusCode.FailedPrecondition, "client_version_error");
        _game.Expect("client_version_error");
        // More than five mentions in the log show that the client kept trying during the match,
        // and the next check that none of them became a logged exception. The screen about the new
        // version comes only after the way back to the menu.
        _game.StepUntil(() => _game.Log.All.Count(line => line.Contains("client_version_error")) > 5, "Some attempts");
        Assert.DoesNotContain(_game.Log.Exceptions, logged => logged.Contains("client_version_error"));
        _game.Get<INavigationService>().PushState("/frontend");
        _game.See("Time for new boots");
    }

    /// <summary>The clock goes as the game does, and stands still with it.</summary>
    async Task Tick()
    {
        while (true)
        {
            await _game.Runtime.Frames.Next();
            // He has something to say whenever a pack holds one of the best cards.
            _game.HearTheManager();
            _clock.Advance(TimeSpan.FromSeconds(_game.Runtime.Time.UnscaledDelta));
        }
    }

    void Fail(StatusCode status, string code) => _gate.Fail(_ => (status, code));

    void Recover(string told = Slip)
    {
        // The message must be there before the outage is drawn out and still be there at its end.
        // Each round adds a second to what Tick adds, so at least 120 seconds pass on the clock.
        _game.See(told);
        for (var second = 0; second < Seconds; second++)
        {
            _game.Step();
            _clock.Advance(TimeSpan.FromSeconds(1));
        }
        Assert.True(_game.Shows(told));
        _gate.Recover();
        // After maintenance the player may have to start again. In that case the journey goes on
        // only when a player id is there, since an empty one means that nobody is signed in yet.
        if (!_game.Shows("Start again"))
            return;
        _game.Tap("Start again");
        _game.First(_game.Get<IProfileService>().PlayerId.Where(id => !string.IsNullOrEmpty(id)));
    }

    void EditDeck(Action fail, string told = Slip)
    {
        var (deck, before) = (_game.StarterDeck(), _game.Kept.Decks);
        _game.OpenCards("Decks");
        fail();
        _game.Tap(_game.TileOf(deck[1], isSmall: true).Action());
        _game.OpenTab("View");
        Recover(told);
        // Card ids are sorted on both sides, so their order in the saved deck doesn't matter.
        // Afterwards the former decks are put back for whatever follows in the same game.
        _game.StepUntil(() => _game.Kept.Decks.Any(kept => kept.CardIds.Order().SequenceEqual(deck.Except([deck[1]]).Order())), "The deck");
        _game.Change(player => player with { Decks = before });
    }

    void BuyForCoins(Action fail)
    {
        var (coins, cards) = (_game.Coins(), _game.Cards());
        var buy = _game.InStore().Choose("Season pack", "120");
        fail();
        _game.Tap(buy);
        Recover();
        Assert.Equal(5, _game.TakeRewards().Count);
        // One pack costs 120 coins and holds five cards. A retry that bought twice would take 240
        // and bring ten.
        _game.StepUntil(() => (_game.Coins(), _game.Cards()) == (coins - 120, cards + 5), "One pack");
    }

    void BuyForMoney(Action fail, string told = Slip)
    {
        var coins = _game.Coins();
        _game.Tap(_game.InStore().Choose("450", "$4.99"));
        // The button's place is looked up before the failure starts, so that nothing but the tap
        // lies between the two.
        var confirm = _game.PlaceOf("Confirm");
        fail();
        _game.Tap(confirm);
        Recover(told);
        Assert.Equal(450, Assert.Single(_game.TakeRewards()).Amount);
        _game.WaitForCoins(coins + 450);
    }

    void OpenPack(Action fail)
    {
        _game.First(_game.Get<IFreePackApi>().Claim());
        _game.See("Open all");
        fail();
        _game.TakeRewards();
        Recover();
        _game.StepUntil(() => _game.IsHome);
        _game.Step(3);
        // A pack that was opened during the outage must not be offered a second time once the
        // player is home.
        Assert.False(_game.Shows("Open all"));
    }

    void Trade(Action fail)
    {
        _game.OpenMarket(TradingTab.Buy);
        _game.Tap(_game.See<TradingCardViewModel>());
        var (coins, price) = (_game.Coins(), _game.Offers()[0].Price);
        var buy = _game.PlaceOf($"Buy for {price}");
        fail();
        _game.Tap(buy);
        Recover();
        _game.WaitForCoins(coins - price);
        _game.Get<INavigationService>().PushState("/frontend");
        _game.Settle();
    }

    void Order(Action fail)
    {
        var card = _game.StarterDeck()[1];
        _game.Give(card, printable: 6);
        _game.Get<ILocalGameDataService>().SetShippingCountry("PT");
        _game.OpenCards("Print");
        for (var i = 0; i < 6; i++)
            _game.Get<ICardPrintingService>().AddToBasket(card);
        _game.Tap(_game.Named("Basket"));
        _game.CheckOut();
        // The failure starts after the checkout, so it is the approval in the browser that meets
        // it. Payment follows the recovery, and exactly one order may be kept.
        fail();
        _game.AnswerInBrowser("approve");
        Recover();
        _game.Tap("Pay");
        _game.Tap("OK");
        Assert.Single(_game.Kept.PrintOrders);
        _game.Settle();
    }

    void Search(Action fail, Action? wait = null)
    {
        _game.Get<INavigationService>().PushState("/frontend/deck-selection", new() { { "MatchType", MatchType.Training } });
        var search = _game.PlaceOf("Find match");
        fail();
        _game.Tap(search);
        // With a wait the outage is sat through before the match is expected. Without one the
        // client has to get into the match by itself, as after an expired token.
        wait?.Invoke();
        _game.StepUntil(() => _game.Runtime.Scenes.Active?.Name == "Match", "The match");
    }
}
