/*
 * Marks a slot with a tinted, edged box and, if a guard is given, his round portrait above a
 * shield with his defence. The parts are built once and start hidden. Show then recolours and
 * refills them, and makes the mark visible; it has no way to hide it again, so that is up to the
 * caller.
 */
using System.Globalization;
using Fieldmark.Art;
using Fieldmark.Game.Match.Cards;
using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>An empty slot in its side's colour: the ball lies there, or somebody from elsewhere would meet an attack through it.</summary>
sealed class SlotMark : Component
{
    const float FaceWidth = 128, FaceZoom = 0.68f;

    readonly Box _ground = new() { Radius = CardRadius - 2, Edge = 8 };
    readonly CardPortrait _face = new(DrawFace, SKRect.Create(FaceWidth, FaceWidth), FaceWidth / 2, FaceWidth, FaceZoom);
    readonly SceneObject _guard;
    readonly Label _defence = Plain("", Letters.Dela(72), TextAlign.Centre);

    public SlotMark()
    {
        var number = SideBySide(8, Icon("shield", 60), _defence.Sized(92, 80));
        number.Alignment = new Vector2(0.5f);
        _guard = new SceneObject("Guard",
            new Box { Colour = Palette.Chalk, Radius = FaceWidth / 2 + 6 }.Centred(FaceWidth + 12, FaceWidth + 12, y: -42)
                .Children(_face.At(6, 6, FaceWidth, FaceWidth)),
            number.Centred(200, 80, y: 72));
        this.Hidden().Children(_ground.Fill(new Insets(8)).Children(_guard));
    }

    /// <param name="guard">Whoever marks the slot from where he stands.</param>
    public void Show(bool isPlayer, ActiveCardModel? guard)
    {
        var colour = BannerColours.Of(isPlayer);
        (_ground.Colour, _ground.EdgeColour) = (colour.WithAlpha(64), colour.WithAlpha(guard == null ? (byte)255 : (byte)150));
        _guard.Active = guard != null;
        Object.Active = true;
        // The old face and number may stay, since their parent has just been switched off.
        if (guard == null)
            return;
        _face.Show(guard);
        _defence.Text = guard.Defence.Value.ToString(CultureInfo.InvariantCulture);
    }

    static void DrawFace(SKCanvas canvas, ActiveCardModel card)
    {
        // Clipped before the canvas is moved and scaled, so the circle is measured in the face's
        // own units.
        using var round = new SKRoundRect(SKRect.Create(FaceWidth, FaceWidth), FaceWidth / 2);
        canvas.ClipRoundRect(round, antialias: true);
        // A portrait point p lands at this shift plus p times the zoom, which puts the head at 64,
        // 64, the middle of the face.
        canvas.Translate(FaceWidth / 2 - Portrait.PitchHead.X * FaceZoom, FaceWidth / 2 - Portrait.PitchHead.Y * FaceZoom);
        canvas.Scale(FaceZoom);
        Portrait.DrawOnPitch(canvas, card.Facts);
    }
}
