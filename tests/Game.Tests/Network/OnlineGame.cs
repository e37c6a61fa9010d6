using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Backend;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Newtonsoft.Json;

namespace Fieldmark.Game.Tests.Network;

/// <summary>The real client and a real backend, on a line between them that the test can cut.</summary>
public sealed class OnlineGame : IDisposable
{
    readonly TemporaryFolder _backendFolder = new();
    readonly TimeSpan _tokenLifetime;
    readonly TimeProvider _backendClock;

    public OnlineGame(
        TimeProvider? clock = null, TimeSpan? tokenLifetime = null, TimeProvider? backendClock = null, string? timeServer = null,
        Action<ContainerBuilder>? replace = null)
    {
        _tokenLifetime = tokenLifetime ?? TimeSpan.FromHours(12);
        _backendClock = backendClock ?? JumpingClock.Common;
        StartBackend();
        Line = new Line(Backend!.GrpcPort);
        NewGame = folder => new TestGame(folder, clock, replace: builder =>
        {
            builder.RegisterInstance<IClusterProvider>(Cluster);
            replace?.Invoke(builder);
        }, configuration: JsonConvert.SerializeObject(
            new { @default = "test", clusters = new { test = new { host = "127.0.0.1", port = Line.Port, timeServer, allowPlaintext = true } } }));
        Game = NewGame(null);
    }

    /// <summary>Starts another client, on a machine whose folder this is, or on a new one. Whoever asks disposes it.</summary>
    public Func<string?, TestGame> NewGame { get; }

    public TestGame Game { get; }

    public Line Line { get; }

    public LocalBackend? Backend { get; private set; }

    public SavedCluster Cluster { get; } = new();

    public T Get<T>() where T : notnull => Game.Get<T>();

    /// <summary>Kills the backend as a crash would: nobody hears a word.</summary>
    public void KillBackend()
    {
        Line.Cut();
        Task.Run(async () => await Backend!.DisposeAsync()).Wait();
        Backend = null;
    }

    /// <summary>Starts the backend again with nobody in it.</summary>
    public void StartEmptyBackend()
    {
        foreach (var file in Directory.GetFiles(_backendFolder.Path, "players.db*"))
            File.Delete(file);
        StartBackend();
    }

    public void StartBackend()
    {
        Backend = TestGame.StartBackend(
            _backendFolder.Path, options => options with { AccessTokenLifetime = _tokenLifetime, Time = _backendClock });
        Line?.Restore(Backend.GrpcPort);
    }

    /// <summary>Makes a new account and signs it in.</summary>
    public string SignIn()
    {
        var secret = NewAccount(Game);
        SignIn(Game, secret);
        return secret;
    }

    /// <summary>Makes an account, and answers the secret that opens it.</summary>
    public static string NewAccount(TestGame game)
    {
        var secret = game.First(game.Get<IAuthApi>().CreateAuthSecret()).AuthSecret;
        game.First(game.Get<IAuthApi>().CreateAccount(secret));
        return secret;
    }

    /// <summary>Signs in to the account that the secret opens.</summary>
    public static void SignIn(TestGame game, string secret)
    {
        var account = game.First(game.Get<IAuthApi>().Login(secret)).RefreshTokens[0];
        game.Get<IRequestAuthentication>().SetRefreshToken(account.RefreshToken, account.AccessToken);
    }

    public void Dispose()
    {
        Game.Dispose();
        Line.Dispose();
        if (Backend != null)
            KillBackend();
        _backendFolder.Dispose();
    }

    /// <summary>Remembers the player's choice of a backend.</summary>
    public sealed class SavedCluster : IClusterProvider
    {
        readonly BehaviorSubject<string?> _cluster = new(null);

        public IObservable<string?> GetCluster() => _cluster.DistinctUntilChanged();

        public void SetCluster(string? cluster) => _cluster.OnNext(cluster);
    }
}
