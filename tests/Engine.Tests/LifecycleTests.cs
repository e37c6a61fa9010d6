/*
 * Checks the order in which components wake, start, update, switch off and end, and how failures
 * and waits behave from frame to frame. Probe components append "name.event" to one list per test,
 * so the order between several objects shows in a single string. A test builds a TestGame, moves
 * it on with Step and compares what Take returns. Take also empties the list, so an assertion
 * covers just the time since the previous one.
 */
using Xunit;

namespace Fieldmark.Engine.Tests;

public class LifecycleTests
{
    readonly List<string> _events = [];

    sealed class Probe(string name, List<string> events, Action<string, Probe>? react = null) : Component
    {
        /// <summary>
        /// The event is noted before the reaction runs, so it stays in the list when the reaction
        /// throws, and it stands ahead of whatever the reaction sets off. The reaction runs inside
        /// the engine's callback, which lets a test change the scene in the middle of a phase.
        /// </summary>
        void Note(string what)
        {
            events.Add($"{name}.{what}");
            react?.Invoke(what, this);
        }

        protected override void Awake() => Note("awake");
        protected override void Start() => Note("start");
        protected override void OnEnable() => Note("enable");
        protected override void OnDisable() => Note("disable");
        protected override void Update() => Note("update");
        protected override void LateUpdate() => Note("late");
        protected override void OnDestroy() => Note("destroy");
    }

    Probe New(string name, Action<string, Probe>? react = null) => new(name, _events, react);

    /// <summary>
    /// Reading clears the list, so a second call without new events gives an empty string.
    /// </summary>
    string Take()
    {
        var text = string.Join(" ", _events);
        _events.Clear();
        return text;
    }

    [Fact]
    public void Parents_go_before_children_from_waking_to_the_end()
    {
        var child = New("b");
        var parent = New("a").Children(child);
        using var game = new TestGame(parent);
        // No step has been made yet: building the game already wakes and enables. The parent gets
        // both calls before the child gets its first.
        Assert.Equal("a.awake a.enable b.awake b.enable", Take());
        game.Step();
        // Here the phases are interleaved the other way: both objects start before either updates,
        // and both update before the first late update.
        Assert.Equal("a.start b.start a.update b.update a.late b.late", Take());
        // The step while switched off adds no event, and switching on again repeats neither awake
        // nor start.
        parent.Object.Active = false;
        game.Step();
        parent.Object.Active = true;
        game.Step();
        Assert.Equal("a.disable b.disable a.enable b.enable a.update b.update a.late b.late", Take());
        // The second call must add nothing, so the expected text holds each disable and destroy
        // once.
        parent.Object.Destroy();
        parent.Object.Destroy();
        game.Step();
        Assert.Equal("a.disable a.destroy b.disable b.destroy", Take());
        // The child was ended through its parent alone, yet the component, its object and its
        // cancellation token must all tell of it.
        Assert.True(child.IsDestroyed && child.Object.IsDestroyed && child.Destroyed.IsCancellationRequested);
    }

    [Fact]
    public void Whoever_gets_an_answer_after_his_scene_has_gone_still_has_his_game()
    {
        var child = New("b");
        using var game = new TestGame(New("a").Children(child));
        game.Runtime.Scenes.Unload(game.Runtime.Scenes[0]);
        Assert.Same(game.Runtime, child.Runtime);
        // A component that was never part of a game has no runtime to give and throws, unlike the
        // unloaded child above.
        Assert.Throws<InvalidOperationException>(() => New("c").Runtime);
    }

    [Fact]
    public void What_nobody_waits_for_is_heard_of_when_it_fails_and_not_when_it_is_cancelled()
    {
        using var game = new TestGame();
        // Fail waits for a frame before it throws, so the exception comes up when this line has
        // long returned and no caller can catch it.
        Fail(new InvalidDataException("The ball has burst.")).RunOn();
        Fail(new OperationCanceledException()).RunOn();
        game.Step(3);
        // Single demands exactly one error, which also proves that the cancelled task was not
        // logged.
        Assert.Contains("The ball has burst.", Assert.Single(game.Errors), StringComparison.Ordinal);

        async Task Fail(Exception failure)
        {
            await game.Runtime.Frames.Next();
            throw failure;
        }
    }

    [Fact]
    public void What_is_made_during_an_update_starts_before_its_first_update_and_before_it_is_seen()
    {
        using var game = new TestGame(New("a", (what, a) =>
        {
            // The count keeps the second update from adding another child.
            if (what == "update" && a.Object.Children.Count == 0)
                a.Object.Add(New("b"));
        }));
        game.Step();
        // The new child catches up on awake, enable and start before the late phase. It has missed
        // the update of this frame, but takes part in its late update.
        Assert.Equal("a.awake a.enable a.start a.update b.awake b.enable b.start a.late b.late", Take());
        game.Step();
        Assert.Equal("a.update b.update a.late b.late", Take());
    }

    [Fact]
    public void Whatever_is_destroyed_or_switched_off_by_another_is_not_updated_any_more()
    {
        // These two exist before a because its reaction captures them. In the scene a comes first,
        // so its update runs before theirs in the same frame.
        Probe c = New("c"), b = New("b");
        var a = New("a", (what, _) =>
        {
            if (what != "update")
                return;
            // This runs again in the second step, where destroying and disabling what is already
            // gone or off must add no events.
            b.Object.Destroy();
            c.Enabled = false;
        });
        using var game = new TestGame(new SceneObject("root", a, b, c));
        game.Step();
        game.Step();
        Assert.Equal("a.awake a.enable b.awake b.enable c.awake c.enable a.start b.start c.start "
            + "a.update b.disable b.destroy c.disable a.late a.update a.late", Take());
    }

    [Fact]
    public void An_object_that_switches_itself_off_while_waking_is_never_enabled()
    {
        using var game = new TestGame(New("a", (what, a) =>
        {
            if (what == "awake")
                a.Object.Active = false;
        }).Children(New("b")));
        game.Step();
        // The child never wakes either, because its parent is switched off before its turn comes.
        // With no enable there is no disable.
        Assert.Equal("a.awake", Take());
    }

    [Fact]
    public void A_failure_is_logged_with_its_place_and_the_others_go_on()
    {
        var a = New("a", (what, _) => { if (what is "update" or "destroy") throw new InvalidOperationException("broken"); });
        using var game = new TestGame(new SceneObject("root", a.Named("bad"), New("b")));
        game.Step();
        // The late update of b comes after the failed update of a, so the frame was carried
        // through to its end.
        Assert.Contains("b.late", _events);
        Assert.Contains("root/root/bad", Assert.Single(game.Errors));
        a.Object.Destroy();
        game.Step();
        // One error is from the update and one from the destroy. The last step adds none, as a is
        // no longer updated.
        Assert.Equal(2, game.Errors.Count);
    }

    [Fact]
    public void A_borrowed_widget_keeps_its_life_and_goes_home_when_the_borrower_ends()
    {
        SceneObject home = new("home");
        var widget = New("w");
        home.Add(widget);
        // A parent's destroy runs before its children are ended, so the widget can still be moved
        // out here and escape.
        var borrower = New("x", (what, _) => { if (what == "destroy") home.Add(widget); });
        using var game = new TestGame(home);
        var injected = new List<Component>();
        var scene = game.Runtime.Scenes.Load("popup", borrower, injected.Add);
        // The widget joins after the scene was loaded, which is why the injection below has seen
        // the borrower alone.
        borrower.Object.Add(widget);
        game.Step();
        Take();
        game.Runtime.Scenes.Unload(scene);
        game.Step();
        // No disable or destroy of w appears, and it is updated in the very next step.
        Assert.Equal("x.disable x.destroy w.update w.late", Take());
        Assert.Equal(home, widget.Object.Parent);
        Assert.Equal([borrower], injected);
    }

    [Fact]
    public void A_scene_that_can_t_be_injected_is_not_left_half_loaded()
    {
        using var game = new TestGame();
        Assert.Throws<InvalidOperationException>(() =>
            game.Runtime.Scenes.Load("bad", New("a"), _ => throw new InvalidOperationException()));
        Assert.Empty(game.Runtime.Scenes);
        // Not even an awake was noted, so injection comes before waking, and a failure there
        // leaves nothing to undo.
        Assert.Empty(_events);
    }

    [Fact]
    public void Waits_go_on_in_a_later_frame_whatever_phase_they_began_in()
    {
        using var game = new TestGame();
        var frames = new List<long>();
        game.Runtime.MainThread.Post(async () =>
        {
            frames.Add(game.Runtime.Time.Frame);
            await game.Runtime.Frames.Next();
            frames.Add(game.Runtime.Time.Frame);
            await game.Runtime.Frames.End();
            frames.Add(game.Runtime.Time.Frame);
            await game.Runtime.Frames.Delay(0.3);
            frames.Add(game.Runtime.Time.Frame);
            await game.Runtime.Frames.Until(() => game.Runtime.Time.Frame >= 8);
            frames.Add(game.Runtime.Time.Frame);
        });
        game.Step(10);
        // Next leads from frame 1 to 2 and End stays within 2. The delay of 0.3 seconds ends three
        // frames later in 5, and Until goes on in 8, the first frame that meets its condition.
        Assert.Equal([1, 2, 2, 5, 8], frames);
    }

    [Fact]
    public void A_cancelled_wait_ends_with_the_next_frame_and_the_pool_stays_clean()
    {
        using var game = new TestGame();
        using var source = new CancellationTokenSource();
        // A hundred seconds are far more than the steps below cover, so nothing but the
        // cancellation can end this wait.
        var waiting = game.Runtime.Frames.Delay(100, source.Token).AsTask();
        game.Step();
        source.Cancel();
        // Cancelling does not finish the task on the spot; the next frame does.
        Assert.False(waiting.IsCompleted);
        game.Step();
        Assert.True(waiting.IsCanceled);
        // A wait begun right after the cancelled one must end normally, with nothing of the old
        // cancellation left in it.
        var next = game.Runtime.Frames.Next().AsTask();
        game.Step();
        Assert.True(next.IsCompletedSuccessfully);
    }

    [Fact]
    public void The_game_goes_on_when_the_disk_of_its_log_is_full()
    {
        using var full = new FullDisk();
        new EngineLogger(full).Error("Nobody reads this.");
        Assert.Equal(1, full.Refused);
    }

    sealed class FullDisk : StringWriter
    {
        public int Refused { get; private set; }

        public override void WriteLine(string? value)
        {
            // Counted before throwing, so the test can tell a write that was tried and refused
            // from one never made.
            Refused++;
            throw new IOException("The disk is full.");
        }
    }
}
