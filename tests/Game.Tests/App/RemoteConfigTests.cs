/*
 * Plays the backend's part in a real game: the test class is itself the IRemoteConfigApi that the
 * container gets. The game subscribes through WatchRemoteConfig, which counts the call and puts a
 * fresh subject into _watch, and Send pushes a configuration through that subject. The test then
 * checks pairs of the value in force and the number of streams opened so far.
 */
using System.Buffers.Text;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Text;
using Autofac;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Games.Corvane.TesselMobilePresentation.Remoteconfig.V1;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>The layer of the configuration that the backend sends.</summary>
public sealed class RemoteConfigTests : IRemoteConfigApi
{
    /// <summary>
    /// Null while no stream is open, which is how the test sees that the game has let go.
    /// </summary>
    Subject<WatchResponse>? _watch;
    int _opened;

    [Fact]
    public void The_backend_is_listened_to_while_somebody_plays_and_its_last_word_stays_in_force()
    {
        using var game = new TestGame(replace: services => services.RegisterInstance<IRemoteConfigApi>(this));
        var authentication = game.Get<IRequestAuthentication>();
        var alert = 0;
        game.Get<IConfigService>().GetConfig("/match/alertTimeSeconds", typeof(int)).Subscribe(seconds => alert = (int)seconds!);
        // Without a token nothing is opened, and the value is the 10 that holds before the backend
        // has spoken.
        Assert.Equal((10, 0), (alert, _opened));

        authentication.SetRefreshToken("refresh", Token("1"));
        Send("""{"match": {"alertTimeSeconds": 42}}""");
        Assert.Equal((42, 1), (alert, _opened));

        // A pause closes the stream, and the end of it opens a second one. The 42 stays although
        // the new stream has sent nothing.
        game.Runtime.SetPaused(true);
        Assert.Null(_watch);
        game.Runtime.SetPaused(false);
        Assert.Equal((42, 2), (alert, _opened));

        // Every new token opens it anew, and so does a failure.
        authentication.SetRefreshToken("refresh", Token("2"));
        Assert.Equal((42, 3), (alert, _opened));
        _watch!.OnError(new IOException("The line is bad."));
        game.Get<IErrorService>().DismissAllErrors();
        Assert.Equal((42, 4), (alert, _opened));
        Send("""{"match": {"alertTimeSeconds": 7}}""");
        Assert.Equal(7, alert);

        // A backend that sends none has made a mistake, and doesn't mean an empty one.
        _watch!.OnNext(new());
        // The bad answer ends the stream. The fifth is seen once the errors are dismissed, with
        // the 7 still in force.
        Assert.Null(_watch);
        Assert.Contains(game.Log.Exceptions, logged => logged.Contains("invalid_data"));
        game.Get<IErrorService>().DismissAllErrors();
        Assert.Equal((7, 5), (alert, _opened));

        authentication.ClearRefreshToken();
        Assert.Null(_watch);
        Assert.Equal((7, 5), (alert, _opened));
    }

    public IObservable<WatchResponse> WatchRemoteConfig() => Observable.Create<WatchResponse>(observer =>
    {
        _opened++;
        var watch = _watch = new();
        var subscription = watch.Subscribe(observer);
        return () =>
        {
            subscription.Dispose();
            // The next stream may be open before the old one is disposed of, and must not be
            // cleared with it.
            if (_watch == watch)
                _watch = null;
        };
    });

    void Send(string config) => _watch!.OnNext(new() { Config = JsonParser.Default.Parse<Struct>(config) });

    /// <summary>
    /// Three parts with dots between, the middle one Base64Url of JSON. Another player gives
    /// another token.
    /// </summary>
    static string Token(string player) =>
        $"head.{Base64Url.EncodeToString(Encoding.UTF8.GetBytes($$"""{"iat": 1, "exp": 90000, "sub": "{{player}}"}"""))}.signature";
}
