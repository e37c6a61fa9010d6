/*
 * Tests how anchors, pivots and offsets place an object, and how rows, columns and grids arrange
 * their children. Most expectations are strings from Places, which lists the children in tree
 * order as corner and size. Changes to anchors and offsets show at once, while containers arrange
 * their children during a step. The last test guards the cost: untouched branches are not measured
 * again, and frames at rest allocate nothing.
 */
using System.Numerics;
using Fieldmark.Engine.Layout;
using Xunit;

namespace Fieldmark.Engine.Tests;

public class LayoutTests
{
    static SceneObject Item(float width, float height) => new SceneObject("item").Sized(width, height);

    /// <summary>
    /// Hidden children are listed too, and the order is that of the tree even where a row is
    /// reversed on screen.
    /// </summary>
    static string Places(SceneObject parent) =>
        string.Join(" ", parent.Children.Select(c => $"{c.Corner.X:0.#},{c.Corner.Y:0.#},{c.Width:0.#}x{c.Height:0.#}"));

    /// <summary>
    /// A new child fills its parent. The insets leave 400 - 10 - 30 = 360 by 200 - 20 - 40 = 140.
    /// With both anchors on the lower edge and an upper offset of -50, the child hangs at the
    /// bottom and follows it: 300 - 50 = 250. Setting Size gives the final size, whatever the
    /// anchors and pivot are.
    /// </summary>
    [Fact]
    public void Anchors_pivot_and_offsets_say_the_same_place_in_different_ways()
    {
        var child = new SceneObject("child");
        var parent = new SceneObject("parent", child).At(10, 20, 400, 200);
        Assert.Equal(new Vector2(400, 200), child.Size);
        child.Fill(new Insets(10, 20, 30, 40));
        Assert.Equal((new Vector2(10, 20), new Vector2(360, 140)), (child.Corner, child.Size));
        child.AnchorMin = new Vector2(0, 1);
        child.AnchorMax = new Vector2(1, 1);
        child.OffsetMin = new Vector2(0, -50);
        child.OffsetMax = new Vector2(0, 0);
        parent.Height = 300;
        Assert.Equal((new Vector2(0, 250), new Vector2(400, 50)), (child.Corner, child.Size));
        child.Pivot = new Vector2(0, 1);
        child.Size = new Vector2(100, 20);
        Assert.Equal(new Vector2(100, 20), child.Size);
    }

    /// <summary>
    /// In a parent of 400 x 200, Centred puts the child's middle on the given anchor: (400 - 30) /
    /// 2 = 185 by default, and 400 - 15 - 10 = 375 at the right edge with an offset of -10. Around
    /// changes the pivot without moving the child.
    /// </summary>
    [Fact]
    public void The_words_of_composition_place_things_where_they_say()
    {
        SceneObject Place(Action<SceneObject> word)
        {
            var child = new SceneObject("child");
            _ = new SceneObject("parent", child).At(0, 0, 400, 200);
            word(child);
            return child;
        }
        string Say(Action<SceneObject> word) => Places(Place(word).Parent!);
        Assert.Equal("10,20,30x40", Say(c => c.At(10, 20, 30, 40)));
        Assert.Equal("0,0,30x40", Say(c => c.Sized(30, 40)));
        Assert.Equal("0,0,400x40", Say(c => c.Tall(40)));
        Assert.Equal("0,0,30x200", Say(c => c.Wide(30)));
        Assert.Equal("185,80,30x40", Say(c => c.Centred(30, 40)));
        Assert.Equal("375,180,30x40", Say(c => c.Centred(30, 40, 1, 1, -10)));
        Assert.Equal("5,5,390x190", Say(c => c.Fill(5)));
        Assert.Equal("10,20,30x40", Say(c => c.At(10, 20, 30, 40).Around(0, 1)));
    }

    /// <summary>
    /// The child's corner lies at (-50, -50) from the common centre (550, 550). Turned by 90
    /// degrees it comes to (50, -50), and doubled to (100, -100), which is (650, 450) on the stage.
    /// </summary>
    [Fact]
    public void Points_of_a_turned_and_scaled_object_are_found_on_the_stage_and_back()
    {
        var child = new SceneObject("child").At(0, 0, 100, 100).Turned(90);
        var parent = new SceneObject("parent", child).At(500, 500, 100, 100).Scaled(2);
        using var game = new TestGame(parent);
        Assert.Equal(new Vector2(650, 450), Round(child.ToStage(Vector2.Zero)));
        Assert.Equal(Vector2.Zero, Round(child.FromStage(new Vector2(650, 450))));
    }

    /// <summary>
    /// Turning leaves tiny errors in the floats, which would break an exact comparison.
    /// </summary>
    static Vector2 Round(Vector2 v) => new(MathF.Round(v.X, 2), MathF.Round(v.Y, 2));

    /// <summary>
    /// The row is 300 x 100 and its items take 150 in width. In the middle they start at (300 -
    /// 150) / 2 = 75, with tops at 30 and 20. A growing item takes the spare 150 and becomes 250
    /// wide. A hidden one takes no room, so the second moves to 0 while the first is still listed
    /// with its old size.
    /// </summary>
    [Theory]
    [InlineData("spacing", "0,0,100x40 110,0,50x60")]
    [InlineData("overlap", "0,0,100x40 80,0,50x60")]
    [InlineData("middle", "75,30,100x40 175,20,50x60")]
    [InlineData("reversed", "50,0,100x40 0,0,50x60")]
    [InlineData("padding", "7,9,100x40 107,9,50x60")]
    [InlineData("grow", "0,0,250x40 250,0,50x60")]
    [InlineData("fill across", "0,0,100x100 100,0,50x60")]
    [InlineData("hidden", "0,0,100x40 0,0,50x60")]
    public void A_row_arranges_its_children(string what, string expected)
    {
        SceneObject a = Item(100, 40), b = Item(50, 60);
        var row = new Row();
        switch (what)
        {
            case "spacing": row.Spacing = 10; break;
            case "overlap": row.Spacing = -20; break;
            case "middle": row.Alignment = new Vector2(0.5f); break;
            case "reversed": row.Reversed = true; break;
            case "padding": row.Padding = new Insets(7, 9, 0, 0); break;
            case "grow": a.Grow(); break;
            case "fill across": a.Wide(100); break;
            case "hidden": a.Active = false; break;
        }
        using var game = new TestGame(row.At(0, 0, 300, 100).Children(a, b));
        game.Step();
        Assert.Equal(expected, Places(row.Object));
    }

    /// <summary>
    /// The inner row is as high as its tallest item, so the column is 20 + 5 + 50 = 75 and, with
    /// the new item, 20 + 5 + 80 = 105. Hiding the row also removes the spacing before it, which
    /// leaves 20.
    /// </summary>
    [Fact]
    public void A_column_as_tall_as_its_content_follows_every_change_below_it()
    {
        var inner = new Row().Tall(0).Children(Item(10, 30), Item(10, 50));
        inner.Object.Attach(new ContentSizeFitter { VerticalFit = FitMode.PreferredSize });
        var column = new Column { Spacing = 5 }.At(0, 0, 200, 0).And(new ContentSizeFitter { VerticalFit = FitMode.PreferredSize })
            .Children(Item(100, 20), inner);
        using var game = new TestGame(column);
        game.Step();
        Assert.Equal(75, column.Object.Height);
        inner.Object.Add(Item(10, 80));
        game.Step();
        Assert.Equal(105, column.Object.Height);
        inner.Object.Active = false;
        game.Step();
        Assert.Equal(20, column.Object.Height);
    }

    /// <summary>
    /// With 0 columns as many cells are used as fit, and 3 * 100 + 2 * 10 fills the width of 320
    /// exactly. Two columns aligned to the middle start at (320 - 210) / 2 = 55, and the single
    /// cell of the last row at (320 - 100) / 2 = 110. Items take the cell size in place of their
    /// own 1 x 1.
    /// </summary>
    [Theory]
    [InlineData(2, 0, "0,0,100x50 110,0,100x50 0,60,100x50 110,60,100x50 0,120,100x50")]
    [InlineData(0, 0, "0,0,100x50 110,0,100x50 220,0,100x50 0,60,100x50 110,60,100x50")]
    [InlineData(2, 0.5f, "55,0,100x50 165,0,100x50 55,60,100x50 165,60,100x50 110,120,100x50")]
    public void A_grid_fills_row_after_row(int columns, float alignment, string expected)
    {
        var grid = new Grid
        {
            CellSize = new Vector2(100, 50), Spacing = new Vector2(10), Columns = columns,
            Alignment = new Vector2(alignment, 0), AlignsLastRow = true,
        }.At(0, 0, 320, 500);
        for (var i = 0; i < 5; i++)
            grid.Object.Add(Item(1, 1));
        using var game = new TestGame(grid);
        game.Step();
        Assert.Equal(expected, Places(grid.Object));
    }

    /// <summary>
    /// The counter sits in the row that isn't touched, so a further call to it would mean that
    /// layout spreads to siblings. Twenty steps let everything settle before the allocations of
    /// fifty resting ones are counted.
    /// </summary>
    [Fact]
    public void Only_what_changed_is_laid_out_again_and_a_resting_frame_does_nothing()
    {
        var counted = new Counter();
        var text = Item(10, 10);
        var changing = new Row().At(0, 0, 100, 100).Children(text);
        var resting = new Row().At(0, 200, 100, 100).Children(counted.Sized(10, 10));
        using var game = new TestGame(new SceneObject("root", changing, resting));
        game.Step();
        var before = counted.Calls;
        text.Size = new Vector2(20, 10);
        game.Step();
        Assert.Equal(before, counted.Calls);
        game.Step(20);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        game.Step(50);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - allocated);
    }

    /// <summary>
    /// Reports a fixed size and counts the calls for both axes together.
    /// </summary>
    sealed class Counter : Component, ILayoutElement
    {
        public int Calls;

        public LayoutSize Measure(Axis axis)
        {
            Calls++;
            return new LayoutSize(5, 5);
        }
    }
}
