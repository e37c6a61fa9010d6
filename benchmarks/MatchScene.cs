/*
 * Builds a match screen out of engine objects: a pitch in perspective with cards on it, a
 * scrolling grid of tiles, a hand of turned cards and two player panels. The constructor assembles
 * the tree once and loads it into the runtime as "match". From then on Move changes the scroll
 * position and the height of the pitch cards, and Frame steps and draws the runtime. Most measures
 * come from MatchPicture, so a change of layout there moves the objects here too.
 */
using System.Numerics;
using Fieldmark.Client.Kit;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Text;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Pitch;
using SkiaSharp;
using static Fieldmark.Client.Kit.Controls;

namespace Fieldmark.Bench;

/// <summary>The same as <see cref="MatchPicture"/>, as a scene of the engine.</summary>
sealed class MatchScene
{
    /// <summary>
    /// Only the cards on the pitch, kept so that Move can raise them; tiles and hand cards are not
    /// among them.
    /// </summary>
    readonly List<SceneObject> _cards = [];
    readonly ScrollView _list;
    readonly Runtime _runtime;

    public MatchScene(Runtime runtime, MatchPicture picture)
    {
        _runtime = runtime;
        var pitch = new Perspective { Matrix = PitchView.Look(PitchView.Midfield) };
        var turf = new CustomGraphic((painter, _) =>
        {
            // Fourteen bands of 150 make up the height of 2100 given to the turf below, so these
            // numbers have to change together.
            for (var i = 0; i < 14; i++)
                painter.Canvas.DrawRect(SKRect.Create(0, i * 150, 1800, 150), painter.Fill(i % 2 == 0 ? Palette.Turf : Palette.TurfDark));
        });
        pitch.Children(turf.And(new DrawOrder { Order = -1 }).At(0, 0, 1800, 2100));
        for (var i = 0; i < MatchPicture.PitchCards; i++)
        {
            var place = MatchPicture.PlaceOf(i);
            // Both numbers come from the index and stay single digits: card 13 shows 3 and, from
            // 91, 1. The first eleven cards have the edge colour of the upper panel, the others
            // that of the lower one.
            SceneObject card = new RawImage { Picture = picture.Portraits[i] }.At(place.X, place.Y, 240, 252).Children(
                new Box { Colour = Palette.Ink, Radius = 22 }.At(8, 168, 224, 76),
                new Box { Colour = Palette.Chalk, Radius = 18 }.At(14, 174, 104, 64),
                Write(i % 10, Palette.Ink).At(16, 175, 96, 62), Write(i * 7 % 10, Palette.Chalk).At(126, 175, 96, 62),
                new Box { Colour = Palette.Lamp, Radius = 19 }.At(194, 12, 38, 38),
                new Box { Colour = Palette.Go, Radius = 19 }.At(194, 56, 38, 38),
                new Box { Colour = SKColors.Transparent, Radius = 30, Edge = 8, EdgeColour = i < 11 ? Palette.Sky : Palette.Flare });
            card.Elevation = 16;
            _cards.Add(card);
            pitch.Children(card);
        }

        // The grid wants gaps, whereas MatchPicture holds steps from one tile to the next, so the
        // tile size is taken off. The height is the number of full rows times the step.
        var tiles = new Grid
        {
            CellSize = new Vector2(MatchPicture.TileWidth, MatchPicture.TileHeight), Columns = MatchPicture.TileColumns,
            Spacing = new Vector2(MatchPicture.TileStepX - MatchPicture.TileWidth, MatchPicture.TileStepY - MatchPicture.TileHeight),
        }.Tall(MatchPicture.Tiles / MatchPicture.TileColumns * MatchPicture.TileStepY);
        for (var i = 0; i < MatchPicture.Tiles; i++)
            tiles.Children(new SceneObject("Tile",
                new RawImage { Picture = picture.Cards[i % MatchPicture.PitchCards] }.At(0, 0, MatchPicture.TileWidth, 210),
                new Box { Colour = Palette.Ink, Radius = 19 }.At(35, 212, 80, 38),
                Plain($"x{i % 12}", MatchPicture.Small, TextAlign.Centre).At(0, 211, MatchPicture.TileWidth, 40)));
        var area = MatchPicture.List;
        // The tiles are passed twice: as the content to scroll, and as a child, which puts them
        // into the tree.
        _list = new ScrollView { Content = tiles }.And(new Mask()).At(area.Left, area.Top, area.Width, area.Height).Children(tiles);

        var root = new Box { Colour = Palette.Ground }.Children(pitch, _list);
        for (var i = 0; i < 5; i++)
        {
            var (centre, angle) = MatchPicture.HandPlaceOf(i);
            // The place is the middle of the card but At takes a corner, so half of 256 by 358 is
            // taken off.
            var card = new RawImage { Picture = picture.Cards[i] }.At(centre.X - 128, centre.Y - 179, 256, 358).Turned(angle);
            for (var j = 0; j < 4; j++)
                card.Children(Write((i + j) % 10, Palette.Chalk).At(-14, 14 + j * 60, 96, 62));
            root.Children(card);
        }
        // The lower panel starts at 1788 and is 132 high, so it ends at 1920.
        runtime.Scenes.Load("match", root.Children(Panel(0, Palette.Sky, "Osric_77", 0), Panel(1788, Palette.Flare, "Mirela_K", 1)));
    }

    public void Move(float scroll, float lift)
    {
        _list.ScrollTo(Axis.Vertical, scroll);
        // The lift is added to the 16 set in the constructor, not to the last elevation, so
        // repeated calls don't add up.
        foreach (var card in _cards)
            card.Elevation = 16 + lift;
    }

    public void Frame(SKCanvas canvas)
    {
        // A fixed step makes each frame advance the scene equally, however long the last one took.
        _runtime.Step(1 / 60.0);
        _runtime.Draw(canvas);
    }

    static Label Write(int number, SKColor colour)
    {
        var label = Plain($"{number}", MatchPicture.Number, TextAlign.Centre);
        label.Colour = colour;
        return label;
    }

    static SceneObject Panel(
        float y, SKColor side, string name, int player) => new Box { Colour = Palette.Ink }.At(0, y, 1080, 132).Children(
        new Box { Colour = side }.At(0, 0, 150, 132),
        Write(player + 1, Palette.Ink).At(27, 35, 96, 62),
        Plain(name, MatchPicture.Name).At(176, 10, 400, 60),
        new Box { Colour = Palette.Lamp, Radius = 54 }.At(900, 12, 160, 108),
        Write(player + 4, Palette.Ink).At(932, 35, 96, 62));
}
