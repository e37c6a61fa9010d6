/*
 * Runs a real client against a real backend that is stopped and started again in mid-journey. Both
 * live in folders of one temporary machine, so a new backend finds what the last one stored unless
 * a test deletes it. Start and Stop act on the backend, Play opens a client for the one in
 * _backend, and AssertTruth shows at the end that the two still talk.
 */
using System.Reactive.Linq;
using Fieldmark.Backend;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Xunit;

namespace Fieldmark.Game.Tests.Network;

/// <summary>Players whose backend ends and comes back at a bad moment.</summary>
public sealed class RestartJourneys : IDisposable
{
    readonly TemporaryFolder _machine = new();
    LocalBackend _backend;

    public RestartJourneys() => _backend = Start();

    public void Dispose()
    {
        Stop();
        _machine.Dispose();
    }

    [Theory]
    [InlineData("Loading your cards")]
    [InlineData("Fetching what is new")]
    [InlineData("Signing you in")]
    [InlineData("Kick off")]
    [InlineData("Loading")]
    public void A_start_goes_on_when_the_backend_restarts(string moment)
    {
        using var game = Play();
        var isStopped = false;
        game.StepUntil(() =>
        {
            // The condition also does the work: at the first sight of the moment it restarts the
            // backend, and the flag keeps that from happening twice.
            if (!isStopped && HasCome(game, moment))
            {
                isStopped = true;
                Stop();
                // Lets the client take a step while there is no backend.
                game.Step(1);
                _backend = Start();
            }
            // Missing files are told, and fetched again when the player goes on.
            foreach (var button in (string[])["Kick off", "Try again"])
                if (game.Shows(button))
                    game.Tap(button);
            return game.IsHome;
        }, "The home screen");
        // Without this, a start that reached home before the moment came would pass untested.
        Assert.True(isStopped);
        AssertTruth(game);
    }

    [Fact]
    public void A_player_at_home_comes_back_to_it_after_the_backend_has_forgotten_everybody()
    {
        using var game = Play();
        game.Tap("Kick off");
        game.StepUntil(() => game.IsHome, "The home screen");
        var before = game.First(game.Get<IProfileService>().PlayerId);

        Stop();
        // Deleted between Stop and Start, so that no running backend holds the files and the next
        // one begins without accounts.
        foreach (var file in Directory.GetFiles(_machine["backend"], "players.db*"))
            File.Delete(file);
        _backend = Start();
        game.Tap("Start again");
        game.See("Your account isn’t there");
        game.Tap("Carry on");
        game.Tap("Kick off");
        // Being home isn't enough, as the old account was there too; the changed id proves a new
        // one.
        game.StepUntil(() => game.IsHome && game.First(game.Get<IProfileService>().PlayerId) != before, "Another home");
        AssertTruth(game);
    }

    /// <summary>The loading screen says its word late, and a quick start is over before that.</summary>
    static bool HasCome(TestGame game, string moment) =>
        moment == "Loading" ? game.Runtime.Scenes.FindAll<LoadingScreenViewModel>().Any(screen => screen.IsLive) : game.Shows(moment);

    /// <summary>What the backend is told now reaches the screen.</summary>
    static void AssertTruth(TestGame game)
    {
        game.First(game.Get<IProfileApi>().SetDisplayName("Late Winner"));
        game.StepUntil(() => game.Shows("Late Winner"), "The new name");
    }

    TestGame Play()
    {
        // Reads the ports of the current backend, so that one must have been started.
        var address = BackendAddress.OnThisMachine(_backend.GrpcPort, _backend.FilePort);
        return new TestGame(_machine["client"], firstUrl: "/init", configuration: address.Configuration);
    }

    LocalBackend Start() => TestGame.StartBackend(_machine["backend"]);

    /// <summary>
    /// Leaves the ended backend in _backend until the caller assigns a new one.
    /// </summary>
    void Stop() => Task.Run(async () => await _backend.DisposeAsync()).Wait();
}
