/*
 * Breaks purchases off at chosen moments and compares what the game shows with what the backend
 * has booked. The game reaches the backend only through two lines, one for calls and one for
 * files, which a test can cut, silence or restore, while CoinsInTheBackend goes round them. A test
 * signs in with Start, breaks the line, and then either carries on with the same game through
 * ComeBack or replaces it through StartAnew. Games started in one test share the client folder and
 * the clock, so a receipt left by one game is found by the next.
 */
using Fieldmark.Backend;
using Fieldmark.Client.Core;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Game.Store.Payment;
using Fieldmark.Game.Tests.Network;
using Fieldmark.Game.Tests.PlayerState;
using Fieldmark.Game.Tests.Rewards;
using Xunit;

namespace Fieldmark.Game.Tests.Store;

/// <summary>Wherever a purchase is broken off, the player has paid and received once, or neither.</summary>
public sealed class InterruptedPurchaseTests : IDisposable
{
    /// <summary>
    /// With Question the call itself is cut off and the backend books nothing. With Answer the
    /// backend does its part, but the game doesn't hear of it.
    /// </summary>
    public enum Lost { Question, Answer }

    const int StartingCoins = 240;

    readonly TemporaryFolder _folder = new();
    readonly LocalBackend _backend;
    /// <summary>
    /// The game is given the ports of these lines instead of the backend's own, so breaking them
    /// needs no change in either.
    /// </summary>
    readonly Line _calls, _files;
    readonly FastClock _clock = new(1);
    /// <summary>
    /// Set by Start and needed by CoinsInTheBackend, which therefore reports on the player whom
    /// Start signed in.
    /// </summary>
    string _token = "";

    public InterruptedPurchaseTests()
    {
        _backend = TestGame.StartBackend(_folder["backend"], options => options with { PastAcademy = true });
        (_calls, _files) = (new Line(_backend.GrpcPort), new Line(_backend.FilePort));
    }

    /// <summary>
    /// The store's file may not exist yet, so that is asked first. A receipt counts as present
    /// while the file names the product for 450 coins.
    /// </summary>
    bool HasReceipt => File.Exists(ReceiptsPath) && File.ReadAllText(ReceiptsPath).Contains("gold_450", StringComparison.Ordinal);

    string ReceiptsPath => Path.Join(_folder["client"], DevelopmentStoreClient.FileName);

    [Theory]
    [InlineData(Lost.Question, false)]
    [InlineData(Lost.Question, true)]
    [InlineData(Lost.Answer, false)]
    [InlineData(Lost.Answer, true)]
    public void A_purchase_for_coins(Lost lost, bool isKilled)
    {
        using var first = Start();
        var cards = first.Cards();
        var buy = first.Choose("Season pack", "120");
        Lose(lost);
        first.Tap(buy);
        first.See("One moment");
        // Without this wait the game could be killed before the backend has booked the purchase,
        // and the case would turn into a lost question. The backend must come to 240 - 120 = 120
        // coins.
        if (lost == Lost.Answer)
            WaitUntilTheBackendSays(StartingCoins - 120, first);

        using var second = isKilled ? StartAnew(first) : null;
        var game = second ?? ComeBack(first);
        if (!isKilled)
        {
            game.See("The server took too long over this. Check whether it worked, and only try again if it didn’t.");
            game.Tap("OK");
        }

        if (lost == Lost.Answer)
            Assert.Equal(5, game.TakeRewards().Count);
        // A lost answer means paid and received: 120 coins and five more cards. A lost question
        // means neither: 240 coins and the old number of cards.
        var expected = lost == Lost.Answer ? (StartingCoins - 120, cards + 5) : (StartingCoins, cards);
        game.StepUntil(() => game.IsHome && (game.Coins(), game.Cards()) == expected, $"Coins and cards of {expected}");
        Assert.Equal(expected.Item1, CoinsInTheBackend());
    }

    [Theory]
    [InlineData(Lost.Question, false)]
    [InlineData(Lost.Question, true)]
    [InlineData(Lost.Answer, false)]
    [InlineData(Lost.Answer, true)]
    public void A_purchase_for_money_that_has_its_receipt(Lost lost, bool isKilled)
    {
        using var first = Start();
        // The line breaks just before the payment is confirmed, so the store can still issue its
        // receipt but redeeming it is disturbed.
        Pay(first, () => Lose(lost));
        first.StepUntil(() => HasReceipt, "The receipt");
        if (lost == Lost.Answer)
            WaitUntilTheBackendSays(StartingCoins + 450, first);

        using var second = isKilled ? StartAnew(first) : null;
        var game = second ?? ComeBack(first);

        // In all four cases the player ends with 240 + 450 = 690 coins. A receipt that the backend
        // has already redeemed must still show its reward, but mustn't be booked twice.
        Assert.Equal(450, Assert.Single(game.TakeRewards()).Amount);
        game.StepUntil(() => !HasReceipt, "The end of the receipt");
        Assert.Equal(StartingCoins + 450, CoinsInTheBackend());
    }

    [Fact]
    public void Purchases_of_two_games_on_one_folder()
    {
        using var first = Start();
        // Launch and not Start, so that _token remains the one that the first game got.
        using var second = Launch();
        second.GoHome();
        second.InStore();
        _calls.Cut();
        foreach (var game in (TestGame[])[first, second])
        {
            Pay(game, static () => { });
            game.StepUntil(() => Logged(game, "Redeeming platform product purchase"));
        }
        // Both games are gone before the third starts, and it finds two unredeemed receipts in the
        // shared folder. Redeeming both gives 240 + 2 × 450 = 1140 coins.
        first.Client.Dispose();
        using var third = StartAnew(second);
        third.StepUntil(() => !HasReceipt, "The end of both receipts");
        Assert.Equal(StartingCoins + 900, CoinsInTheBackend());
    }

    [Fact]
    public void A_purchase_for_money_that_never_got_its_receipt()
    {
        using var game = Start().Expect("platform_product_purchase_failed", "AssetDownloadService");

        // Only the file line is cut, and the payment fails before a receipt is written. Calls
        // still work, so the game can say that nothing was bought.
        Pay(game, _files.Cut);

        game.See("Nothing was bought");
        Assert.False(HasReceipt);
        Assert.Equal(StartingCoins, CoinsInTheBackend());
    }

    [Fact]
    public void A_receipt_waits_for_the_player_who_paid()
    {
        using var game = Start();
        var authentication = game.Get<IRequestAuthentication>();
        // Kept before the other player signs in, since the payer's tokens are needed again at the
        // end.
        var payer = game.First(authentication.AuthTokenChanged)!;
        var other = game.First(game.Get<IAuthApi>().Login(OnlineGame.NewAccount(game))).RefreshTokens[0];
        Pay(game, _calls.Cut);
        game.StepUntil(() => Logged(game, "Redeeming platform product purchase"));

        authentication.SetRefreshToken(other.RefreshToken, other.AccessToken);
        // An attempt that is under way in the payer's name would rightly get through.
        game.StepUntil(() => Logged(game, "no longer signed in"));
        _calls.Restore();
        game.First(game.Get<IAdPackApi>().Claim());
        game.TakeRewards();
        // The other player has only the 12 coins of the claim, 252 in all. Had the waiting receipt
        // been redeemed for him, he would have 450 more.
        game.WaitForCoins(StartingCoins + 12);
        Assert.True(HasReceipt);

        authentication.SetRefreshToken(payer.RefreshToken, payer.AccessToken);
        // The payer gets to 690 without the 12 coins, which stayed with the other account.
        game.WaitForCoins(StartingCoins + 450);
    }

    [Fact]
    public void A_purchase_for_coins_is_not_made_for_the_next_player()
    {
        using var game = Start();
        // The second account must be made while the line is still up, as logging in is itself a
        // call.
        var other = game.First(game.Get<IAuthApi>().Login(OnlineGame.NewAccount(game))).RefreshTokens[0];
        var buy = game.Choose("Season pack", "120");
        _calls.Cut();
        game.Tap(buy);
        game.See("One moment");

        game.Get<IRequestAuthentication>().SetRefreshToken(other.RefreshToken, other.AccessToken);
        _calls.Restore();
        game.StepUntil(() => !game.Get<IStoreService>().PurchaseInProgress);
        game.First(game.Get<IAdPackApi>().Claim());

        // The only reward is that of the claim, so the pack wasn't bought in the new player's name
        // once the line came back.
        Assert.Equal(12, Assert.Single(game.TakeRewards()).Amount);
        game.WaitForCoins(StartingCoins + 12);
    }

    public void Dispose()
    {
        // The lines go before the backend behind them, and the folder goes last because both
        // backend and game keep their data in it.
        _calls.Dispose();
        _files.Dispose();
        Task.Run(async () => await _backend.DisposeAsync()).Wait();
        _folder.Dispose();
    }

    static bool Logged(TestGame game, string text) => game.Log.All.Any(line => line.Contains(text, StringComparison.Ordinal));

    static void Pay(TestGame game, Action before)
    {
        game.Tap(game.Choose("450", "$4.99"));
        // The button is found first, so that whatever "before" breaks can't keep the question from
        // appearing.
        var confirm = game.PlaceOf("Confirm");
        before();
        game.Tap(confirm);
    }

    TestGame Launch()
    {
        var cluster = BackendAddress.OnThisMachine(_calls.Port, _files.Port).Configuration;
        return new TestGame(new GameOptions { DataFolder = _folder["client"], ConfigOverrides = [cluster], SkipTutorial = true }, _clock)
            .Expect("network_error", "request_timed_out", "TimeoutException");
    }

    TestGame Start()
    {
        var game = Launch();
        game.GoHome();
        _token = game.First(game.Get<IRequestAuthentication>().AuthTokenChanged)!.AccessToken!;
        return game.InStore();
    }

    void Lose(Lost lost)
    {
        if (lost == Lost.Question)
            _calls.Cut();
        else
            _calls.SilenceAnswers();
    }

    TestGame StartAnew(TestGame game)
    {
        game.Client.Dispose();
        // The line may still be cut or silenced by Lose, and the new game needs it to sign in.
        _calls.Cut();
        _calls.Restore();
        return Launch();
    }

    /// <summary>The line stays down until the game has given the call up.</summary>
    TestGame ComeBack(TestGame game)
    {
        _calls.Cut();
        // The shared clock runs twenty times as fast so that the call times out sooner. It goes
        // back to 1 once the game is connected, or the later steps would run against hurried
        // time-outs.
        _clock.Speed = 20;
        // Purchases for coins fail in the first of these calls, purchases for money in the second.
        string[] calls = ["PurchaseItem", "RedeemPurchase"];
        game.StepUntil(() => Array.Exists(calls, call => Logged(game, $"StoreApi.{call} has failed.")), "The end of the call");
        _calls.Restore();
        game.StepUntil(() => game.Get<NetworkErrorMonitor>().Now(monitor => monitor.IsConnected), "The line");
        _clock.Speed = 1;
        return game;
    }

    /// <summary>Asks past the line.</summary>
    int CoinsInTheBackend() => Task.Run(async () =>
    {
        // Uses the backend's own port, so it answers even while _calls is cut. The wallet is read
        // from the first message of a new watch.
        using var channel = Grpc.Net.Client.GrpcChannel.ForAddress($"http://127.0.0.1:{_backend.GrpcPort}");
        using var watch = new Games.Corvane.TesselMobilePresentation.V1.FrontendService.FrontendServiceClient(channel)
            .Watch(new(), new Grpc.Core.Metadata { { "zqv-auth", _token } });
        await watch.ResponseStream.MoveNext(CancellationToken.None);
        return watch.ResponseStream.Current.Wallet.Wallet_["GOLD"];
    }).Result;

    void WaitUntilTheBackendSays(int coins, TestGame game) => game.StepUntil(() => CoinsInTheBackend() == coins, "The backend's part");
}
