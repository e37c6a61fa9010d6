/*
 * Draws the waiting player's avatar in the middle of coloured rings, with five other faces around
 * it. Show sets the avatar and the ring colours for the mode. Update turns _bearing, which
 * DrawBeam uses to place the beam, and compares it with the fixed bearing that Other worked out
 * for each face, to light and enlarge that face. Rings, beam, avatar and bearings are measured
 * from Centre, so they move together with it.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Game.Match.Lobby;

/// <summary>The player amid rings, and a beam that circles him and lights up other faces as it passes.</summary>
sealed class SearchRadar : Component
{
    const float DegreesASecond = 120, BeamWidth = 22, BeamLength = 1000;

    static readonly Vector2 Centre = new(540, 700);
    static readonly float[] Radii = [1000, 830, 650, 520, 400, 290, 196];
    static readonly Vector2[] Places = [new(359, 144), new(926, 458), new(899, 979), new(180, 979), new(138, 486)];

    readonly Rings _rings = new() { Centre = Centre };
    readonly DownloadedTexture _avatar = new();
    readonly (SceneObject Face, Box Shade, float Bearing)[] _others;
    float _bearing = -90;

    public SearchRadar()
    {
        _others = [.. Places.Select(Other)];
        var own = new Mask { Radius = 146 }.Fill(new Insets(14)).Children(new RawImage().And(_avatar));
        this.And(new Mask()).Children(_rings, new CustomGraphic(DrawBeam));
        foreach (var other in _others)
            this.Children(other.Face);
        this.Children(new Box { Colour = Palette.Chalk, Radius = 160 }.At(Centre.X - 160, Centre.Y - 160, 320, 320).Children(own));
    }

    public void Show(GameMode mode, string avatarId)
    {
        var colours = mode switch
        {
            GameMode.Academy => ColourRun.Academy,
            GameMode.Training => ColourRun.Training,
            GameMode.Friendly => ColourRun.Friendly,
            _ => Inks.Dusk,
        };
        // Colour 0 is skipped: the seven radii, largest first, take colours 1 to 7, so a colour
        // run needs at least eight entries.
        _rings.Discs = [.. Radii.Select((radius, i) => (radius, colours[i + 1]))];
        _avatar.SetAsset(avatarId, AssetType.Avatar);
    }

    protected override void Update()
    {
        _bearing = (_bearing + DegreesASecond * (float)Runtime.Time.Delta) % 360;
        foreach (var (face, shade, bearing) in _others)
        {
            // Quickly lit by the beam's edge, and slowly dark again behind it.
            var passed = (_bearing - bearing + 720) % 360;
            // The beam's front edge met the face this many degrees ago, from 0 to below 360. At 11
            // light is 0.5, at 22 it is 1, at 102 it is back to 0.5, and from 182 on it is 0.
            var light = Math.Min(passed / BeamWidth, Math.Max(0, 1 - (passed - BeamWidth) / 160));
            shade.Colour = Palette.Ink.At(0.5f * (1 - light));
            face.Scaled(1 + 0.16f * light);
        }
    }

    static (SceneObject, Box, float) Other(Vector2 place, int number)
    {
        var portrait = new BakedGraphic((canvas, size) =>
        {
            canvas.Scale(size.X / Portrait.AvatarSize);
            Portrait.DrawAvatar(canvas, $"passer-by {number}");
        });
        var shade = new Box { Radius = 60 };
        var face = new Box { Colour = Palette.Ink, Radius = 66 }.At(place.X - 66, place.Y - 66, 132, 132)
            .Children(new Mask { Radius = 58 }.Fill(new Insets(8)).Children(portrait), shade.Fill(new Insets(6)));
        return (face, shade, float.RadiansToDegrees(MathF.Atan2(place.Y - Centre.Y, place.X - Centre.X)));
    }

    void DrawBeam(Painter painter, Vector2 size)
    {
        var reach = new SKRect(Centre.X - BeamLength, Centre.Y - BeamLength, Centre.X + BeamLength, Centre.Y + BeamLength);
        // The bearing is the front edge: the arc starts BeamWidth behind it and sweeps up to it,
        // which is what the lighting in Update counts from.
        painter.Canvas.DrawArc(reach, _bearing - BeamWidth, BeamWidth, useCenter: true, painter.Fill(Palette.Chalk.At(0.22f)));
    }
}
