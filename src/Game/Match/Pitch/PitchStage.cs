using Fieldmark.Client.Ui.Cameras;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>The pitch with all that lies on it, and the table before it on which the player's hand rests. It fills the stage.</summary>
public sealed class PitchStage : ISceneItem
{
    const float TableTop = 1296, TableTopWhilePicking = 1616;

    public PitchStage()
    {
        var camera = new Camera();
        var world = new Perspective { Camera = camera };
        world.And(camera).And(new SceneCamera(camera)).And(new CanvasCamera());
        var turf = new Turf();
        Grid = new CardGridViewModel(Object, turf);
        Cards = new PitchCardsViewModel(Grid, world);
        Highlight = new SceneObject("Possession").At(796, 1006, 208, 322).Hidden();
        world.Children(turf, Grid, Cards, Highlight);
        Ball = new BallViewModel(Grid, world, turf);
        var table = new SceneObject("Table",
            new Hill { Colour = Palette.Panel }.At(-400, TableTop - 6, 1880, 8),
            new Hill { Colour = Palette.Ground }.At(-400, TableTop, 1880, 2),
            new Box { Colour = Palette.Ground }.Fill(new Insets(0, TableTop, 0, 0)));
        Field = world.With(new FieldViewModel(camera, turf, rise =>
        {
            Grid.MakeRoom(rise);
            Ball.Follow(rise);
            table.Moved(0, rise * (TableTopWhilePicking - TableTop));
        }));
        Object.Children(
            new Box { Colour = Palette.TurfDark }.Tall(TableTopWhilePicking + 40),
            world,
            table);
    }

    public SceneObject Object { get; } = new("Pitch");

    public FieldViewModel Field { get; }

    public CardGridViewModel Grid { get; }

    public PitchCardsViewModel Cards { get; }

    public BallViewModel Ball { get; }

    /// <summary>The ball in the centre and the card below it, which the lesson on possession points at.</summary>
    public SceneObject Highlight { get; }
}
