/*
 * Runs clients against the test backend and checks that UI commands, such as awarded rewards, are
 * offered once, to the right player and at the right time. Current reads the command at the head
 * of the client's queue; completing it clears it locally and tells the backend, which decides what
 * another client of the same account gets to see. Being current is not enough to be shown: a
 * command becomes due only while a screen allows it.
 */
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Tests.Network;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Xunit;
using static Fieldmark.Client.PlayerState.IUiCommandService;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>What the backend wants to be shown once is shown once.</summary>
public sealed class UiCommandTests
{
    static WatchResponse? Current(TestGame game) => game.Get<IUiCommandService>().Now(service => service.OnCurrentCommandChanged);

    [Fact]
    public void A_reward_is_shown_once_whatever_becomes_of_the_line()
    {
        using var online = new OnlineGame();
        var game = online.Game;
        var commands = game.Get<IUiCommandService>();
        var secret = online.Play();
        game.StepUntil(() => Current(game)?.RewardsAwarded != null, "The starter pack");
        var starter = Current(game)!.Id;

        // The stream opens again with every new token; what it repeats must not queue up.
        OnlineGame.SignIn(game, secret);
        // Buying something cheap gives the backend another command to send, which must line up
        // behind the starter pack.
        game.First(game.Get<IStoreApi>()
            .PurchaseItem(game.Now(state => state.OnStoreItemsChanged)!
                .First(item => item.CurrencyCost?.GetValueOrDefault("GOLD") is > 0 and < 500).Id));
        Assert.Equal(starter, Current(game)!.Id);

        // Shown, but the line is down: it is acknowledged later, though nobody waits for the answer.
        online.Line.Cut();
        // The command is gone from this client at once, without waiting for an answer that can't
        // come while the line is cut.
        game.Inside(() => commands.CompleteCommand(starter));
        Assert.Null(Current(game));
        game.Step(1);
        online.Line.Restore();
        // What comes next may be the pack, or a challenge that buying it has met.
        game.StepUntil(() =>
            Current(game) is { } next && next.Id != starter
                && game.Log.All.Any(line => line.Contains($"Completed Command: {starter}", StringComparison.Ordinal)), "The next one");
        using var other = online.NewGame(null);
        OnlineGame.SignIn(other, secret);
        other.StepUntil(() => Current(other) != null);
        // A fresh client has no memory of the starter pack, so agreeing on the next command means
        // that the backend has noted the first as done.
        Assert.Equal(Current(game)!.Id, Current(other)!.Id);
    }

    [Fact]
    public void Nobody_is_shown_what_another_player_was_given()
    {
        using var online = new OnlineGame();
        online.Play();
        online.Game.StepUntil(() => Current(online.Game) != null);
        var first = Current(online.Game)!.Id;
        // Signs the first player out, so that the next Play brings another one into the same
        // running client.
        online.Get<IRequestAuthentication>().ClearRefreshToken();
        online.Play();
        // The first player's command must give way to one with another id; were it kept, this wait
        // would never end well.
        online.Game.StepUntil(() => Current(online.Game) is { } command && command.Id != first, "The second player's own");
    }

    [Fact]
    public void Commands_are_due_while_one_of_their_screens_is_there()
    {
        using var online = new OnlineGame();
        var commands = online.Get<IUiCommandService>();
        var due = 0;
        using var _ = commands.OnCommandDue(WatchResponse.PayloadOneofCase.RewardsAwarded).Subscribe(_ => due++);
        online.Play();
        online.Game.StepUntil(() => Current(online.Game) != null);
        // The command is current, but no screen has allowed any yet.
        Assert.Equal(0, due);
        commands.AllowUICommandsProcess(ProcessReason.FrontendScreen, true);
        commands.AllowUICommandsProcess(ProcessReason.SeasonPassScreen, true);
        // The season pass screen took over before the frontend screen went, so commands were
        // allowed without a break and the reward was due only once.
        commands.AllowUICommandsProcess(ProcessReason.FrontendScreen, false);
        Assert.Equal(1, due);
        commands.AllowUICommandsProcess(ProcessReason.SeasonPassScreen, false);
        // With both screens gone in between, the command becomes due anew, because nobody has
        // completed it.
        commands.AllowUICommandsProcess(ProcessReason.FrontendScreen, true);
        Assert.Equal(2, due);
    }
}
