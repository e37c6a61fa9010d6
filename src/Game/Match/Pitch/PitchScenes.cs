/*
 * Builds a test scene of twelve slots on a simplified turf, with cards on every other slot. One
 * drag service links them: Build gives it to each slot's target, and Card gives it to each
 * draggable element. The service's hovered item lights a slot's outline, and a drop event from a
 * target sets the dropped card down on it.
 */
using Fieldmark.Art;
using Fieldmark.Client.Ui;
using Fieldmark.Engine.Dragging;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Cards on the pitch to pick up, carry over the slots and put down.</summary>
static class PitchScenes
{
    [TestScene("pitch")]
    static SceneObject Build()
    {
        var service = new ItemDragService();
        var pitch = new Perspective { Matrix = PitchView.Normal };
        pitch.Children(new CustomGraphic(DrawTurf).And(new DrawOrder { Order = -2 }).At(0, 0, 1800, 2200));
        var card = 0;
        foreach (var y in (float[])[456, 738, 1082, 1362])
            foreach (var x in (float[])[536, 780, 1024])
            {
                var target = new DragTarget();
                target.Initialise(service);
                var outline = new Box { Colour = Palette.Chalk.WithAlpha(30), Radius = 30, Edge = 8, EdgeColour = Palette.Chalk.WithAlpha(100) };
                pitch.Children(target.And(outline).And(new DrawOrder { Order = -1 }).At(x, y, 240, 252));
                // Each slot hears of every change and compares it with itself, so the outline left
                // behind goes back to chalk as the next one lights up.
                service.HoveredItem.Subscribe(item => outline.EdgeColour = item == target.Object ? Palette.Lamp : Palette.Chalk.WithAlpha(100));
                // Even counts get a card, which staggers them over rows of three: two, one, two,
                // one. The count has already gone up when it is passed on, so the cards are
                // numbered 1, 3, 5, 7, 9 and 11.
                if (card++ % 2 == 0)
                    pitch.Children(Card(service, target, card).At(x, y, 240, 252));
            }
        return Page(pitch);
    }

    static SceneObject Card(ItemDragService service, DragTarget home, int number)
    {
        var facts = new CardFacts($"CARD_01_{number:00000}", "Ama", "Quillard", Club.All[number % Club.All.Count].Name, FieldPosition.Midfielder, 3);
        var area = new HitArea();
        var element = new DraggableElement { DragCollider = area };
        element.Initialise(service);
        var follower = new DragFollower { DraggableElement = element, MovementPlaneOffset = new Vector3(0, 0, 60) };
        SceneObject card = element.And(area).And(follower).And(new BakedGraphic((canvas, _) => Portrait.DrawOnPitch(canvas, facts)));
        card.Elevation = 16;
        // Whatever is dropped on a slot stays there.
        home.DroppedItem.Subscribe(item =>
        {
            // The item may be another card than the one built here, so the handler moves what it
            // is given.
            item.Get<DragFollower>()?.ClearStartPosition();
            (item.Corner, item.Elevation) = (home.Object.Corner, 16);
        });
        return card;
    }

    static void DrawTurf(Painter painter, Vector2 size)
    {
        for (var y = 0; y < size.Y; y += 150)
            painter.Canvas.DrawRect(0, y, size.X, 150, painter.Fill(y % 300 == 0 ? Palette.Turf : Palette.TurfDark));
        var line = painter.Stroke(new SKColor(0xd1e9fff4), 10);
        // The field runs from -1050 to 3150, so its middle is the halfway line at 1050, and both
        // goal lines fall outside the 2200 units of turf.
        painter.Canvas.DrawRect(330, -1050, 1140, 4200, line);
        painter.Canvas.DrawLine(330, 1050, 1470, 1050, line);
        painter.Canvas.DrawCircle(900, 1050, 200, line);
    }
}
