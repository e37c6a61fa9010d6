/*
 * Covers layout components that take their measure from a parent, another object or a target
 * rectangle. The tests follow one pattern: lay out once, change the thing that is followed, step,
 * and compare the new size or place. The first step matters, because it shows that a later change
 * is noticed and not merely read at the start. The tooltip is the exception, as SetPosition places
 * it at once, without a step in between.
 */
using System.Numerics;
using System.Reactive.Subjects;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Engine.Tests;

/// <summary>Layouts that depend on something other than their own children.</summary>
public class FollowingTests
{
    /// <summary>
    /// A shape of 2 to 1 takes the full width in a square of 400 and is limited by the height in
    /// 800 x 200. At 401 x 200, almost the same ratio, it follows the width and becomes 200.5 high.
    /// The second child keeps its size of 100 x 50 and is scaled instead, so its factor is the
    /// expected width divided by 100.
    /// </summary>
    [Theory]
    [InlineData(400, 400, 400, 200)]
    [InlineData(800, 200, 400, 200)]
    [InlineData(401, 200, 401, 200.5f)]
    public void A_shape_fits_into_its_parent_and_follows_it(float width, float height, float expectedWidth, float expectedHeight)
    {
        var child = new ResizeRectTransformToFitParent { BaseSize = new Vector2(2, 1) };
        var scaled = new ScaleTransformToFitParent().Centred(100, 50);
        var parent = new SceneObject("parent", child, scaled).At(0, 0, 10, 10);
        using var game = new TestGame(parent);
        game.Step();
        parent.Size = new Vector2(width, height);
        game.Step();
        Assert.Equal(new Vector2(expectedWidth, expectedHeight), child.Object.Size);
        Assert.Equal(expectedWidth / 100, scaled.Object.Scale.X, 4);
    }

    /// <summary>
    /// The height is the larger of content and parent: 100 against 300 gives 300, then 400 when the
    /// parent grows, and 900 once the text exceeds it.
    /// </summary>
    [Fact]
    public void Short_content_is_stretched_to_the_parent_and_long_content_is_not_cut()
    {
        var text = new SceneObject("text").Sized(10, 100);
        var content = new Column().Tall(0).And(new ContentSizeFitterWithMinFromParent { VerticalFit = FitMode.PreferredSize })
            .Children(text);
        var view = new SceneObject("view", content).At(0, 0, 300, 300);
        using var game = new TestGame(view);
        game.Step();
        Assert.Equal(300, content.Object.Height);
        view.Height = 400;
        game.Step();
        Assert.Equal(400, content.Object.Height);
        text.Height = 900;
        game.Step();
        Assert.Equal(900, content.Object.Height);
    }

    /// <summary>
    /// Stands in for a sliding element. The test pushes the moving state by hand, and a subscriber
    /// gets the current value at once, false at the start.
    /// </summary>
    sealed class Drawer : MovingUIElement
    {
        public readonly BehaviorSubject<bool> Moving = new(false);
        public override IObservable<bool> OnMovingChanged => Moving;
    }

    /// <summary>
    /// At 1800 the drawer covers 120 of the stage, less than the minimum of 176, so the list ends
    /// at 1920 - 176 = 1744. At 1400 it covers 520 and the list shrinks to 1400 without being
    /// marked, because the drawer reports that it moves. After the movement has ended, the test
    /// marks the list for layout itself.
    /// </summary>
    [Fact]
    public void A_list_keeps_clear_of_a_drawer_while_it_slides()
    {
        var drawer = new Drawer().At(0, 1800, 1080, 600);
        var list = new SetRectTransformOffsetToOtherSideLength { Other = drawer, MinOffset = 176 };
        using var game = new TestGame(new SceneObject("root", list, drawer));
        game.Step();
        Assert.Equal(1744, list.Object.Height);
        drawer.Moving.OnNext(true);
        drawer.Object.Corner = new Vector2(0, 1400);
        game.Step();
        Assert.Equal(1400, list.Object.Height);
        drawer.Moving.OnNext(false);
        drawer.Object.Active = false;
        list.Object.MarkForLayout();
        game.Step();
        Assert.Equal(1744, list.Object.Height);
    }

    /// <summary>
    /// The tooltip is 220 + 2 * 10 = 240 wide and 100 high, with an arrow of 40 between it and the
    /// target. Centred over a target at 500 it starts at 520 - 120 = 400, and above one at 1000 its
    /// top is 1000 - 40 - 100 = 860. Auto goes below when the top would be negative, whereas Above
    /// accepts -40. Near the sides it is shifted: x = 40 would give -60 and ends at 20.
    /// </summary>
    [Theory]
    [InlineData(500, 1000, TooltipPositioningType.Auto, 400, 860, true)]
    [InlineData(500, 100, TooltipPositioningType.Auto, 400, 240, false)]
    [InlineData(500, 100, TooltipPositioningType.Above, 400, -40, true)]
    [InlineData(40, 1000, TooltipPositioningType.Auto, 20, 860, true)]
    [InlineData(10, 1000, TooltipPositioningType.Auto, 0, 860, true)]
    [InlineData(1000, 1000, TooltipPositioningType.Below, 820, 1140, false)]
    public void A_tooltip_stands_beside_its_target_and_stays_on_the_stage(
        float x, float y, TooltipPositioningType type, float left, float top, bool above)
    {
        var content = new Column { Padding = 10 }.Children(new SceneObject("text").Sized(220, 80));
        var arrow = new Box();
        var tooltip = new TooltipController
        {
            Content = content, Pointer = arrow.Sized(60, 40), PointerImage = arrow, ShiftBuffer = 30,
            PointerTopColour = SKColors.Red, PointerBottomColour = SKColors.Blue,
        };
        using var game = new TestGame(new SceneObject("root", tooltip.Children(content, arrow)));
        game.Step();
        tooltip.SetPosition(SKRect.Create(x, y, 40, 100), type);
        var place = content.Object.StageRect;
        Assert.Equal((left, top, 240f), (place.Left, place.Top, place.Width));
        // Above the target the arrow hangs from the lower edge of the content and so takes the
        // bottom colour; below the target it takes the top colour.
        Assert.Equal(above ? SKColors.Blue : SKColors.Red, arrow.Colour);
        Assert.Equal(above ? y - 40 : y + 100, arrow.Object.StageRect.Top);
        // Selecting the content and stepping once puts the tooltip away.
        game.Runtime.Input.Selected = content;
        game.Step();
        Assert.False(tooltip.Object.Active);
    }

    /// <summary>
    /// The second text is longer but gets ten times the preferred width, so the height has to be
    /// measured anew and can't be kept from the first. Centre then puts the middle of the content
    /// at half the stage's height.
    /// </summary>
    [Fact]
    public void A_tooltip_is_as_high_as_each_of_its_texts()
    {
        var (text, line) = (new Label { Wrap = true }, new LayoutElement());
        var content = new Column().Children(text.And(line));
        var tooltip = new TooltipController { Content = content };
        using var game = new TestGame(new SceneObject("root", tooltip.Children(content)));
        (text.Text, line.PreferredWidth) = ("Short", 60);
        tooltip.SetPosition(SKRect.Create(500, 1000, 40, 100), TooltipPositioningType.Auto);
        game.Step();
        (text.Text, line.PreferredWidth) = ("Long enough for two lines, but not for any more", 600);
        tooltip.Centre();
        game.Step();
        Assert.Equal(text.Layout.Size.Height, content.Object.Height);
        Assert.Equal(Stage.Height / 2, content.Object.StageRect.MidY);
    }
}
