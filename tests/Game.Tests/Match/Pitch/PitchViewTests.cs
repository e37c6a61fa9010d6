/*
 * Checks the camera of the pitch against numbers worked out apart from it: where points of the
 * pitch land on the stage, and whether the stands used for picking cards keep them all in view.
 * Each test loads a Perspective with a matrix from PitchView.Look into a bare runtime and projects
 * points through it.
 */
using System.Numerics;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Game.Match.Pitch;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Pitch;

public class PitchViewTests
{
    [Theory]
    [InlineData(900, 1082, 0, -236, -690)]
    [InlineData(536, 456, 16, -236, -690)]
    [InlineData(1264, 1614, 160, -930, -1150)]
    public void A_point_of_the_pitch_is_seen_where_the_design_has_it(float u, float v, float h, float d, float t)
    {
        // The pitch is tilted by 41 degrees about the line v = 1092 and seen from 1900 away, so
        // nearer points are magnified. In the first case y is -10 and z is -236, which gives a
        // down of about 549, a scale of about 0.911 and a point near (540, 638).
        var a = 41 * Math.PI / 180;
        double y = v - 1092, z = h + d;
        var down = t + 1092 + y * Math.Cos(a) - z * Math.Sin(a);
        var scale = 1900 / (1900 - (y * Math.Sin(a) + z * Math.Cos(a)));
        var expected = new Vector2((float)(540 + (u - 900) * scale), (float)(214 + (down - 84) * scale));

        using var runtime = new Runtime();
        var pitch = new Perspective { Matrix = PitchView.Look(new Vector2(d, t)) };
        var card = new SceneObject("card") { Elevation = h }.At(u, v, 240, 252);
        runtime.Scenes.Load("match", new SceneObject("root", pitch.Children(card)));
        Assert.True(Vector2.Distance(expected, card.ToStage(Vector2.Zero)) < 0.05f, $"{expected} {card.ToStage(Vector2.Zero)}");
        Assert.True(Vector2.Distance(expected, pitch.ToStage(new Vector3(u, v, h))) < 0.05f);
        // The way back: a ray through the stage point, met with the level plane at height h, must
        // return to the point it came from.
        var found = pitch.Hit(expected, new Vector3(0, 0, h), Vector3.UnitZ)!.Value;
        Assert.True(Vector3.Distance(new Vector3(u, v, h), found) < 1, found.ToString());
    }

    /// <summary>From the upper edge of the last card to the lower edge of the button below the first one.</summary>
    [Theory]
    [InlineData(nameof(PitchView.Picking), 436, 1687)]
    [InlineData(nameof(PitchView.PickingWithOpponentGoalkeeper), 170, 1687)]
    [InlineData(nameof(PitchView.PickingWithPlayerGoalkeeper), 436, 1953)]
    public void Whoever_picks_cards_sees_all_of_them_with_their_buttons(string camera, float top, float bottom)
    {
        const float belowScore = 140, aboveTable = 1558;
        using var runtime = new Runtime();
        // The attribute can carry only a constant, so the camera comes by name. GetField finds
        // public fields alone; as a property or a private field it would give null here.
        var stand = (Vector2)typeof(PitchView).GetField(camera)!.GetValue(null)!;
        var pitch = new Perspective { Matrix = PitchView.Look(stand, rise: 1) };
        runtime.Scenes.Load("match", pitch.Children());
        Assert.InRange(pitch.ToStage(new Vector3(900, top, 16)).Y, belowScore, aboveTable);
        Assert.InRange(pitch.ToStage(new Vector3(900, bottom, 16)).Y, belowScore, aboveTable);
    }
}
