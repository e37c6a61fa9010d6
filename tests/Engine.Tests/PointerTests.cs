/*
 * Checks which object a touch, drag or key reaches and in which order the handlers hear of it.
 * Small components note their calls as "name.event" in a list shared within a test, and Take or
 * Clicked turns that list into text. TestGame's Tap and Drag play whole gestures, while the last
 * tests call Input directly and then Step to have the events handled.
 */
using System.Numerics;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Pointers;
using Xunit;

namespace Fieldmark.Engine.Tests;

public class PointerTests
{
    readonly List<string> _events = [];

    string Take()
    {
        var text = string.Join(" ", _events);
        _events.Clear();
        return text;
    }

    /// <summary>
    /// Unlike Take, this leaves the list as it is, so clicks add up until the test clears them.
    /// </summary>
    string Clicked() => string.Join(" ", _events.Where(static name => name.EndsWith("click", StringComparison.Ordinal)));

    sealed class Clicks(string name, List<string> events)
        : Component, IPointerPress, IPointerRelease, IPointerClick, IPointerEnter, IPointerExit
    {
        public void OnPress(PointerData pointer) => events.Add($"{name}.press");
        public void OnRelease(PointerData pointer) => events.Add($"{name}.release");
        public void OnClick(PointerData pointer) => events.Add($"{name}.click");
        public void OnEnter(PointerData pointer) => events.Add($"{name}.enter");
        public void OnExit(PointerData pointer) => events.Add($"{name}.exit");
    }

    sealed class Drags(string name, List<string> events) : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
    {
        public void OnPotentialDrag(PointerData pointer) => events.Add($"{name}.potential");
        public void OnBeginDrag(PointerData pointer) => events.Add($"{name}.begin");
        public void OnDrag(PointerData pointer) => events.Add($"{name}.drag");
        public void OnEndDrag(PointerData pointer) => events.Add($"{name}.end");
    }

    sealed class Drops(string name, List<string> events) : Component, IDrop
    {
        /// <summary>
        /// The name of the dragged object is noted too, which shows that the target can still see
        /// it during the drop.
        /// </summary>
        public void OnDrop(PointerData pointer) => events.Add($"{name}.drop({pointer.Dragged?.Name})");
    }

    [Fact]
    public void A_tap_within_one_frame_is_a_click_on_the_topmost_object()
    {
        var low = new Clicks("low", _events).At(0, 0, 200, 200);
        var high = new Clicks("high", _events).At(100, 100, 200, 200);
        // The later child lies on top: (150, 150) is inside both squares and goes to high, (50,
        // 50) is inside low alone.
        using var game = new TestGame(new SceneObject("root", low, high));
        game.Tap(150, 150);
        Assert.Equal("high.enter high.press high.release high.click", Take());
        game.Tap(50, 50);
        Assert.Equal("high.exit low.enter low.press low.release low.click", Take());
        game.Drag((50, 50), (250, 250));
        // The release goes to the object that was pressed, even though the pointer is over high by
        // then, and as the two differ there is no click.
        Assert.Equal("low.press low.exit high.enter low.release", Take());
    }

    [Fact]
    public void A_drop_reaches_the_target_before_the_source_hears_of_the_end()
    {
        var source = new Drags("source", _events).At(0, 0, 100, 100).Named("card");
        source.Object.Attach(new HitArea());
        var target = new Drops("target", _events).At(300, 0, 100, 100);
        using var game = new TestGame(new SceneObject("root", target, source));
        // The first move of 5 units is too short to begin the drag: one drag event is expected,
        // not two. The long move then begins it and ends over the target.
        game.Drag((50, 50), (55, 50), (350, 50));
        Assert.Equal("source.potential source.begin source.drag target.drop(card) source.end", Take());
    }

    [Fact]
    public void A_button_on_something_dragged_is_let_go_without_a_click()
    {
        var button = new Clicks("button", _events).At(0, 0, 100, 100);
        using var game = new TestGame(new Drags("list", _events).At(0, 0, 500, 500).Children(button));
        game.Drag((50, 50), (50, 90), (50, 95));
        // The press belongs to the button, the drag to the list around it. The button is released
        // as soon as the drag begins and gets no click, although the pointer ends over it. Once
        // begun, even the move of 5 units is told.
        Assert.Equal("button.enter button.press list.potential list.begin button.release list.drag list.drag list.end", Take());
    }

    [Fact]
    public void Masks_hidden_layers_and_switched_off_areas_let_nothing_or_everything_through()
    {
        var button = new Clicks("b", _events).At(0, 0, 300, 100);
        var behind = new Clicks("behind", _events).At(0, 0, 300, 300);
        var mask = new SceneObject("masked", button).At(0, 0, 100, 100).And(new Mask()).And(new Layer());
        using var game = new TestGame(new SceneObject("root", behind, mask));
        // Names what is met at this x on the line y = 50, or gives null if there is nothing that
        // takes clicks.
        string? At(float x) =>
            game.Runtime.Input.FindAt(new Vector2(x, 50))?.Get<Clicks>() is { } found ? found == button ? "button" : "behind" : null;
        // The button is 300 wide but its mask 100, so at 150 the part cut off lets the pointer
        // through to what lies behind.
        Assert.Equal(("button", "behind"), (At(50), At(150)));
        mask.Get<Layer>()!.BlocksPointer = false;
        Assert.Equal("behind", At(50));
        // Switched back on, so that the disabled hit area alone accounts for the next result.
        mask.Get<Layer>()!.BlocksPointer = true;
        button.Object.Attach(new HitArea { Enabled = false });
        Assert.Equal("behind", At(50));
    }

    [Fact]
    public void Nothing_is_met_beside_the_stage_where_it_is_not_seen()
    {
        var page = new Clicks("page", _events).At(-1080, 0, 1180, 200);
        using var game = new TestGame(page.Object);
        // The window is 3000 wide and the stage 1080 at full scale, so the stage begins at (3000 -
        // 1080) / 2 = 960. The tap at 900 falls on -60, where the page reaches but the stage does
        // not; the one at 1000 falls on 40.
        game.Runtime.Stage.Resize(3000, 1920);
        game.Tap(900, 100);
        Assert.Equal("", Take());
        game.Tap(1000, 100);
        Assert.Equal("page.enter page.press page.release page.click", Take());
    }

    [Fact]
    public void Things_in_space_are_met_where_they_are_seen_and_the_nearest_first()
    {
        // Everything one unit higher is seen twice as large, away from the upper left corner.
        var matrix = Matrix4x4.Identity with { M34 = -0.5f };
        var space = new Perspective { Matrix = matrix };
        var ground = new Clicks("ground", _events).At(0, 0, 400, 400);
        var card = new Clicks("card", _events).At(100, 100, 100, 100);
        card.Object.Elevation = 1;
        // The ground comes last and would be on top in a flat scene; the card must win by being
        // nearer.
        using var game = new TestGame(space.At(0, 0, 1000, 1000).Children(card, ground));
        // The card covers 100 to 200 but is seen at 200 to 400, so 250 meets it at 125. The tap at
        // 150 misses it and reaches the ground, which is seen where it lies.
        game.Tap(250, 250);
        Assert.Equal("card.enter card.press card.release card.click", Take());
        game.Tap(150, 150);
        Assert.Equal("card.exit ground.enter ground.press ground.release ground.click", Take());
        Assert.True(Vector3.Distance(
            new Vector3(125, 125, 1), space.Hit(new Vector2(250, 250), new Vector3(0, 0, 1), Vector3.UnitZ)!.Value) < 0.001f);
        // The way back from space to stage: 150 at height 1 is seen at 300.
        Assert.Equal(new Vector2(300, 300), space.ToStage(new Vector3(150, 150, 1)));
    }

    /// <summary>
    /// A popup opens over the old object between two taps. With a pause of 0.15 or 0.35 seconds the
    /// second tap is taken for the rest of a double click and reaches neither object; after 0.45 it
    /// counts as a new one.
    /// </summary>
    [Theory]
    [InlineData(0.15, "old.click")]
    [InlineData(0.35, "old.click")]
    [InlineData(0.45, "old.click new.click")]
    public void A_double_click_is_meant_for_what_was_there_at_its_beginning(double pause, string clicks)
    {
        using var game = new TestGame(new SceneObject("root").Children(new Clicks("old", _events).At(0, 0, 200, 200)));
        game.Tap(50, 50);
        game.Runtime.Scenes.Load("popup", new Clicks("new", _events).At(0, 0, 200, 200));
        game.Step(seconds: pause - 0.1);
        // No hand is quite still.
        game.Tap(54, 47);
        Assert.Equal(clicks, Clicked());
        // With some frames in between, a tap at the same place must reach the popup: it is held
        // back for a moment, not for good.
        game.Step(4);
        _events.Clear();
        game.Tap(54, 47);
        Assert.Equal("new.click", Clicked());
    }

    [Fact]
    public void What_was_there_already_takes_presses_as_fast_as_they_come_and_so_does_what_is_aimed_at()
    {
        var old = new Clicks("old", _events).At(0, 0, 100, 100);
        using var game = new TestGame(new SceneObject("root", old, new Clicks("neighbour", _events).At(100, 0, 100, 100)));
        // Quick taps are not held back here, since the object was already there at the first one.
        // The same goes for the neighbour, 20 units further on.
        for (var press = 0; press < 3; press++)
            game.Tap(90, 50);
        game.Tap(110, 50);
        old.Object.Active = false;
        game.Runtime.Scenes.Load("popup", new Clicks("new", _events).At(0, 200, 100, 100));
        // The popup is just as new as in the test before, but this tap is 200 units below the last
        // one, so it is clearly aimed and counts at once.
        game.Tap(50, 250);
        Assert.Equal("old.click old.click old.click neighbour.click new.click", Clicked());
    }

    [Fact]
    public void A_second_finger_is_ignored_and_a_lost_one_ends_its_drag_without_a_drop()
    {
        var source = new Drags("s", _events).At(0, 0, 100, 100);
        var target = new Drops("t", _events).At(100, 0, 100, 100);
        using var game = new TestGame(new SceneObject("root", source, target));
        var input = game.Runtime.Input;
        input.Press(1, new(50, 50));
        // The second finger lands on the same object but brings no second potential drag, and
        // Touches stays at 1.
        input.Press(2, new(50, 50));
        input.Move(1, new(150, 50));
        game.Step();
        Assert.Equal(("s.potential s.begin s.drag", 1), (Take(), input.Touches));
        // The finger is over the target when it is lost, yet the source hears of the end without a
        // drop having happened.
        input.Leave(1);
        game.Step();
        Assert.Equal(("s.end", 0), (Take(), input.Touches));
    }

    [Fact]
    public void A_key_counts_as_pressed_for_one_frame()
    {
        using var game = new TestGame();
        game.Runtime.Input.Key("Escape", true);
        game.Step();
        Assert.True(game.Runtime.Input.WasPressed("Escape"));
        // A held key repeats: it stays down but must not count as pressed again.
        game.Runtime.Input.Key("Escape", true, repeated: true);
        game.Step();
        Assert.False(game.Runtime.Input.WasPressed("Escape"));
        Assert.True(game.Runtime.Input.IsDown("Escape"));
    }
}
