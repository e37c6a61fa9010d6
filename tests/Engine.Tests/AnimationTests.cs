/*
 * Checks the animation code against exact numbers, from bare curve formulas up to tweens and clips
 * that move scene objects. Apart from the tests of pure curves, the tests build a TestGame, start
 * an animation and advance the clock with Step, so elapsed time depends on the step count and not
 * on the machine. A started run writes its first value inside the call, using the length of the
 * latest frame, which is why several tests step once before they start anything. Step takes a
 * frame count and a length in seconds; the expected values show 0.1 when the length is left out.
 */
using System.Numerics;
using Fieldmark.Engine.Animation;
using Fieldmark.Engine.Drawing;
using Xunit;
using static Fieldmark.Engine.Animation.Curves;
using static Fieldmark.Engine.Animation.EasingUtils;

namespace Fieldmark.Engine.Tests;

public class AnimationTests
{
    /// <summary>
    /// Values are compared to four decimals. Quadratic Out at 0.25 gives 1 - 0.75² = 0.4375, and
    /// Cubic InOut at 0.75 gives 1 - (2 · 0.25)³ / 2 = 0.9375. Linear accepts even an undefined
    /// direction, Back may leave the range 0 to 1, and Elastic returns -0.5 for -0.5, so a time
    /// below zero is not clamped there.
    /// </summary>
    [Theory]
    [InlineData(Curves.Type.Linear, (Direction)7, 0.3f, 0.3f)]
    [InlineData(Curves.Type.Sine, Direction.In, 0.5f, 0.2928932f)]
    [InlineData(Curves.Type.Quadratic, Direction.Out, 0.25f, 0.4375f)]
    [InlineData(Curves.Type.Cubic, Direction.InOut, 0.75f, 0.9375f)]
    [InlineData(Curves.Type.Quartic, Direction.InOut, 0.25f, 0.03125f)]
    [InlineData(Curves.Type.Quintic, Direction.Out, 0.5f, 0.96875f)]
    [InlineData(Curves.Type.Exponential, Direction.In, 0, 0)]
    [InlineData(Curves.Type.Exponential, Direction.Out, 1, 1)]
    [InlineData(Curves.Type.Exponential, Direction.InOut, 0.75f, 0.984375f)]
    [InlineData(Curves.Type.Circular, Direction.InOut, 0.5f, 0.5f)]
    [InlineData(Curves.Type.Back, Direction.Out, 0.9f, 1.01431f)]
    [InlineData(Curves.Type.Back, Direction.In, 0.1f, -0.01431f)]
    [InlineData(Curves.Type.Back, Direction.InOut, 0.25f, -0.0996818f)]
    [InlineData(Curves.Type.Bounce, Direction.Out, 0.54545456f, 0.75f)]
    [InlineData(Curves.Type.Bounce, Direction.Out, 0.8181818f, 0.9375f)]
    [InlineData(Curves.Type.Bounce, Direction.In, 1, 1)]
    [InlineData(Curves.Type.Elastic, Direction.In, -0.5f, -0.5f)]
    [InlineData(Curves.Type.Elastic, Direction.Out, 0.5f, 1.015625f)]
    [InlineData(Curves.Type.Elastic, Direction.InOut, 0.5f, 0.5f)]
    public void Curves_have_their_known_values(Curves.Type type, Direction direction, float t, float expected) =>
        Assert.Equal(expected, Curves.Ease(t, type, direction), 4);

    [Fact]
    public void Values_outside_the_enumerations_fail()
    {
        // Throws demands the exact exception type, so an undefined number and the defined member
        // Custom must keep failing in different ways.
        Assert.Throws<NotImplementedException>(() => Curves.Ease(0, Curves.Type.Quadratic, (Direction)3));
        Assert.Throws<NotImplementedException>(() => Curves.Ease(0, (Curves.Type)12, Direction.In));
        Assert.Throws<InvalidOperationException>(() => Curves.Ease(0, Curves.Type.Custom, Direction.In));
    }

    /// <summary>
    /// The default duration works out at 0.5 seconds, since a frame of 0.125 advances the value by
    /// 0.25. PlayOnce writes its end value twice before the callback, PingPong touches 1 and turns,
    /// and Loop shows 0 where 1 would be. With a delay, 0 is written at the call and the waiting
    /// frames write nothing.
    /// </summary>
    [Theory]
    [InlineData(CurveParams.TweenType.PlayOnce, 0f, "0.25 0.5 0.75 1 1 done")]
    [InlineData(CurveParams.TweenType.PingPong, 0f, "0.25 0.5 0.75 1 0.75 0.5 0.25 0")]
    [InlineData(CurveParams.TweenType.Loop, 0f, "0.25 0.5 0.75 0 0.25 0.5 0.75 0")]
    [InlineData(CurveParams.TweenType.PlayOnce, 0.3f, "0 0.25 0.5 0.75 1 1 done")]
    public void An_eased_value_runs_over_the_frames(CurveParams.TweenType type, float delay, string expected)
    {
        using var game = new TestGame();
        // Gives the clock a frame of 0.125 seconds, which the first value already counts.
        game.Step(1, 0.125);
        var values = new List<string>();
        using var stop = new CancellationTokenSource();
        var run = EasingUtils.Ease(new CurveParams { Curve = Curves.Type.Linear, Type = type, Delay = delay }, v =>
            values.Add(FormattableString.Invariant($"{v:0.###}")), stop.Token, () => values.Add("done"));
        // One value has arrived before any further frame, so callers see no frame with a stale
        // value.
        Assert.Single(values);
        game.Step(delay > 0 ? 10 : 7, 0.125);
        Assert.Equal(expected, string.Join(" ", values));
        // Cancelling ends the two repeating runs as Canceled and leaves a finished PlayOnce as it
        // was. The step after it would expose a late value or a callback raised by the
        // cancellation.
        stop.Cancel();
        game.Step();
        Assert.Equal(type == CurveParams.TweenType.PlayOnce ? TaskStatus.RanToCompletion : TaskStatus.Canceled, run.Status);
        Assert.Equal(expected, string.Join(" ", values));
    }

    [Fact]
    public void An_animation_without_length_jumps_and_a_frozen_clock_freezes_the_others()
    {
        using var game = new TestGame();
        game.Step();
        var value = -1f;
        // With a duration of zero the end value is written and the task completes within the call,
        // without a frame.
        Assert.True(EasingUtils.Ease(new CurveParams { Time = 0 }, v => value = v).IsCompletedSuccessfully);
        Assert.Equal(1, value);
        game.Runtime.Time.Scale = 0;
        game.Step();
        // Both runs write to the same variable, which held 1, so the final 0 shows that they did
        // write. A loop without length must neither finish nor divide its way to NaN while the
        // clock stands still.
        var run = EasingUtils.Ease(new CurveParams { Time = 0, Type = CurveParams.TweenType.Loop }, v => value = v);
        _ = EasingUtils.Ease(new CurveParams(), v => value = v);
        game.Step(100);
        Assert.Equal((0f, false), (value, run.IsCompleted));
    }

    /// <summary>
    /// The offset of 7 lies on neither end of the tween, so a test can tell an untouched position
    /// from a written one. The caller must dispose the returned game.
    /// </summary>
    static (TestGame Game, TweenRectPosition Tween) Tween()
    {
        var tween = new TweenRectPosition
        {
            Start = new Vector2(0), End = new Vector2(100), Curve = new CurveParams { Curve = Curves.Type.Linear, Time = 1 },
        };
        var game = new TestGame(tween.At(0, 0, 10, 10).Moved(7, 7));
        game.Step();
        return (game, tween);
    }

    [Fact]
    public void A_tween_has_one_animation_at_a_time_and_the_latest_wins()
    {
        var (game, tween) = Tween();
        using (game)
        {
            // Rounding removes the float error that adds up over frames, so exact comparison
            // works.
            float X() => MathF.Round(tween.Object.Position.X, 3);
            // The tween starts in the state false, so asking for false finishes at once and leaves
            // the position at 7.
            Assert.True(tween.SetState(false).IsCompletedSuccessfully);
            Assert.Equal(7, X());
            // Play starts from Start whatever the position is: 0 plus a tenth of the way gives 10.
            var first = tween.Play(true);
            Assert.Equal(10, X());
            game.Step(4);
            Assert.Equal(50, X());
            Assert.True(tween.SetState(true).IsCompletedSuccessfully);
            // SetState starts from the current 50 and takes the full second to reach 0: 45 at the
            // call, 40 after one frame. The replaced run ends as Canceled.
            var back = tween.SetState(false);
            game.Step();
            Assert.Equal((TaskStatus.Canceled, 40f), (first.Status, X()));
            tween.Snap(true);
            game.Step();
            Assert.Equal((TaskStatus.Canceled, 100f), (back.Status, X()));
            var last = tween.Play(false);
            // Destroying the object must end its run as well, or whoever awaits the task would
            // wait on.
            tween.Object.Destroy();
            game.Step();
            Assert.True(last.IsCanceled);
        }
    }

    [Fact]
    public void A_keyed_tween_moves_between_names_and_says_which_one_is_missing()
    {
        // The lengths and the duplicate key are chosen to tell the rules apart: the curve of the
        // target key counts, so "visible" is reached in 0.1 seconds and not 100, and the first of
        // two equal keys wins, so the end is zero and not 9.
        var tween = new TweenRectPositionDictionary
        {
            Values =
            [
                new() { Key = "hidden", Value = new Vector2(0, 600), Curve = new CurveParams { Time = 100 } },
                new() { Key = "visible", Value = new Vector2(0, 0), Curve = new CurveParams { Time = 0.1f } },
                new() { Key = "visible", Value = new Vector2(9, 9) },
            ],
        };
        using var game = new TestGame(tween.At(0, 0, 10, 10));
        tween.Snap("hidden");
        Assert.Equal(600, tween.Object.Position.Y);
        // Keys are case-sensitive. A missing key logs an error and returns a finished task instead
        // of throwing, and Play names both keys even when one of them exists.
        Assert.True(tween.SetState("Visible").IsCompletedSuccessfully);
        Assert.True(tween.Play("hidden", "gone").IsCompletedSuccessfully);
        Assert.Equal(["Missing keyframe for Visible", "Missing keyframe for hidden or gone"], game.Errors);
        var shown = tween.SetState("visible");
        game.Step(3);
        Assert.True(shown.IsCompletedSuccessfully);
        Assert.Equal(Vector2.Zero, tween.Object.Position);
    }

    sealed class View : Component
    {
        public float Value;
        public List<string> Calls = [];
    }

    /// <summary>
    /// The easing on a key shapes the stretch that leads up to it. At 0.75 the track is halfway
    /// from 10 to 20, Out turns 0.5 into 0.75, and the value is 17.5.
    /// </summary>
    static readonly Clip<View> Pop = new Clip<View>("pop", 1)
        .Track((v, x) => v.Value = x, (0, 0f), (0.5f, 10f), (1, 20f, Animation.Ease.Out))
        .Event(0, v => v.Calls.Add("begin")).Event(0.5f, v => v.Calls.Add("half")).Event(1, v => v.Calls.Add("end"));

    [Fact]
    public void A_clip_plays_samples_and_raises_each_event_once()
    {
        var view = new View();
        var player = view.With(new ClipPlayer(view, Pop));
        using var game = new TestGame(view);
        // Sampling writes the track values but raises no events, so Calls stays empty until Play.
        Pop.Sample(view, 0.75f);
        Assert.Equal(17.5f, view.Value);
        Assert.Empty(view.Calls);

        var played = player.Play("pop");
        game.Step(4, 0.25);
        Assert.True(played.IsCompletedSuccessfully && !player.IsPlaying);
        Assert.Equal((20f, "begin half end"), (view.Value, string.Join(" ", view.Calls)));

        _ = player.Play();
        // At speed zero frames do not advance the clip, so the 10 read below comes from setting
        // NormalisedTime, which writes to the view immediately.
        player.Speed = 0;
        game.Step();
        player.NormalisedTime = 0.5f;
        Assert.Equal(10, view.Value);
        player.Play("nothing");
        Assert.Contains("nothing", Assert.Single(game.Errors));
    }

    [Fact]
    public void A_clip_that_plays_itself_again_at_its_end_goes_on()
    {
        var view = new View();
        ClipPlayer player = null!;
        // The lambda captures the variable and not its value, so it may mention the player before
        // that exists; it first runs during Step. Four frames reach the end and restart the clip,
        // and the fifth brings it to 0.25, hence 2.5. Ending the old play must not stop the new
        // one.
        var again = new Clip<View>("again", 1).Track((v, x) => v.Value = x, (0, 0f), (1, 10f)).Event(1, v => _ = player.Play());
        player = view.With(new ClipPlayer(view, again));
        using var game = new TestGame(view);
        _ = player.Play();
        game.Step(5, 0.25);
        Assert.Equal((true, 2.5f), (player.IsPlaying, view.Value));
    }

    [Fact]
    public void A_keyed_curve_passes_its_keys()
    {
        // The last number of a key is the slope on leaving it. At 0.5 the slope of 2 adds 0.125 ·
        // 2 = 0.25 to the 0.5 of a flat curve, giving 0.75. Outside the keys the curve holds its
        // end values.
        var curve = new KeyedCurve(new(0, 0, 0, 2), new(1, 1, 0, 0), new(2, 0));
        Assert.Equal([0, 0.75f, 1, 0.5f, 0, 0], new[] { -1f, 0.5f, 1, 1.5f, 2, 3 }.Select(curve.Evaluate));
    }

    [Fact]
    public void Each_tween_moves_its_own_property_and_starts_from_where_that_stands()
    {
        HalfWay(new TweenCanvasAlpha(), 0, 1, 0.5f, item => item.Get<Layer>()!.Alpha);
        HalfWay(new TweenRectHeight(), 20, 40, 30, item => item.SizeDelta.Y);
        HalfWay(new TweenRectSize(), new(20), new(40), new(30), item => item.SizeDelta);
        HalfWay(new TweenRectAnchorMin(), new(0), new(1), new(0.5f), item => item.AnchorMin);
        HalfWay(new TweenRectAnchorMax(), new(0), new(1), new(0.5f), item => item.AnchorMax);
        HalfWay(new TweenLocalPosition(), new(20), new(40), new(30), item => item.LocalPosition);
        HalfWay(new TweenLocalScale(), new(2), new(4), new(3), item => item.Scale);

        static void HalfWay<T>(TypedTween<T> tween, T start, T end, T middle, Func<SceneObject, T> property) where T : struct
        {
            (tween.Start, tween.End, tween.Curve) = (start, end, new CurveParams { Curve = Curves.Type.Linear, Time = 0.2f });
            using var game = new TestGame(tween.At(0, 0, 10, 10));
            game.Step();
            // SetState moves from where the property stands, so it must first be put at the start.
            // One frame of 0.1 out of 0.2 seconds then gives the middle within the call.
            tween.Snap(false);
            _ = tween.SetState(true);
            Assert.Equal(middle, property(tween.Object));
        }
    }
}
