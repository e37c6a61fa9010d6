/*
 * Shows given match states on a pitch scene, so that tests can watch transitions frame by frame.
 * The constructor starts a runtime, loads the scene with the first state and lets 0.7 seconds
 * pass; `Play` then hands the views a newer state and steps until they have shown it. `Runtime` is
 * stepped here by whole test frames, and is disposed with this object.
 */
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.Ui;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Pitch;

/// <summary>Pitch and hands without the rest of the game, showing states that the test hands them.</summary>
sealed class ReplayedPitch : IDisposable
{
    public ReplayedPitch(GameModel first, bool hasPictures = false)
    {
        Runtime = SpeakingRuntime.Start(Log);
        Views.Object.Get<RecordedPictures>()!.Enabled = hasPictures;
        Runtime.Scenes.Load("Match", Views.Show(first));
        Wait(0.7);
    }

    public RecordingLogger Log { get; } = new();

    public Runtime Runtime { get; }

    public PitchReplay Views { get; } = new();

    /// <summary>Shows the state that the game follows.</summary>
    public static ReplayedPitch Before(GameModel game, bool hasPictures = false) =>
        new(RecordedMatch.Game(game.LastState!, null, game.PlayerIndex), hasPictures);

    /// <summary>Answers the seconds that the transition took.</summary>
    public double Play(GameModel game, Action? eachFrame = null)
    {
        var (playing, start) = (Views.Play(game), Runtime.Time.Now);
        while (!playing.IsCompleted)
        {
            // The limit counts the runtime's own seconds, so a hanging transition fails after 10
            // of them, however slow the machine is.
            Assert.True(Runtime.Time.Now < start + 10, "The transition doesn't end.");
            Runtime.Step(TestGame.Frame);
            eachFrame?.Invoke();
        }
        // The task has ended, so this doesn't block; it rethrows whatever made the transition
        // fail.
        playing.GetAwaiter().GetResult();
        return Runtime.Time.Now - start;
    }

    public void Wait(double seconds, Action? eachFrame = null)
    {
        for (var time = 0.0; time < seconds; time += TestGame.Frame)
        {
            Runtime.Step(TestGame.Frame);
            eachFrame?.Invoke();
        }
    }

    public void Dispose() => Runtime.Dispose();
}
