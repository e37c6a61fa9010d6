/*
 * Starts whole games and checks what their first moments show and what the logger lets through.
 * Each test has a TestGame of its own, moves it on with Step or StepUntil where time matters, and
 * disposes it at the end.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.App;

public class StartTests
{
    [Fact]
    public void The_splash_stands_for_three_seconds_and_an_unknown_address_offers_the_way_home()
    {
        var visited = new List<string>();
        using var game = new TestGame(firstUrl: "/nowhere", replace: services =>
            services.RegisterScene("home", () => new SceneObject("home"), "/frontend"));
        game.Get<INavigationService>().OnLocationChanged += (url, _) => visited.Add(url.AbsolutePath);
        // Just short of the three seconds: the splash still stands and no address has been
        // reported.
        game.Step(2.9);
        Assert.Empty(visited);
        Assert.True(game.Shows("Fieldmark"));
        game.Tap("Back to the game");
        // The unknown address is reported too, ahead of the one the button leads to.
        Assert.Equal(["/nowhere", "/frontend"], visited);
        Assert.False(game.Shows("Fieldmark"));
    }

    [Fact]
    public void Without_debug_only_failures_are_logged()
    {
        using var game = new TestGame();
        var log = game.Get<IGameLogger>();
        log.Info("while it is on");
        // The logger fetched before this line must heed the change, so it is not asked for again.
        game.Client.Override("""{"debug": false}""");
        log.Info("while it is off");
        log.WarningFormat("{0} too", "A warning");
        log.Error("A failure");
        log.Exception(new IOException("The reason."));
        Assert.Contains("info: while it is on", game.Log.All);
        Assert.DoesNotContain("info: while it is off", game.Log.All);
        Assert.DoesNotContain("warning: A warning too", game.Log.All);
        Assert.Equal("A failure", game.Log.Errors.First());
        Assert.Contains("The reason.", game.Log.Errors.Last());
    }

    [Fact]
    public void A_game_with_a_backend_of_its_own_starts()
    {
        using var game = TestGame.Play();
        game.StepUntil(() => game.Shows("Football cards, played on grass"));
    }
}
