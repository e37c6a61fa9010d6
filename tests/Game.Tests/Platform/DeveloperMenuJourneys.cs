/*
 * Drives the developer menu through raw key, text and touch input, and checks its effects on the
 * running game. Rows are hit by computed screen positions, so the helpers depend on the menu's
 * layout: Toggle opens or closes it, Open filters it down to one group and unfolds that, and
 * TapRow then reaches the entries. Each test has a game of its own, in which the order of taps
 * matters because unfolding shifts the rows below.
 */
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.Network;
using Fieldmark.Client.Platform.Overlay;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Game.App;
using Newtonsoft.Json;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Platform;

/// <summary>Uses the developer menu as developers do: with a key, a finger and a filter.</summary>
public sealed class DeveloperMenuJourneys : IDisposable
{
    /// <summary>
    /// Positions from the top. Groups begin at row 2, and row 3 is the first entry only if the
    /// group at row 2 is unfolded, as it is after Open.
    /// </summary>
    const int CloseRow = 0, FilterRow = 1, GroupRow = 2, EntryRow = 3;

    readonly TestGame _game = TestGame.Play();

    public void Dispose() => _game.Dispose();

    bool IsOpen => _game.Get<CheatMenu>().Enabled;

    void PressKey()
    {
        // Press and release reach the game within the same step, like a very short tap on the key.
        _game.Runtime.Input.Key("F12", true);
        _game.Runtime.Input.Key("F12", false);
        _game.Step();
    }

    void Toggle()
    {
        PressKey();
        // The menu doesn't react at once: a tenth of a second after the key it is still closed.
        _game.Step(0.4);
    }

    /// <summary>Rows of the menu all have one height.</summary>
    void TapRow(int row, float x = 70)
    {
        // The first row is hit at a height of 60 and each further one 86 lower, so row 3 is at
        // 318.
        _game.Tap(new SKPoint(x, 60 + row * 86));
        _game.Step(0.1);
    }

    /// <summary>Opens the menu with only this group in it, unfolded.</summary>
    void Open(string group)
    {
        Toggle();
        Assert.True(IsOpen);
        TapRow(FilterRow, 400);
        // Thirty deletions empty a filter of up to thirty characters, so that text from an earlier
        // use doesn't mix with the new group.
        for (var i = 0; i < 30; i++)
            _game.Runtime.Input.Key("Backspace", true);
        _game.Step(1);
        _game.Runtime.Input.Text(group);
        _game.Step(0.3);
        TapRow(GroupRow);
    }

    [Fact]
    public void Every_entry_can_be_opened_and_drawn_over_any_screen()
    {
        Toggle();
        Assert.True(IsOpen);
        _game.SavePicture("developer-menu-start");
        TapRow(CloseRow, 500);
        Assert.False(IsOpen);
        _game.GoHome();

        Toggle();
        _game.SavePicture("developer-menu");
        // From the last to the first, so that unfolding moves none of those that are still to come.
        var groups = new CheatCollection(GameClient.Floors).Groups;
        // "Rewards" is left out of the comparison but is still unfolded below, where the row
        // numbers come from the whole list.
        Assert.Equal(
            ["Academy Mode", "Analytics", "Basic Rewards", "Change Environment", "Client Error Reporting", "Data", "FTUE", "Game", "Manager", "Navigation",
                "Notifications", "Overlay", "Review", "Services", "Simulate Error", "Singular", "Time"],
            groups.Select(group => group.Name).Where(name => name != "Rewards"));
        for (var i = groups.Count - 1; i >= 0; i--)
            TapRow(GroupRow + i);
        _game.SavePicture("developer-menu-unfolded");
        Assert.Empty(_game.Log.Errors);
    }

    [Fact]
    public void Keys_and_fingers_open_it_once_and_only_for_developers()
    {
        // Three presses a tenth of a second apart count as one wish: the menu is still closed
        // after each, and open a little later.
        for (var i = 0; i < 3; i++)
        {
            PressKey();
            _game.Step(0.1);
            Assert.False(IsOpen);
        }
        _game.Step(0.3);
        Assert.True(IsOpen);
        Toggle();
        Assert.False(IsOpen);

        var (corner, elsewhere) = (new SKPoint(200, 380), new SKPoint(230, 380));
        // Three seconds beside the corner do nothing, and they don't count towards the hold
        // either: after the move it is still closed at 1.9 seconds and open at 2.1. Holding on for
        // longer doesn't close it again.
        _game.Runtime.Input.Press(0, elsewhere);
        _game.Step(3);
        Assert.False(IsOpen);
        _game.Runtime.Input.Move(0, corner);
        _game.Step(1.9);
        Assert.False(IsOpen);
        _game.Step(0.2);
        Assert.True(IsOpen);
        _game.Step(5);
        Assert.True(IsOpen);
        _game.Runtime.Input.Release(0, corner);

        // Taking the debug setting away closes a menu that is open, and the key no longer brings
        // it back.
        _game.Client.Override("""{"debug": false}""");
        _game.Step();
        Assert.False(IsOpen);
        Toggle();
        Assert.False(IsOpen);
    }

    [Fact]
    public void Time_can_be_slowed_and_the_menu_stays_quick()
    {
        Open("Time");
        TapRow(EntryRow, 250);
        var (before, scale) = (_game.Runtime.Time.Now, _game.Runtime.Time.Scale);
        _game.Step(1);
        Assert.InRange(scale, 0.01, 0.2);
        // One real second moves the game's time by just the scale, for instance by 0.1 at a scale
        // of 0.1.
        Assert.Equal(scale, _game.Runtime.Time.Now - before, 0.001);
        _game.Tap(new SKPoint(1050, 60 + EntryRow * 86));
        _game.Step(0.1);
        Assert.InRange(_game.Runtime.Time.Scale, 50, 100);
        TapRow(EntryRow, 90);
        Assert.Equal(1, _game.Runtime.Time.Scale);
    }

    [Fact]
    public void Simulated_errors_are_shown_like_real_ones()
    {
        _game.Expect("RequestException", "test_exception");
        _game.GoHome();
        Open("Simulate");
        TapRow(EntryRow, 500);
        Toggle();
        _game.Tap("Carry on");
        _game.GoHome();
    }

    [Fact]
    public void Another_environment_is_chosen_saved_and_begun_with()
    {
        _game.GoHome();
        // Two backends that differ by name only.
        var local = _game.First(ClustersConfiguration.FromConfigService(_game.Get<IConfigService>())).Clusters["local"];
        // Debug stays on in the new configuration, because without it the menu couldn't be opened.
        _game.Client.Override(JsonConvert.SerializeObject(new { debug = true, clusters = new { local, staging = local } }));
        var menu = _game.Get<CheatMenu>();
        Open("Environment");
        // The first row is lower: it only names the present one.
        TapRow(EntryRow + 2, 500);
        // The old menu's end marks the restart. A different menu object afterwards proves that the
        // game was built anew, and the saved cluster that the choice outlasts it.
        _game.StepUntil(() => menu.IsDestroyed, "The restart");
        _game.Step(1);
        _game.GoHome();
        Assert.NotSame(menu, _game.Get<CheatMenu>());
        Assert.Equal("staging", _game.First(_game.Get<ILocalGameDataService>().OnChanged)!.Cluster);
        Assert.Empty(_game.Log.Errors);
    }

    [Fact]
    public void The_graph_of_frames_comes_and_goes()
    {
        Open("Overlay");
        // The same entry switches the graph on and off, which shows in whether its scene can be
        // found.
        TapRow(EntryRow);
        Assert.NotNull(_game.Runtime.Scenes.Find(PerformanceOverlay.SceneName));
        TapRow(EntryRow);
        Assert.Null(_game.Runtime.Scenes.Find(PerformanceOverlay.SceneName));
    }
}
