/*
 * Drives a whole game that starts at home and checks the manager's dialogues by what is on screen.
 * A test starts a sequence through Call and keeps the task it returns, then steps the game until
 * that task is completed or the light is where it should be. PlaceOf gives the stage rectangle of
 * a named mark, to be compared with the place of his spotlight.
 */
using Fieldmark.Client.Kit;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Frontend.Manager;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.Manager;

/// <summary>The manager at home. Whoever sends for him waits until he has left, so he always has to.</summary>
public sealed class ManagerJourneys : IDisposable
{
    readonly TestGame _game = TestGame.AtHome();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void He_points_at_what_he_speaks_of_and_goes_on_with_a_press_but_not_with_escape()
    {
        var hasLeft = Call("challenges");
        var light = _game.See<ManagerViewModel>().Object.FindAll<Spotlight>().Single();
        _game.Step(1);
        Assert.Equal(PlaceOf("home-challenges"), light.Place);

        // Escape must change nothing, and the two clicks together must count as one press: the
        // light moves from home-challenges to season-ticket while hasLeft is still open.
        _game.Key("Escape");
        _game.DoubleClick(new SKPoint(540, 700));
        _game.Step(1);
        Assert.Equal(PlaceOf("season-ticket"), light.Place);
        Assert.False(hasLeft.IsCompleted);

        _game.Tap("Next");
        _game.StepUntil(() => hasLeft.IsCompleted, "His leaving");
        _game.Tap("Challenges");
    }

    [Fact]
    public void The_press_that_ends_his_speech_presses_what_he_speaks_of()
    {
        // Taken before he is called, while the button can still be found uncovered. The later tap
        // goes to this place, through whatever he lays over it.
        var play = _game.PlaceOf("Play");
        _ = Call("welcome");
        _game.See("Next");
        _game.Step(1);
        _game.Tap("Next");
        var light = _game.See<ManagerViewModel>().Object.FindAll<Spotlight>().Single();
        _game.StepUntil(() => light.Place?.Contains(play) == true, "The light on the button");
        _game.Step(0.5);
        _game.Tap(play);
        _game.See("Find match");
    }

    [Fact]
    public void A_dialogue_that_he_does_not_know_ends_at_once()
    {
        var hasLeft = Call("unknown");
        // The scene is checked as well as the task, so he may not leave another scene active above
        // the home screen.
        _game.StepUntil(() => hasLeft.IsCompleted && _game.Runtime.Scenes.Active?.Name == "Frontend", "His leaving");
    }

    [Fact]
    public void He_has_left_when_a_popup_takes_his_place()
    {
        var hasLeft = Call("challenges");
        _game.See("Next");
        _game.Get<INavigationService>().PushState("/frontend/options", new() { { "Dialog", true } });
        _game.StepUntil(() => hasLeft.IsCompleted && _game.Shows("Settings"), "The settings");

        _game.Step(0.5);
        _game.Key("Escape");
        _game.StepUntil(() => !_game.Runtime.Scenes.Any(scene => scene.Name == "Options"), "The settings' end");
    }

    /// <summary>
    /// Showing him and asking for the wait happen in one go inside the game, so the wait belongs to
    /// the sequence just started.
    /// </summary>
    Task Call(string sequence) => _game.Inside(() =>
    {
        _game.Get<IManagerService>().ShowManager(sequence, uiCommandId: "");
        return _game.Get<IManagerService>().WaitForSequenceComplete();
    });

    SKRect PlaceOf(string name) =>
        _game.Runtime.Scenes.FindAll<ManagerHighlightObject>().Single(mark => mark.ObjectName == name).Object.StageRect;
}
