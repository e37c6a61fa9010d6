/*
 * Drives drag and drop through simulated pointer input and compares the resulting events as one
 * line of text. Start builds a game around the given objects, hands the shared service to the
 * draggable elements and drop targets, and subscribes to what is dragged, hovered and dropped.
 * Those subscriptions write short words such as "drag:card" into a list, which Take joins and
 * empties. An empty name after the colon means that nothing is dragged or hovered any more. The
 * order of the words is thus part of what is tested.
 */
using System.Numerics;
using Fieldmark.Engine.Dragging;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Pointers;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Engine.Tests;

public class DraggingTests
{
    /// <summary>
    /// xUnit creates a new instance of the class for a test, so the service and the event list
    /// start fresh and need no cleaning up.
    /// </summary>
    readonly ItemDragService _service = new();
    readonly List<string> _events = [];

    /// <summary>
    /// Empties the list as it reads it, so a second assertion in the same test sees just what
    /// happened since the first.
    /// </summary>
    string Take()
    {
        var text = string.Join(" ", _events);
        _events.Clear();
        return text;
    }

    /// <summary>
    /// The service has to reach elements and targets before the first step. Drag and hover are
    /// subscribed to after that step, and because both report their current value on subscribing,
    /// the final Take throws away the opening "drag: over:".
    /// </summary>
    TestGame Start(params SceneObject[] children)
    {
        var game = new TestGame(new SceneObject("root", children));
        foreach (var element in game.Runtime.Scenes.FindAll<DraggableElement>())
            element.Initialise(_service);
        foreach (var target in game.Runtime.Scenes.FindAll<DragTarget>())
        {
            target.Initialise(_service);
            target.DroppedItem.Subscribe(item => _events.Add($"{item.Name}>{target.Object.Name}"));
        }
        game.Runtime.Input.Module = new DragInputModule();
        game.Step();
        _service.DraggedItem.Subscribe(item => _events.Add($"drag:{item?.Name}"));
        _service.HoveredItem.Subscribe(item => _events.Add($"over:{item?.Name}"));
        Take();
        return game;
    }

    /// <summary>
    /// The callback runs after the collider is assigned, so a test can set DragCollider back to
    /// null. The hit area is attached to the object either way.
    /// </summary>
    static DraggableElement Card(string name, float x, Action<DraggableElement>? set = null)
    {
        var area = new HitArea();
        var card = new DraggableElement { DragCollider = area };
        set?.Invoke(card);
        return card.At(x, 0, 100, 100).Named(name).And(area);
    }

    /// <summary>
    /// Slot is hovered before anything is dragged, so it stays unreported until a is picked up,
    /// when "drag:a over:slot" comes out. Ending a after b has taken over, or ending the hover of a
    /// while slot is hovered, changes nothing. Ending b clears both values.
    /// </summary>
    [Fact]
    public void The_service_only_forgets_what_is_current_and_hides_targets_without_a_drag()
    {
        SceneObject a = new("a"), b = new("b"), slot = new("slot");
        _service.DraggedItem.Subscribe(item => _events.Add($"drag:{item?.Name}"));
        _service.HoveredItem.Subscribe(item => _events.Add($"over:{item?.Name}"));
        _service.HoverStarted(slot);
        _service.DragStarted(a);
        _service.DragStarted(b);
        _service.DragEnded(a);
        _service.HoverEnded(a);
        _service.DragEnded(b);
        Assert.Equal("drag: over: drag:a over:slot drag:b drag: over:", Take());
    }

    /// <summary>
    /// The drop is reported before the drag ends, which gives the subscriber time to call
    /// ClearStartPosition. Without that call the follower returns the card to its start at (0, 0).
    /// With it the card stays where the pointer took it: 350 - 50 = 300.
    /// </summary>
    [Fact]
    public void A_card_is_dropped_on_the_slot_below_it_and_stays_only_if_it_was_accepted()
    {
        var card = Card("card", 0);
        var follower = card.With(new DragFollower { DraggableElement = card });
        var slot = new DragTarget().At(300, 0, 100, 100).Named("slot");
        using var game = Start(slot, card);
        game.Drag((50, 50), (340, 60), (350, 50));
        Assert.Equal("drag:card over:slot card>slot drag: over:", Take());
        Assert.Equal(Vector2.Zero, card.Object.Corner);
        slot.DroppedItem.Subscribe(_ => follower.ClearStartPosition());
        game.Drag((50, 50), (350, 50));
        Assert.Equal(new Vector2(300, 0), card.Object.Corner);
    }

    /// <summary>
    /// Two steps stay short of the hold delay and five exceed it. After the early release five more
    /// steps pass, to show that the abandoned press doesn't turn into a drag later.
    /// </summary>
    [Fact]
    public void Held_long_enough_a_press_becomes_a_drag_and_before_that_a_click()
    {
        var card = Card("card", 0, c => (c.ActivateOnHold, c.HoldDelay) = (true, 0.25f));
        using var game = Start(card);
        card.Clicked.Subscribe(_ => _events.Add("click"));
        game.Runtime.Input.Press(0, new SKPoint(50, 50));
        game.Step(2);
        game.Runtime.Input.Release(0, new SKPoint(50, 50));
        game.Step(5);
        Assert.Equal("click", Take());
        game.Runtime.Input.Press(0, new SKPoint(50, 50));
        game.Step(5);
        Assert.Equal("drag:card", Take());
        game.Runtime.Input.Release(0, new SKPoint(50, 50));
        game.Step();
        Assert.Equal("drag:", Take());
    }

    /// <summary>
    /// The card covers x from 0 to 100. At 80 the pointer is still inside and nothing starts, at
    /// 150 the drag begins, back at 80 it ends, and at 150 it begins again until the release.
    /// </summary>
    [Fact]
    public void A_drag_that_must_leave_the_element_comes_and_goes_with_its_edge()
    {
        var card = Card("card", 0, c => (c.RequireDragOutOfBounds, c.DragCollider) = (true, null));
        using var game = Start(card);
        game.Drag((10, 50), (80, 50), (150, 50), (80, 50), (150, 50));
        Assert.Equal("drag:card drag: drag:card drag:", Take());
    }

    /// <summary>
    /// Ball, player and wall stand side by side, 100 wide. At x = 150 the player takes the drag
    /// from the ball, which ends the first before the second starts. At 250 the wall, which was not
    /// given CanStealDrag, leaves it with the player.
    /// </summary>
    [Fact]
    public void A_drag_passes_on_only_between_elements_that_both_allow_it()
    {
        var ball = Card("ball", 0, c => (c.CanStealDrag, c.DragCollider) = (true, null));
        var player = Card("player", 100, c => (c.CanStealDrag, c.DragCollider) = (true, null));
        var wall = Card("wall", 200);
        using var game = Start(ball, player, wall);
        game.Drag((50, 50), (80, 50), (150, 50), (250, 50));
        Assert.Equal("drag:ball drag: drag:player drag:", Take());
        // However quickly, and as often as the player likes.
        game.Drag((50, 50), (150, 50), (160, 50));
        Assert.Equal("drag:ball drag: drag:player drag:", Take());
    }

    /// <summary>
    /// The matrix divides by 1 - 0.5z, which is 0.5 on the plane at height 1. The pointer at (400,
    /// 200) therefore meets that plane at (200, 100). Disabling the element while the pointer is
    /// still down puts the card back, with its centre at (50, 50).
    /// </summary>
    [Fact]
    public void In_space_the_finger_moves_a_card_along_the_ground()
    {
        var card = Card("card", 0);
        card.With(new DragFollower { DraggableElement = card, MovementPlaneOffset = new Vector3(0, 0, 1) });
        // One unit higher is seen twice as large.
        using var game = Start(new Perspective { Matrix = Matrix4x4.Identity with { M34 = -0.5f } }.Children(card));
        game.Runtime.Input.Press(0, new SKPoint(50, 50));
        game.Runtime.Input.Move(0, new SKPoint(400, 200));
        game.Step();
        Assert.True(Vector3.Distance(new Vector3(200, 100, 1), card.Object.LocalPosition) < 0.01f, card.Object.LocalPosition.ToString());
        card.Enabled = false;
        Assert.Equal(new Vector3(50, 50, 0), card.Object.LocalPosition);
    }
}
