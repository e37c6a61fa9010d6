using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Players;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Time.Testing;

namespace Fieldmark.Backend.Tests;

/// <summary>A backend in a folder of its own, with a clock that only moves when told to.</summary>
public sealed class TestBackend : IAsyncDisposable
{
    readonly TemporaryFolder _folder = new();
    readonly JumpingClock _clock;
    LocalBackend? _backend;

    TestBackend() => _clock = new(Time);

    public string Folder => _folder.Path;

    // A Wednesday in the middle of a season, a cup and a week.
    public FakeTimeProvider Time { get; } = new(JumpingClock.Midweek);

    /// <summary>What the backend takes for the present.</summary>
    public DateTimeOffset Now => _clock.GetUtcNow();

    public LocalBackend Running => _backend!;

    public bool MatchPauses { get; private init; }

    ILoggerProvider? Log { get; init; }

    public static async Task<TestBackend> Start(bool matchPauses = true, ILoggerProvider? log = null)
    {
        var test = new TestBackend { MatchPauses = matchPauses, Log = log };
        await test.StartAgain();
        return test;
    }

    /// <param name="meanwhile">What happens to the folder while no backend runs there.</param>
    public async Task StartAgain(Action? meanwhile = null)
    {
        if (_backend is not null)
            await _backend.DisposeAsync();
        meanwhile?.Invoke();
        _backend = await LocalBackend.Start(new()
        {
            Folder = Folder, Time = _clock, AccessTokenLifetime = TimeSpan.FromDays(3), DrawAhead = false, MatchPauses = MatchPauses,
            Dice = static topic => new(topic), Log = Log,
        });
    }

    /// <summary>As if the power failed and came back.</summary>
    public async Task CutPower(Random random)
    {
        var left = Folder + "-cut";
        PowerCut.Copy(Folder, left, random);
        await StartAgain(() =>
        {
            Directory.Delete(Folder, true);
            Directory.Move(left, Folder);
        });
    }

    /// <summary>The date jumps while timers stand still, as when a machine sleeps or its clock is set; then some seconds pass.</summary>
    public void Jump(TimeSpan time)
    {
        _clock.Jump(time);
        Time.Advance(TimeSpan.FromSeconds(5));
    }

    /// <summary>A client of a new player.</summary>
    public async Task<TestClient> NewPlayer()
    {
        var client = new TestClient(Running.GrpcPort);
        var secret = (await client.Auth.CreateAuthSecretAsync(new())).AuthSecret;
        client.SignIn((await client.Auth.CreateAccountAsync(new() { AuthSecret = secret })).AccessToken);
        return client;
    }

    /// <summary>Puts a player into a state that would take long to reach.</summary>
    public async Task Change(TestClient client, Func<PlayerState, PlayerState> change)
    {
        var players = Running.Services.GetRequiredService<PlayerStore>();
        await players.Change((await players.Find(client.Id))!, null, change);
    }

    public async Task<PlayerState> StateOf(TestClient client) =>
        (await Running.Services.GetRequiredService<PlayerStore>().Find(client.Id))!.State!;

    /// <summary>Signs a client in again whose token has run out.</summary>
    public void Renew(TestClient client) => client.SignIn(Running.Services.GetRequiredService<Tokens>().Access(client.Id));

    public async ValueTask DisposeAsync()
    {
        if (_backend is not null)
            await _backend.DisposeAsync();
        _folder.Dispose();
    }
}
