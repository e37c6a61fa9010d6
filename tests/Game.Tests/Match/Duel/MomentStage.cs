/*
 * Loads one overlay into a running game and lets a test move time on by hand. The constructor
 * starts the runtime with a recording logger and a fake clock, loads the scene and steps one
 * frame; after that the test drives it through Finish, Step or Click. Sounds and visible texts are
 * gathered for the test to check, and Dispose ends the runtime and looks through the log.
 */
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.Ui;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Duel;

/// <summary>One of the match's overlays on a stage of its own, over the pitch if a state is given. Nothing may be logged.</summary>
sealed class MomentStage<TView> : IDisposable where TView : Component, new()
{
    readonly RecordingLogger _log = new();

    public MomentStage(GameModel? pitch = null, string language = "en")
    {
        Runtime = SpeakingRuntime.Start(_log, language, Clock);
        Runtime.Sounds.Posted += (sound, _) => Heard.Add(sound.Name);
        Pitch = pitch == null ? null : new PitchReplay().Show(pitch);
        Scene = Runtime.Scenes.Load("Match", new SceneObject("Match").Children(Pitch, View));
        Runtime.Step(TestGame.Frame);
    }

    /// <summary>It goes on with <see cref="Step"/>.</summary>
    public FakeTimeProvider Clock { get; } = new(JumpingClock.Midweek);

    public Runtime Runtime { get; }

    public Scene Scene { get; }

    public TView View { get; } = new();

    public PitchReplay? Pitch { get; }

    public List<string> Heard { get; } = [];

    /// <summary>What can be read on the overlay.</summary>
    public List<string> Texts => [.. View.Object.FindAll<Label>().Where(label => label.IsSeen()).Select(label => label.Text)];

    /// <summary>Steps until the transition has ended well.</summary>
    public void Finish(Task transition, double step = 0.05)
    {
        // Gives up after 30 s of stage time. Only the runtime moves here; the Clock stands still,
        // unlike in Step.
        for (var time = 0.0; !transition.IsCompleted && time < 30; time += step)
            Runtime.Step(step);
        Assert.True(transition.IsCompletedSuccessfully, transition.Exception?.ToString() ?? "It doesn't end.");
    }

    public void Step(double seconds)
    {
        // Time passes in slices of 0.05 s and is rounded up to them: Step(0.12) takes three, 0.15
        // s. The clock goes first, so that each frame sees the new time.
        for (var time = 0.0; time < seconds; time += 0.05)
        {
            Clock.Advance(TimeSpan.FromSeconds(0.05));
            Runtime.Step(0.05);
        }
    }

    public void Click(float x, float y)
    {
        Runtime.Input.Press(0, new(x, y));
        Runtime.Step(TestGame.Frame);
        Runtime.Input.Release(0, new(x, y));
        Runtime.Step(TestGame.Frame);
    }

    public void SavePicture(string name)
    {
        using var picture = Runtime.Capture(0.5f);
        Pictures.Save(picture, name);
    }

    public void Dispose()
    {
        // Ended before the check, so that errors from the teardown count too.
        Runtime.Dispose();
        Assert.Empty(_log.Errors);
    }
}
