/*
 * Draws small scenes and compares single pixels with the colours that the geometry predicts. Most
 * checks go through ColourAt, which takes stage coordinates on a stage of 1080 x 1920 and reflects
 * changes made just before the call. Tests that concern the room beside the stage resize it to a
 * window and draw into a bitmap of that size, so they read window pixels. Counters in custom
 * graphics, the error list and the allocation count cover what a pixel can't show: how often
 * something is drawn and at what cost.
 */
using System.Numerics;
using Fieldmark.Engine.Drawing;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Engine.Tests;

public class DrawingTests
{
    /// <summary>
    /// Pure colours keep the channels apart, so a mixture shows at once which box contributed to
    /// it. Black is what is seen where nothing is drawn.
    /// </summary>
    static readonly SKColor Red = new(255, 0, 0), Blue = new(0, 0, 255), Black = SKColors.Black;

    static Box Box(SKColor colour) => new() { Colour = colour };

    /// <summary>
    /// Red covers x from 0 to 100 and blue from 50 to 150, so x = 75 lies in both and shows which
    /// one is on top. Raising the index of red puts it behind blue in the list and therefore above
    /// it in the picture.
    /// </summary>
    [Fact]
    public void Later_siblings_and_scenes_lie_on_top_and_hidden_ones_are_gone()
    {
        Box red = Box(Red).At(0, 0, 100, 100), blue = Box(Blue).At(50, 0, 100, 100);
        using var game = new TestGame(new SceneObject("root", red, blue));
        Assert.Equal((Red, Blue, Blue), (game.ColourAt(25, 50), game.ColourAt(75, 50), game.ColourAt(125, 50)));
        red.Object.Index = 1;
        Assert.Equal(Red, game.ColourAt(75, 50));
        red.Object.Active = false;
        Assert.Equal((Black, Blue), (game.ColourAt(25, 50), game.ColourAt(75, 50)));
        red.Object.Active = true;
        red.Object.Position += new Vector2(500, 0);
        Assert.Equal(Red, game.ColourAt(525, 50));
    }

    /// <summary>
    /// Red hides blue completely before the layer is faded, so half of 255 is left in red and
    /// nothing in blue. If the boxes were faded one by one, about a quarter of the blue would shine
    /// through.
    /// </summary>
    [Fact]
    public void A_layer_fades_what_it_holds_as_one_picture()
    {
        var layer = new Layer { Alpha = 0.5f };
        using var game = new TestGame(new SceneObject("root", Box(Blue).At(0, 0, 100, 100), Box(Red).At(0, 0, 100, 100)).And(layer));
        var colour = game.ColourAt(50, 50);
        Assert.InRange(colour.Red, 126, 129);
        Assert.Equal(0, colour.Blue);
        layer.Alpha = 0;
        Assert.Equal(Black, game.ColourAt(50, 50));
    }

    /// <summary>
    /// The red box reaches far beyond the masked square from 100 to 200. The point (102, 102) is
    /// inside the square but in the corner that the radius of 40 rounds off. Without saturation red
    /// turns into a dark grey with equal channels; at full saturation and half brightness it stays
    /// red at about 127, and the mask still holds.
    /// </summary>
    [Fact]
    public void A_mask_cuts_off_what_reaches_beyond_it_and_a_tone_greys_it()
    {
        var masked = new SceneObject("masked", Box(Red).At(-50, -50, 500, 500)).At(100, 100, 100, 100).And(new Mask { Radius = 40 })
            .And(new Tone { Saturation = 0 });
        using var game = new TestGame(masked);
        Assert.Equal((Black, Black, Black), (game.ColourAt(90, 150), game.ColourAt(210, 150), game.ColourAt(102, 102)));
        var grey = game.ColourAt(150, 150);
        Assert.True(grey.Red is > 40 and < 70 && grey.Red == grey.Blue, grey.ToString());
        var tone = masked.Get<Tone>()!;
        (tone.Saturation, tone.Brightness) = (1, 0.5f);
        var dimmed = game.ColourAt(150, 150);
        Assert.True(dimmed is { Red: > 120 and < 135, Green: 0, Blue: 0 }, dimmed.ToString());
        Assert.Equal(Black, game.ColourAt(90, 150));
    }

    /// <summary>
    /// The centre is at (-200, 100), 250 away from the sampled point. A disc of 100 doesn't reach
    /// it, but one grown threefold does, although the object's own rectangle still ends at x =
    /// -100. Leaving things out by that rectangle alone would lose the disc.
    /// </summary>
    [Fact]
    public void Rings_that_grow_onto_the_stage_are_seen()
    {
        var rings = new Rings { Discs = [(100, Red)] }.At(-300, 0, 200, 200);
        using var game = new TestGame(rings);
        Assert.Equal(Black, game.ColourAt(50, 100));
        rings.Growth = 3;
        Assert.Equal(Red, game.ColourAt(50, 100));
    }

    /// <summary>
    /// The picture is half red, half blue, so stretched to a width of 300 it changes colour at 150.
    /// Default sampling doesn't blend neighbours, which keeps the pixels near that border pure. The
    /// tint multiplies the channels: red times blue gives black.
    /// </summary>
    [Fact]
    public void A_sprite_is_stretched_and_tinted()
    {
        using var surface = SKSurface.Create(new SKImageInfo(20, 10));
        surface.Canvas.Clear(Red);
        using var paint = new SKPaint { Color = Blue };
        surface.Canvas.DrawRect(10, 0, 10, 10, paint);
        using var picture = surface.Snapshot();
        var image = new Image { Sprite = new Sprite(picture), Sampling = default }.At(0, 0, 300, 100);
        using var game = new TestGame(image);
        Assert.Equal((Red, Blue, Black), (game.ColourAt(140, 50), game.ColourAt(160, 50), game.ColourAt(310, 50)));
        image.Colour = new SKColor(255, 0, 0);
        Assert.Equal((Red, Black), (game.ColourAt(140, 50), game.ColourAt(160, 50)));
    }

    /// <summary>
    /// Far from the border the backdrop shows red at about half strength, its default dimming. At x
    /// = 540 red and black are blurred together, which halves that again. The blue bar comes after
    /// the backdrop and so must not enter it.
    /// </summary>
    [Fact]
    public void What_lies_behind_is_blurred_without_what_lies_before()
    {
        var blur = new BlurBehind();
        using var game = new TestGame(new SceneObject("root", Box(Red).At(0, 0, 540, 1920), blur, Box(Blue).At(0, 0, 1080, 100)));
        var (far, edge) = (game.ColourAt(200, 900), game.ColourAt(540, 900));
        Assert.InRange(far.Red, 125, 130);
        Assert.InRange(edge.Red, 45, 85);
        Assert.Equal(0, far.Blue);
    }

    /// <summary>
    /// At 2000 x 960 the stage is scaled by 0.5 to a width of 540, which leaves 730 on either side,
    /// and x = 50 lies there. Half brightness turns 255 into about 127. With the backdrop itself at
    /// half alpha the result lies midway between the two, at about 191.
    /// </summary>
    [Fact]
    public void A_backdrop_dims_the_room_beside_the_stage_like_the_stage()
    {
        var blur = new BlurBehind { Brightness = 0.5f };
        using var game = new TestGame(blur);
        game.Runtime.Stage.Resize(2000, 960);
        game.Runtime.Stage.Surround = static canvas => canvas.DrawColor(Red);
        using var window = new SKBitmap(2000, 960);
        using var canvas = new SKCanvas(window);

        Assert.InRange(RedBeside(), 125, 130);
        blur.Alpha = 0.5f;
        Assert.InRange(RedBeside(), 185, 197);
        blur.Enabled = false;
        Assert.Equal(255, RedBeside());

        // Steps and redraws before reading, so that a change to the backdrop made just before the
        // call is in the picture.
        byte RedBeside()
        {
            game.Runtime.Step(0.1);
            game.Runtime.Draw(canvas);
            return window.GetPixel(50, 500).Red;
        }
    }

    [Fact]
    public void A_moment_lends_its_colours_to_the_room_beside_the_stage_and_to_nothing_else()
    {
        // The line enters the stage at height 900 and leaves it at 1020, which is 450 and 510 in
        // window pixels, a fall of 60 over 540. Continued by 680 pixels to x = 50 it lies near
        // 374, and at x = 1950 near 586. The sampled points lie about 25 above and below it.
        var light = new SideLight { Upper = Red, Lower = Blue, Line = (900, 1020), Shown = 1 };
        using var game = new TestGame(Box(Black).And(light));
        game.Runtime.Stage.Resize(2000, 960);
        using var window = new SKBitmap(2000, 960);
        using var canvas = new SKCanvas(window);

        game.Runtime.Draw(canvas);

        // The line goes on at its slant: it lies higher on the left and lower on the right.
        Assert.All([(50, 350), (1950, 560)], place => Assert.InRange(window.GetPixel(place.Item1, place.Item2).Red, 100, 130));
        Assert.All([(50, 400), (1950, 610)], place => Assert.InRange(window.GetPixel(place.Item1, place.Item2).Blue, 100, 130));
        // This point is on the stage, where the black box must show no trace of the light.
        Assert.Equal(Black, window.GetPixel(1000, 480));
        light.Enabled = false;
        game.Runtime.Draw(canvas);
        Assert.Equal(Black, window.GetPixel(50, 350));
    }

    /// <summary>The window's first size on usual screens, the same at 125 %, a full screen, and sizes that it may be dragged to.</summary>
    [Theory]
    [InlineData(546, 972)]
    [InlineData(683, 1215)]
    [InlineData(1920, 1080)]
    [InlineData(541, 960)]
    [InlineData(540, 962)]
    [InlineData(540, 963)]
    public void Whatever_the_windows_size_no_dark_line_is_left_around_the_stage(int width, int height)
    {
        // Stage and side light are both red, so a dark pixel can only be a gap between them. Such
        // gaps threaten where the scaled stage ends between pixels: 546 x 972 allows a scale of
        // 546 / 1080, which makes the stage about 970.7 high. The limit of 100 lets the weaker
        // side light pass.
        using var game = new TestGame(Box(Red).And(new SideLight { Colour = Red, Shown = 1 }));
        game.Runtime.Stage.Resize(width, height);
        using var window = new SKBitmap(width, height);
        using var canvas = new SKCanvas(window);

        game.Runtime.Draw(canvas);

        Assert.All(Enumerable.Range(0, width), x => Assert.True(window.GetPixel(x, height / 2).Red > 100, $"column {x}"));
        Assert.All(Enumerable.Range(0, height), y => Assert.True(window.GetPixel(width / 2, y).Red > 100, $"line {y}"));
    }

    /// <summary>
    /// The loop reads ten colours, yet the page may be drawn only twice. A half transparent
    /// backdrop needs the page again, and the colour then lies between plain red at 255 and the
    /// dimmed 127. Once the backdrop is disabled, the page shows unchanged.
    /// </summary>
    [Fact]
    public void What_is_hidden_behind_a_frozen_backdrop_is_not_drawn_again()
    {
        var drawn = 0;
        var page = new CustomGraphic((painter, size) =>
        {
            drawn++;
            painter.Canvas.DrawRect(0, 0, size.X, size.Y, painter.Fill(Red));
        });
        var backdrop = new BlurBehind();
        var popup = new Box { Colour = Blue }.At(400, 400, 100, 100);
        using var game = new TestGame(page, new SceneObject("popup", backdrop, popup));
        for (var i = 0; i < 5; i++)
        {
            Assert.Equal(Blue, game.ColourAt(450, 450));
            Assert.InRange(game.ColourAt(100, 100).Red, 125, 130);
        }
        Assert.Equal(2, drawn);
        backdrop.Alpha = 0.5f;
        Assert.InRange(game.ColourAt(100, 100).Red, 185, 197);
        backdrop.Enabled = false;
        Assert.Equal(Red, game.ColourAt(100, 100));
    }

    /// <summary>
    /// A large box has it from a small picture of the corners, a small one from a picture of the whole, which does for a while if it grows.
    /// </summary>
    [Theory]
    [InlineData(48, 80, 700, 500)]
    [InlineData(48, 80, 340, 340)]
    [InlineData(32, 24, 400, 150)]
    [InlineData(32, 24, 100, 60)]
    [InlineData(32, 24, 501, 105)]
    [InlineData(36, 60, 707, 93)]
    [InlineData(0, 10, 25, 400)]
    public void A_shadow_is_as_soft_as_if_it_were_blurred_anew(float radius, float blur, float width, float height)
    {
        // The box itself is transparent, so nothing but its shadow changes the red ground.
        var shadow = new Shadow(10, 30, blur, Blue.WithAlpha(128));
        var box = new Box { Colour = SKColors.Transparent, Radius = radius, Shadow = shadow }.At(190, 200, width, height);
        using var game = new TestGame(Box(Red), box);
        using SKBitmap seen = new(1080, 1920), wanted = new(1080, 1920);
        // At this size a stage unit is one window pixel, so both bitmaps can be compared without
        // scaling.
        game.Runtime.Stage.Resize(1080, 1920);
        Assert.InRange(Difference(), 0, 4);
        // Growing by 15 % tests the reuse of an existing shadow picture, for which twice the
        // difference is allowed.
        box.At(190, 200, 1.15f * width, 1.15f * height);
        Assert.InRange(Difference(), 0, 8);
        // What is only compared would take longer than drawing if it held a picture.
        using var trace = new FrameTrace();
        // The call is made for its effect of recording the frame; its answer doesn't matter here.
        // The lower limit of 1 makes sure that something was recorded.
        trace.HasChanged(game.Runtime);
        Assert.InRange(trace.Size, 1, 2000);

        // Draws the scene and, beside it, the same rounded rectangle blurred directly with the
        // shadow's own paint and offset. Returns the largest difference in blue over the whole
        // picture, so a single bad pixel counts. Blue is enough, as the ground has none.
        int Difference()
        {
            game.Step();
            using (var canvas = new SKCanvas(seen))
                game.Runtime.Draw(canvas);
            using (var canvas = new SKCanvas(wanted))
            {
                using var paint = shadow.CreatePaint();
                canvas.Clear(Red);
                canvas.Translate(shadow.X, shadow.Y);
                canvas.DrawRoundRect(SKRect.Create(190, 200, box.Object.Width, box.Object.Height), radius, radius, paint);
            }
            return seen.Pixels.Zip(wanted.Pixels, (one, other) => Math.Abs(one.Blue - other.Blue)).Max();
        }
    }

    /// <summary>
    /// The tuple is evaluated from left to right, so the colour is read, and the frame drawn,
    /// before the counter. While the layer is opaque the graphic behind it isn't drawn at all; at
    /// half alpha one frame draws it once.
    /// </summary>
    [Fact]
    public void What_lies_behind_a_cover_is_drawn_only_while_the_cover_fades()
    {
        var drawn = 0;
        var layer = new Layer();
        using var game = new TestGame(new CustomGraphic((_, _) => drawn++), layer.Children(new StageCover().Children(Box(Blue))));
        Assert.Equal((Blue, 0), (game.ColourAt(100, 100), drawn));
        layer.Alpha = 0.5f;
        game.ColourAt(100, 100);
        Assert.Equal(1, drawn);
    }

    /// <summary>
    /// By order in the tree, row 2 would cover row 1. The higher elevation of blue must win
    /// although the boxes have different parents, until red is raised above it. The identity matrix
    /// keeps both at the same place and size.
    /// </summary>
    [Fact]
    public void Things_in_space_are_sorted_by_depth_wherever_they_hang()
    {
        var matrix = Matrix4x4.Identity;
        SceneObject low = Box(Red).At(0, 0, 100, 100), high = Box(Blue).At(0, 0, 100, 100);
        high.Elevation = 10;
        using var game =
            new TestGame(new Perspective { Matrix = matrix }.Children(new SceneObject("row 1", high), new SceneObject("row 2", low)));
        Assert.Equal(Blue, game.ColourAt(50, 50));
        low.Elevation = 20;
        Assert.Equal(Red, game.ColourAt(50, 50));
    }

    /// <summary>
    /// Seen from a height of 2000, a thing at 1000 appears 2000 / (2000 - 1000) = 2 times as large.
    /// Its square from 100 to 200 is therefore drawn from 200 to 400, and StageRect has to agree
    /// with the pixels.
    /// </summary>
    [Fact]
    public void A_thing_that_is_seen_from_straight_above_lies_where_it_is_drawn()
    {
        SceneObject thing = Box(Red).At(100, 100, 100, 100);
        thing.Elevation = 1000;
        using var game = new TestGame(new Perspective { Matrix = Perspective.FromEye(Vector2.Zero, 2000) }.Children(thing));
        Assert.Equal((Black, Red), (game.ColourAt(195, 195), game.ColourAt(205, 205)));
        Assert.Equal((Red, Black), (game.ColourAt(395, 395), game.ColourAt(405, 405)));
        Assert.Equal(new SKRect(200, 200, 400, 400), thing.StageRect);
    }

    /// <summary>
    /// The side changes at 90 and 270 degrees. At 80 or 100 degrees the card is nearly edge-on and
    /// reaches only about 50 * cos 80° = 8.7 to either side of x = 150, so the samples lie just 2
    /// away from it. Two different colours on the back reveal whether it is mirrored.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(80, false)]
    [InlineData(100, true)]
    [InlineData(180, true)]
    [InlineData(280, false)]
    public void A_card_shows_its_back_when_it_is_turned(float degrees, bool back)
    {
        // The back is red at its own left, which must stay at the left for whoever looks at it.
        SceneObject front = Box(Blue), rear = new SceneObject("rear", Box(Red).At(0, 0, 50, 100), Box(SKColors.White).At(50, 0, 50, 100));
        var card = new TwoSided { Front = front, Back = rear }.At(100, 100, 100, 100).Children(front, rear);
        card.Object.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees));
        using var game = new TestGame(new Perspective { Matrix = Perspective.FromEye(new Vector2(150, 150), 2000) }.Children(card));
        game.Step();
        Assert.Equal(back ? Red : Blue, game.ColourAt(148, 150));
        Assert.Equal(back ? SKColors.White : Blue, game.ColourAt(152, 150));
    }

    /// <summary>
    /// Two frames are drawn and the graphic throws, yet there is a single entry, which names its
    /// place in the tree. The box after it must still appear.
    /// </summary>
    [Fact]
    public void What_can_t_be_drawn_is_logged_once_and_left_out()
    {
        var bad = new CustomGraphic((_, _) => throw new InvalidOperationException("no ink")).Named("bad");
        using var game = new TestGame(new SceneObject("root", bad, Box(Red).At(0, 0, 100, 100)));
        Assert.Equal(Red, game.ColourAt(50, 50));
        Assert.Equal(Red, game.ColourAt(50, 50));
        Assert.Contains("root/root/bad", Assert.Single(game.Errors));
    }

    /// <summary>
    /// The first 40 frames let caches and buffers fill before counting starts. The half transparent
    /// layer and the mask are there so that their drawing is measured as well. The counter covers
    /// the current thread alone, so drawing has to stay on it.
    /// </summary>
    [Fact]
    public void A_frame_at_rest_is_drawn_without_allocating()
    {
        var root = new SceneObject("root");
        for (var i = 0; i < 50; i++)
            root.Add(Box(Red).At(i * 20, 0, 15, 15).Children(Box(Blue).Fill(3), new Rings { Discs = [(5, Blue)] }));
        root.Attach(new Layer { Alpha = 0.5f });
        root.Attach(new Mask());
        using var game = new TestGame(root);
        using var surface = SKSurface.Create(new SKImageInfo(1080, 1920));
        for (var i = 0; i < 40; i++)
            game.Runtime.Draw(surface.Canvas);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++)
            game.Runtime.Draw(surface.Canvas);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - allocated);
    }
}
