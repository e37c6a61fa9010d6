/*
 * Breaks what lies between client and backend and checks which calls are made again, which fail
 * with which code, and what the player gets to read. Tests of the whole game create an OnlineGame,
 * disturb it through KillBackend or its Line, and step it until a condition holds. The tests of
 * single failures send one ping through an HttpMessageHandler made for the purpose and look at how
 * RequestException.From sorts the result. A FakeTimeProvider, where one is used, moves only when
 * it is advanced, so clock and game have to be moved together, as StepUntil does.
 */
using System.Net;
using System.Reactive.Linq;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Engine;
using Fieldmark.Game.Tests.PlayerState;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Grpc.Net.Client;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Network;

/// <summary>What becomes of streams, calls and the screen when something between client and backend goes wrong.</summary>
public sealed class ConnectionTests
{
    [Fact]
    public void Streams_and_calls_survive_a_restart_of_the_backend()
    {
        using var online = new OnlineGame();
        online.Play();
        online.KillBackend();
        online.Game.Step();
        // Begun while nobody is there to hear it.
        var isRenamed = false;
        // No error handler is given, so an error would be thrown instead of passing unnoticed; the
        // call has to outlast the restart.
        using var call = online.Get<IProfileApi>().SetDisplayName("Back Again").Subscribe(_ => isRenamed = true);
        online.Game.Step();
        online.StartBackend();

        online.Game.StepUntil(() => isRenamed, "The answer");
        // The answer belongs to the call, the new name to the profile stream, so this shows that
        // the stream has come back as well.
        online.Game.StepUntil(() => online.Game.Now(state => state.OnProfileChanged)?.DisplayName == "Back Again", "The new name");
    }

    [Fact]
    public void A_game_that_starts_without_a_backend_says_so_and_goes_on_by_itself()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var online = new OnlineGame(clock);
        online.KillBackend();
        online.Game.Inside(online.Game.Runtime.Texts.Initialise);
        string? secret = null;
        online.Get<IAuthApi>().CreateAuthSecret().UseErrorService(online.Get<IErrorService>(), retry: true)
            .Subscribe(answer => secret = answer.AuthSecret);
        // Each round passes 100 milliseconds of the clock, to reach the message soon. Once the
        // backend is there, the default of 5 gives real connections time to be made before limits
        // run out.
        StepUntil(online, clock, () => online.Game.Shows("No connection"), speed: 100);
        online.StartBackend();
        StepUntil(online, clock, () => secret != null && !online.Game.Shows("No connection") && !online.Game.Shows("Reconnecting"));
    }

    /// <summary>
    /// Lets time pass a few times as fast as it does. At more than that, the limits on calls are over before a busy machine has made them.
    /// </summary>
    static void StepUntil(OnlineGame online, FakeTimeProvider clock, Func<bool> condition, double speed = 5) => online.Game.StepUntil(() =>
    {
        // With a speed of 5, at least one real millisecond goes with five of the clock, because of
        // the sleep, which also leaves the processor to the threads that carry the calls.
        clock.Advance(TimeSpan.FromMilliseconds(speed));
        Thread.Sleep(1);
        return condition();
    });

    [Fact]
    public void A_machine_that_changes_networks_is_connected_again_within_seconds()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var online = new OnlineGame(clock);
        online.Play();
        online.Line.Strand();
        var isRenamed = false;
        // Retry subscribes again after each error without limit, so the test doesn't depend on
        // which attempt gets through.
        online.Get<IProfileApi>().SetDisplayName("On the Train").Retry().Subscribe(_ => isRenamed = true);
        for (var second = 0; second < 10; second++)
        {
            clock.Advance(TimeSpan.FromSeconds(1));
            online.Game.Step();
        }
        // Streams come back in their own time, which may be later than the answer.
        StepUntil(online, clock, () => isRenamed && online.Game.Now(state => state.OnProfileChanged)?.DisplayName == "On the Train");
    }

    /// <summary>A proxy without its backend does this, and so does the wireless network of a hotel.</summary>
    [Fact]
    public void A_line_that_drops_every_new_connection_for_a_while_can_be_used_again()
    {
        using var online = new OnlineGame();
        // This client sits directly on the game's channel, so its calls end in a bare
        // RpcException, and the channel tried here is the one the game goes on with afterwards.
        var auth = new AuthService.AuthServiceClient(online.Get<IRequestSettings>().Now(settings => settings.ApiSettings).Channel);
        online.Line.Cut();
        // Calls have to meet connections at the moment of their end, so there are many, from many threads and without the usual pauses.
        var failures = Task.WhenAll(Enumerable.Range(0, 8).Select(_ => Task.Run(async () =>
        {
            // Eight tasks with 250 calls each make 2000, and each call must end as unanswered.
            for (var call = 0; call < 250; call++)
                Assert.True(
                    RequestException.IsUnanswered(await Assert.ThrowsAsync<RpcException>(() => auth.PingAsync(new()).ResponseAsync)));
        })));
        online.Game.StepUntil(() => failures.IsCompleted, "The end of every call");
        // A failed assertion inside a task also completes it, so it would go unnoticed if the
        // exception weren't looked at here.
        Assert.Null(failures.Exception);
        online.Line.Restore();
        online.Play();
    }

    /// <summary>
    /// The connection's task is never completed; the cancellation after 10 milliseconds is what
    /// ends the attempt.
    /// </summary>
    [Fact]
    public Task A_connection_that_never_comes_about_is_no_refusal() => IsNoRefusal(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromMilliseconds(10),
        ConnectCallback = async (_, cancellation) => await new TaskCompletionSource<Stream>().Task.WaitAsync(cancellation),
    });

    [Fact]
    public Task An_answer_that_ends_without_a_status_is_no_refusal() => IsNoRefusal(new Silent());

    static async Task IsNoRefusal(HttpMessageHandler line)
    {
        var failure = await FailureOn(line);
        Assert.Equal((ErrorCodes.NetworkError, FailureKind.Unanswered), (failure.ErrorCode, failure.Kind));
    }

    /// <summary>
    /// Something did answer here, so the kind must be Refused and not Unanswered, the kind for
    /// calls whose outcome never arrived.
    /// </summary>
    [Fact]
    public async Task An_answer_that_cant_be_read_is_not_asked_for_again()
    {
        var failure = await FailureOn(new Garbled());
        Assert.Equal((ErrorCodes.InvalidData, FailureKind.Refused), (failure.ErrorCode, failure.Kind));
    }

    /// <summary>
    /// The handler decides the fate of the request, so nothing has to listen at the address.
    /// HttpClient disposes the handler along with itself, so each call of this method needs a new
    /// one.
    /// </summary>
    static async Task<RequestException> FailureOn(HttpMessageHandler line)
    {
        using var client = new HttpClient(line);
        using var channel = GrpcChannel.ForAddress("http://127.0.0.1", new() { HttpClient = client });
        return RequestException.From(await Assert.ThrowsAsync<RpcException>(() =>
            new AuthService.AuthServiceClient(channel).PingAsync(new(), new CallOptions()).ResponseAsync));
    }

    /// <summary>Answers with a message that no schema allows.</summary>
    sealed class Garbled : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            byte[] message = [0, 0, 0, 0, 1, 0xff];
            var answer = new HttpResponseMessage { Version = HttpVersion.Version20, Content = new ByteArrayContent(message) };
            answer.Content.Headers.ContentType = new("application/grpc");
            // The status reports success, so the failure can come only from reading the message.
            answer.TrailingHeaders.Add("grpc-status", "0");
            return Task.FromResult(answer);
        }
    }

    /// <summary>
    /// The claim reaches the backend but its answer is held back. Cutting and restoring the line
    /// ends the old connection, the client sends the call again, and the backend must recognise it:
    /// a second claim would be refused with pack_not_ready, which is what the last lines show for a
    /// new call.
    /// </summary>
    [Fact]
    public void A_call_whose_answer_got_lost_is_carried_out_once()
    {
        using var online = new OnlineGame();
        online.SignIn();
        online.Line.SilenceAnswers();
        bool isClaimed = false;
        Exception? failure = null;
        using var call = online.Get<IFreePackApi>().Claim().Subscribe(_ => isClaimed = true, e => failure = e);
        // FreePackFrom asks the backend itself, so the wait ends when the claim has taken effect
        // there, though the client knows nothing of it.
        online.Game.StepUntil(() => FreePackFrom(online) > JumpingClock.Midweek.AddHours(10), "The backend's part");
        Assert.False(isClaimed);

        online.Line.Cut();
        online.Line.Restore();
        online.Game.StepUntil(() => isClaimed || failure != null, "The answer");
        Assert.Null(failure);
        // Another call of the same kind is another claim.
        var second = online.Game.First(online.Get<IFreePackApi>().Claim().Materialize());
        Assert.Equal("pack_not_ready", ((RequestException)second.Exception!).ErrorCode);
    }

    /// <summary>What the backend itself says, past the line.</summary>
    static DateTime FreePackFrom(OnlineGame online)
    {
        AuthToken? token = null;
        // Disposed at once, so this relies on the current token being delivered during Subscribe;
        // otherwise token would still be null below.
        online.Get<IRequestAuthentication>().AuthTokenChanged.Subscribe(now => token = now).Dispose();
        // The work runs on a pool thread, so blocking on Result doesn't hold up the continuations
        // of the awaits inside.
        return Task.Run(async () =>
        {
            using var channel = GrpcChannel.ForAddress($"http://127.0.0.1:{online.Backend!.GrpcPort}");
            using var watch = new FrontendService.FrontendServiceClient(channel)
                .Watch(new(), new Metadata { { "zqv-auth", token!.AccessToken! } });
            await watch.ResponseStream.MoveNext(CancellationToken.None);
            return watch.ResponseStream.Current.FreePackStatus.OpenableFrom.ToDateTime();
        }).Result;
    }

    [Fact]
    public void A_screen_covers_the_game_for_as_long_as_the_backend_is_silent()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var online = new OnlineGame(clock);
        online.Play();
        var connected = new List<bool>();
        online.Get<NetworkErrorMonitor>().IsConnected.Subscribe(connected.Add);

        online.Line.Silence();
        var asked = clock.GetUtcNow();
        online.Game.StepUntil(() =>
        {
            // An answer that was already under way shows that the line was up, so ask again.
            if (online.Get<NetworkErrorMonitor>().IsAnswering)
            {
                // The 5 seconds are measured from the last call made while nothing else was
                // outstanding, so each new call restarts the measurement.
                asked = clock.GetUtcNow();
                online.Get<IProfileApi>().SetDisplayName("Unheard").Subscribe(_ => { }, _ => { });
            }
            Wait(0.1);
            return online.Game.Shows("Reconnecting");
        }, "The screen");
        // Time moves by 0.1 seconds per round, so the moment is known only to about that; hence
        // the tolerance of 0.2.
        Assert.Equal(5, (clock.GetUtcNow() - asked).TotalSeconds, 0.2);
        for (var i = 0; i < 3; i++)
            Wait(5);
        Assert.True(online.Game.Shows("No connection"));
        Assert.All(Stamps(), stamp => Assert.True(stamp > 0));
        online.Game.Step(1);
        online.Game.SavePicture("journey-connection-lost");
        online.Line.Restore();
        online.Game.Tap("Try again");
        StepUntil(online, clock, () => !online.Game.Shows("Reconnecting") && !online.Game.Shows("No connection"));
        Assert.Equal([true, false, true], connected);
        // Index 1 is LastPingTimestamp, which was above 0 during the silence and has to be back at
        // 0 once the line answers.
        Assert.Equal(0, Stamps()[1]);

        // The end of the old connection may reach this call, which is then made again after a pause.
        online.Get<IProfileApi>().SetDisplayName("Heard").Subscribe();
        StepUntil(online, clock, () => online.Game.Now(state => state.OnProfileChanged)?.DisplayName == "Heard");

        float[] Stamps()
        {
            var monitor = online.Get<NetworkErrorMonitor>();
            return [monitor.Now(it => it.LastActionTimestamp), monitor.Now(it => it.LastPingTimestamp)];
        }

        void Wait(double seconds)
        {
            clock.Advance(TimeSpan.FromSeconds(seconds));
            online.Game.Step();
        }
    }

    [Fact]
    public void Whoever_plays_at_a_friends_hears_after_a_minute_that_the_backend_may_have_moved()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var online = new OnlineGame(clock, timeServer: "127.0.0.1:9");
        online.Play();
        online.Line.Cut();
        online.Get<IAuthApi>().Ping(RequestType.Unauthenticated).Subscribe(_ => { }, _ => { });
        // Host, port of the line and port of the time server: with the line on port 5000 the text
        // would end in :5000:9.
        var address = $"127.0.0.1:{online.Line.Port}:9";
        // After 40 seconds the loss is reported but the address isn't mentioned yet; from there
        // the clock goes on in small rounds until it is.
        for (var seconds = 0; seconds < 40; seconds++)
            Wait();
        Assert.True(online.Game.Shows("No connection") && !online.Game.Shows(address));
        StepUntil(online, clock, () => online.Game.Shows(address));
        online.Game.Step(1);
        online.Game.SavePicture("journey-friend-moved");

        void Wait()
        {
            clock.Advance(TimeSpan.FromSeconds(1));
            online.Game.Step();
        }
    }

    /// <summary>As when the player looks at an offer and turns away from it, while something else still has to be saved.</summary>
    [Fact]
    public void A_call_that_is_given_up_takes_no_other_along()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var game = new TestGame(timeProvider: clock);
        game.Inside(game.Runtime.Texts.Initialise);
        var monitor = game.Get<NetworkErrorMonitor>();
        // The monitor is fed by hand. Withdrawing "offer" must leave "save" waiting, so
        // IsAnswering stays false and the screen still comes after five seconds.
        monitor.TickLastActionTimestamp("save");
        monitor.TickLastActionTimestamp("offer");
        monitor.Withdraw("offer");
        Assert.False(monitor.IsAnswering);
        clock.Advance(TimeSpan.FromSeconds(5));
        game.StepUntil(() => game.Shows("Reconnecting"), "The screen");
    }

    [Fact]
    public void A_single_call_that_is_never_answered_ends_in_words()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var online = new OnlineGame(clock);
        online.Play();
        online.Get<IRequestProvider>().UnaryRequest(_ => new AsyncUnaryCall<Empty>(
            new TaskCompletionSource<Empty>().Task, Task.FromResult(new Metadata()), () => Status.DefaultSuccess, () => [], () => { }),
                RequestType.Authenticated)
            .UseErrorService(online.Get<IErrorService>(), retry: false).Subscribe();
        // Others are.
        online.Game.First(online.Get<IAuthApi>().Ping(RequestType.Unauthenticated));
        // The ping before this was answered, so the line counts as up. At 15 seconds the single
        // call fails with its own message, and the screen for a lost line stays away.
        clock.Advance(TimeSpan.FromSeconds(15));
        online.Game.StepUntil(() => online.Game.Shows("No answer"), "The message");
        Assert.False(online.Game.Shows("Reconnecting"));
    }

    /// <summary>
    /// While "No connection" covers the game, the failure isn't announced; its message waits until
    /// the line is back.
    /// </summary>
    [Fact]
    public void What_a_player_asked_for_on_a_lost_line_is_told_to_have_failed_once_that_is_back()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var online = new OnlineGame(clock);
        online.Play();
        online.Line.Cut();
        online.Game.Inside(() =>
            online.Get<IProfileApi>().SetDisplayName("Unheard").UseErrorService(online.Get<IErrorService>(), retry: false).Subscribe());
        StepUntil(online, clock, () => online.Game.Shows("No connection"), speed: 100);
        Assert.False(online.Game.Shows("No answer"));
        online.Line.Restore();
        StepUntil(online, clock, () => online.Game.Shows("No answer"));
    }

    [Fact]
    public void A_reason_reaches_the_caller_whatever_status_it_comes_with()
    {
        using var online = new OnlineGame();
        online.Play();
        (StatusCode, string)[] refusals =
        [
            (StatusCode.Internal, "payment_declined"), (StatusCode.Unknown, "payment_declined"),
            (StatusCode.Unauthenticated, "invalid_id_token"),
        ];
        foreach (var (status, code) in refusals)
        {
            // The function throws in place of a call, so the client sees a status with an
            // error_code in its metadata. The code must win: Internal with "payment_declined" is
            // reported as payment_declined, not as a general internal error.
            var answer = online.Game.First(online.Get<IRequestProvider>().UnaryRequest<Empty>(
                _ => throw new RpcException(new Status(status, ""), new Metadata { { "error_code", code } }), RequestType.Authenticated)
                .Materialize());
            Assert.Equal(code, ((RequestException)answer.Exception!).ErrorCode);
        }
    }

    [Fact]
    public void No_answer_comes_before_its_subscription_is_there()
    {
        using var online = new OnlineGame();
        // The answer is complete before anybody subscribes. It still may arrive only in a later
        // step of the game and not during Subscribe, where the caller's variable isn't assigned
        // yet.
        var call = online.Get<IRequestProvider>().UnaryRequest(_ => new AsyncUnaryCall<Empty>(
            Task.FromResult(new Empty()), Task.FromResult(new Metadata()), () => Status.DefaultSuccess, () => [], () => { }),
                RequestType.Unauthenticated);
        // The other thread has to overtake this one, which it seldom does.
        for (var i = 0; i < 5000; i++)
        {
            var isAnswered = false;
            using var subscription = call.Subscribe(_ => isAnswered = true);
            Assert.False(isAnswered);
            online.Game.StepUntil(() => isAnswered);
        }
    }

    [Fact]
    public void Calls_with_an_expired_token_share_a_new_one_and_go_on()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        // The clock goes to the backend, which counts the access token as expired after 13 hours,
        // while hardly any time has passed for the client.
        using var online = new OnlineGame(backendClock: clock);
        online.Play();
        clock.Advance(TimeSpan.FromHours(13));
        var answers = 0;
        online.Get<IProfileApi>().SetDisplayName("Late").Subscribe(_ => answers++);
        online.Get<IAuthApi>().GetLinksForUser().Subscribe(_ => answers++);
        online.Get<IAuthApi>().Ping(RequestType.AwaitAuthentication).Subscribe(_ => answers++);
        online.Game.StepUntil(() => answers == 3, "All answers");
        online.Game.StepUntil(() => online.Game.Now(state => state.OnProfileChanged)?.DisplayName == "Late", "The new name");
        // Three calls meet the expired token, but one line in the log means one refresh that they
        // share.
        Assert.Single(online.Game.Log.All, line => line.Contains("Attempting to refresh access token"));
    }

    [Fact]
    public void What_one_player_has_asked_for_never_happens_to_the_next_one()
    {
        using var online = new OnlineGame();
        var other = online.Game.First(online.Get<IAuthApi>().Login(OnlineGame.NewAccount(online.Game))).RefreshTokens[0];
        online.Play();
        Exception? failure = null;
        // The three steps run within one Inside. Without an access token the call has to wait, and
        // before it can leave, the tokens of another player are set; it must then fail instead of
        // going out in the other player's name.
        online.Game.Inside(() =>
        {
            online.Get<IRequestAuthentication>().ClearAccessToken();
            var call = online.Get<IProfileApi>().SetDisplayName("Somebody Else").Subscribe(_ => { }, e => failure = e);
            online.Get<IRequestAuthentication>().SetRefreshToken(other.RefreshToken, other.AccessToken);
            return call;
        });
        online.Game.StepUntil(() => failure != null, "The end of the call");
        // The claim shows that the new player's session works, so the name is unchanged because
        // the call was dropped and not because nothing got through.
        online.Game.First(online.Get<IFreePackApi>().Claim());
        Assert.NotEqual("Somebody Else", online.Game.First(online.Get<IAuthApi>().GetLinksForUser()).DisplayName);
    }

    [Fact]
    public void A_player_whom_the_backend_no_longer_knows_signs_in_anew_once()
    {
        using var online = new OnlineGame();
        online.Play();
        var places = new List<string>();
        online.Get<INavigationService>().OnLocationChanged += (url, _) => places.Add(url.AbsolutePath);

        online.KillBackend();
        online.StartEmptyBackend();
        online.Game.StepUntil(() => online.Game.Shows("Please sign in again"), "The message");
        Assert.Empty(places);
        online.Game.Tap("Start again");
        online.Game.Step(10);
        Assert.Equal(["/init"], places);
        Assert.False(online.Game.Shows("Please sign in again"));
    }

    [Fact]
    public void A_refused_call_is_tried_again_only_after_the_player_has_read_why()
    {
        using var online = new OnlineGame(replace: services =>
            services.RegisterScene("Behind", () => new SceneObject("Behind"), "/behind"));
        online.Play();
        online.Get<INavigationService>().PushState("/behind");
        var attempts = 0;
        // Defer runs its body at each subscription, so attempts counts the retries as well as the
        // first call.
        using var call = Observable.Defer(() =>
        {
            attempts++;
            return online.Get<ICodesApi>().RedeemCode("NO SUCH CODE");
        }).UseErrorService(online.Get<IErrorService>(), retry: true).Subscribe();
        online.Game.StepUntil(() => online.Game.Shows("Unknown code"), "The popup");
        // Twenty seconds without a tap must not cause a retry; the popup's OK does.
        online.Game.Step(20);
        Assert.Equal(1, attempts);
        online.Game.Tap("OK");
        online.Game.StepUntil(() => attempts == 2, "The second attempt");
    }

    [Fact]
    public void No_secret_and_no_token_gets_into_the_log()
    {
        using var online = new OnlineGame();
        var secrets = new List<string> { online.Play() };
        // Each token adds two entries, the refresh token filling in for a missing access token.
        // With the one secret from Play, the count of 7 awaited below is reached at the third
        // token: 1 + 3 × 2.
        online.Get<IRequestAuthentication>().AuthTokenChanged.Where(token => token != null)
            .Subscribe(token => secrets.AddRange([token!.RefreshToken, token.AccessToken ?? token.RefreshToken]));
        online.Get<IRequestAuthentication>().ClearAccessToken();
        online.Game.StepUntil(() => secrets.Count >= 7, "A new token");
        online.Get<IStoreApi>().RedeemPurchase("Linux", "a receipt worth money"u8.ToArray())
            .UseErrorService(online.Get<IErrorService>(), false).Subscribe();
        online.Get<IAuthApi>().LoginWithOIDC("an identity").UseErrorService(online.Get<IErrorService>(), false).Subscribe();
        online.Get<IRequestAuthentication>().SetRefreshToken("a refresh token", "not.a.token");
        // Both refusals must be in the log before it is searched, otherwise the search could run
        // before the lines in question are written.
        online.Game.StepUntil(() =>
            online.Game.Log.All.Count(line => line.Contains("receipt_invalid") || line.Contains("invalid_id_token")) >= 2, "Both refusals");
        // Without a token every call would wait for ever.
        online.Game.StepUntil(() => online.Game.Shows("Please sign in again"), "The way on");
        Assert.DoesNotContain(online.Game.Log.All, line =>
            secrets.Concat(["worth money", "an identity", "a refresh token", "not.a.token"]).Any(line.Contains));
    }

    /// <summary>A proxy that has lost its backend while it was passing on what that said.</summary>
    sealed class Silent : HttpMessageHandler
    {
        /// <summary>
        /// The answer has the content type of a gRPC answer but neither a message nor a
        /// grpc-status, so the client can't tell how the call ended.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation) => Task.FromResult(
            new HttpResponseMessage
            {
                Version = HttpVersion.Version20, RequestMessage = request,
                Content = new ByteArrayContent([]) { Headers = { ContentType = new("application/grpc") } },
            });
    }
}
