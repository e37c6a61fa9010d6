/*
 * Paints a footballer from back to front, so the order of the calls in Draw decides what covers
 * what. The constructor turns the stance into joints around the hips at the origin, and the
 * drawing methods build their outlines from those joints, the kit and the build. Draw bends the
 * limbs once and hands the same bends to each method that needs them, which keeps arm and card, or
 * shin and thigh, together. DrawBust is a separate way in that uses fixed outlines and no stance.
 * Skin must be a valid index in both; Footballer.Draw sees to that with Checked before it creates
 * a painter.
 */
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Draws one footballer, limb by limb, from the far side to the near one.</summary>
sealed class FigurePainter
{
    const float LightUp = 7;
    const float SkinDepth = 0.3f;

    /// <summary>
    /// One entry for each skin tone, 0 to 5; any other index throws.
    /// </summary>
    static readonly SKColor[] Skins = Inks.Run(0xffd9bd, 0xf0bb93, 0xd99a6c, 0xb87548, 0x8d5534, 0x643a26);

    static readonly SKPath BustShoulders = Outline.Parse("M8 210C14 172 46 153 74 147Q100 172 126 147C154 153 186 172 192 210Z");
    static readonly SKPath BustNeck = Outline.Parse("M72 104V150Q100 178 127 150L121 112Z");
    static readonly SKPath BustCollar = Outline.Parse("M50 155L67 147Q100 184 133 147L150 155Q100 214 50 155Z");

    readonly Brush _brush;
    readonly Footballer _look;
    readonly Stance _stance;
    readonly Kit _kit;
    readonly SKColor _skin;
    readonly float _build;
    readonly bool _gloves;
    readonly bool _longSleeves;
    readonly int _motion;

    /// <summary>The light comes from the right of the picture, also when the figure is mirrored.</summary>
    readonly float _lightRight;

    // The body's own space: up along the spine, right across it, both starting at the hips.
    readonly SKPoint _up, _right, _neck, _nearShoulder, _farShoulder, _nearHip, _farHip;

    public FigurePainter(Brush brush, Footballer look)
    {
        _brush = brush;
        _look = look;
        _stance = Stance.Of(look.Pose, look.Compact);
        _kit = look.Kit;
        _skin = Skins[look.Skin];
        _build = look.Build;
        // The && binds first: a keeper has gloves in any pose, while long sleeves bring gloves
        // only to those who are neither referee nor manager.
        _gloves = _stance.Keeper || _kit is { LongSleeves: true } && look.Pose is not (Pose.Referee or Pose.Manager);
        _longSleeves = _stance.Keeper || _kit.LongSleeves;
        _motion = look.Motion;
        // The sign flips with the figure because shading is worked out in the mirrored space;
        // mirroring then turns it back to the right.
        _lightRight = look.Mirrored ? -9 : 9;

        _up = Outline.Direction(_stance.Spine);
        // A quarter turn of the spine: when up is (0, -1), right is (1, 0). Both keep the same
        // length, which Body and Across rely on.
        _right = new SKPoint(-_up.Y, _up.X);
        _neck = _up.Times(188);
        // Shoulders sit 24 below the neck along the spine, shifted by the stance. The hips are
        // lowered by 8 straight down the picture, whatever the lean.
        _nearShoulder = _neck + _stance.NearShoulder + _up.Times(-24);
        _farShoulder = _neck + _stance.FarShoulder + _up.Times(-24);
        _nearHip = _stance.NearHip + new SKPoint(0, 8);
        _farHip = _stance.FarHip + new SKPoint(0, 8);
    }

    /// <summary>
    /// Degrees by which the spine departs from upright: 0 at a spine of 180, 20 at 160. Shirt
    /// pattern, number and head turn with it.
    /// </summary>
    float Lean => 180 - _stance.Spine;

    /// <summary>
    /// Seen from the side, the far limbs come before the body and the near ones after it. Seen from
    /// the front, both legs go under the pelvis and the far arm comes after the head, without the
    /// far side's shadow. Each lower leg precedes its thigh so that the shorts cover its upper end.
    /// </summary>
    public void Draw()
    {
        using var mirrored = _brush.Placed(0, 0, mirrored: _look.Mirrored);
        var frontal = _stance.Frontal;
        // Limbs 0 to 3 are swayed here; Moved uses 4 to 7 for their lower halves and the head
        // takes 8, so no two share a number.
        var nearArm = Moved(_stance.NearArm, 0, 7);
        var farArm = Moved(_stance.FarArm, 1, 7);
        var nearLeg = Moved(_stance.NearLeg, 2, 3);
        var farLeg = Moved(_stance.FarLeg, 3, 3);

        if (!frontal)
            Arm(_farShoulder, farArm, far: true);
        LowerLeg(_farHip, farLeg, _stance.FarFoot, far: !frontal);
        Thigh(_farHip, farLeg, far: !frontal);
        if (frontal)
        {
            LowerLeg(_nearHip, nearLeg, _stance.NearFoot, far: false);
            Thigh(_nearHip, nearLeg, far: false);
        }
        Pelvis();
        if (!frontal)
        {
            LowerLeg(_nearHip, nearLeg, _stance.NearFoot, far: false);
            Thigh(_nearHip, nearLeg, far: false);
        }
        Neck();
        Shirt();
        Collar();
        // An arm behind the head must be painted before it; otherwise the near arm waits until
        // after the head and a held ball.
        if (_stance.ArmBehindHead)
            Arm(_nearShoulder, nearArm, far: false);
        Head();
        if (frontal)
        {
            // The card comes before the arm so that the hand covers its lower part and seems to
            // hold it.
            ShownCard(farArm);
            Arm(_farShoulder, farArm, far: false);
        }
        // A held ball lies under the near arm, any other ball on top of the whole figure.
        if (_stance.HoldsBall)
            Ball();
        if (!_stance.ArmBehindHead)
            Arm(_nearShoulder, nearArm, far: false);
        if (!_stance.HoldsBall)
            Ball();
    }

    /// <summary>Draws the head large, with neck, shoulders and collar, in a space of 200 x 200.</summary>
    public static void DrawBust(Brush brush, Footballer look)
    {
        var skin = Skins[look.Skin];
        // High hair needs room above; the shoulders stay on the lower edge.
        var scale = 1 - HeadPainter.HairAbove(look.Hair) / 190;
        // Shrinks towards the middle of the lower edge: with 19 of hair above, the scale is 0.9
        // and the offset (10, 20), so the bottom stays at 200.
        using var whole = brush.Placed(100 * (1 - scale), 200 * (1 - scale), scale);
        // The head is drawn in two passes around neck and shoulders. Both must use the same
        // placement, and the second leaves out what this one has already drawn.
        using (brush.Placed(92, 147, 1.13f))
            HeadPainter.DrawBehind(brush, look);
        brush.Fill(BustNeck, Inks.Mix(skin, Inks.Shadow, SkinDepth));
        brush.Cel(BustShoulders, look.Kit.Shirt, 9, 2);
        brush.Fill(BustCollar, look.Kit.Trim);
        using (brush.Placed(92, 147, 1.13f))
            HeadPainter.Draw(brush, look, skin, behind: false);
    }

    /// <summary>What is on the far side of the body lies a little in its shadow.</summary>
    static SKColor Seen(SKColor colour, bool far) => far ? Inks.Mix(colour, Inks.Shadow, 0.2f) : colour;

    /// <summary>
    /// Turns a place on the body, x across and y up from the hips, into the figure's space, so that
    /// it follows the lean.
    /// </summary>
    SKPoint Body(float x, float y) => _right.Times(x) + _up.Times(y);

    /// <summary>A few degrees to either side, always the same for one footballer and limb.</summary>
    float Sway(int limb, float most) => _motion == 0 ? 0 : ((_motion * 31 + limb * 17) % 13 - 6) / 6f * most;

    Bend Moved(Bend bend, int limb, float most) =>
        bend with { Upper = bend.Upper + Sway(limb, most), Lower = bend.Lower + Sway(limb + 4, most) };

    /// <summary>
    /// Works from shoulder to wrist, then lays the sleeve over the result. Upper and Lower are both
    /// directions in the figure's space, so the forearm's angle does not depend on the upper arm's.
    /// ShownCard repeats the lengths 112 and 100 to find the hand; change them together.
    /// </summary>
    void Arm(SKPoint shoulder, Bend bend, bool far)
    {
        var elbow = shoulder + Outline.Direction(bend.Upper).Times(112 * bend.UpperLength);
        var along = Outline.Direction(bend.Lower);
        var wrist = elbow + along.Times(100 * bend.LowerLength);

        using var shape = new SKPathBuilder();
        shape.AddLimb(shoulder, elbow, [new(-0.08f, 14 * _build), new(0.1f, 25 * _build), new(0.4f, 23 * _build), new(0.8f, 18 * _build),
            new(1.06f, 15)]);
        shape.AddLimb(elbow, wrist, [new(-0.12f, 13), new(0.08f, 18 * _build), new(0.3f, 19 * _build), new(0.7f, 13), new(1.05f, 10)]);
        // Fills the gap that opens at the elbow when the two halves meet at an angle.
        shape.AddCircle(elbow.X, elbow.Y, 16 * _build);
        // A bare hand joins the arm's outline before shading, so no edge shows at the wrist. A
        // glove has its own colour and is laid over the arm's end instead.
        if (!_gloves)
            AddHand(shape, wrist, along, far);
        using var bare = shape.Detach();
        _brush.Cel(bare, Seen(_skin, far), _lightRight * 0.8f, LightUp * 0.8f, SkinDepth);
        if (_gloves)
        {
            using var glove = Outline.Limb(wrist, wrist + along.Times(20),
                [new(-0.9f, 15), new(0, 17), new(0.6f, 24), new(1.4f, 25), new(2.3f, 18), new(2.7f, 8)]);
            _brush.Cel(glove, Seen(_kit.Boots, far), _lightRight, LightUp);
        }
        else
        {
            using var fingers = new SKPathBuilder();
            var side = new SKPoint(-along.Y, along.X);
            // Two short lines across the front of the hand part the fingers.
            foreach (var y in (ReadOnlySpan<float>)[-6, 2])
            {
                fingers.MoveTo(wrist + along.Times(29) + side.Times(y));
                fingers.LineTo(wrist + along.Times(41) + side.Times(y * 0.9f));
            }
            using var lines = fingers.Detach();
            _brush.Line(lines, Inks.Mix(Seen(_skin, far), Inks.Shadow, SkinDepth), 2.5f, roundEnds: true);
        }
        Sleeve(shoulder, elbow, wrist, far);
    }

    void Sleeve(SKPoint shoulder, SKPoint elbow, SKPoint wrist, bool far)
    {
        // Near the shoulder a shadow would look like a seam, so only the rest of the sleeve is shaded.
        using var whole = new SKPathBuilder();
        using var rest = new SKPathBuilder();
        if (_longSleeves)
        {
            // Both outlines share this forearm, so the shaded part ends exactly where the sleeve
            // does, just before the wrist.
            ReadOnlySpan<Girth> forearm = [new(-0.15f, 17), new(0.1f, 22), new(0.5f, 19), new(0.94f, 14, true)];
            whole.AddLimb(shoulder, elbow, [new(-0.17f, 15 * _build), new(0.02f, 26 * _build), new(0.3f, 28 * _build),
                new(1.05f, 20)]).AddLimb(elbow, wrist, forearm);
            rest.AddLimb(shoulder, elbow, [new(0.22f, 20 * _build), new(0.5f, 27 * _build), new(1.05f, 20)]).AddLimb(elbow, wrist, forearm);
        }
        else
        {
            whole.AddLimb(shoulder, elbow, [new(-0.17f, 15 * _build), new(0.02f, 26 * _build), new(0.3f, 30 * _build),
                new(0.64f, 31 * _build, true)]);
            rest.AddLimb(shoulder, elbow, [new(0.2f, 24 * _build), new(0.4f, 31 * _build), new(0.64f, 31 * _build, true)]);
        }
        using var sleeve = whole.Detach();
        using var shaded = rest.Detach();
        // The cuff is wider than the sleeve on purpose: the clip below trims it to the sleeve's
        // outline. It comes after the shading and so stays one flat colour.
        using var cuff = _longSleeves
            ? Outline.Limb(elbow, wrist, [new(0.82f, 18, true), new(0.97f, 18, true)])
            : Outline.Limb(shoulder, elbow, [new(0.53f, 36 * _build, true), new(0.66f, 36 * _build, true)]);

        _brush.Fill(sleeve, Seen(_kit.Shirt, far));
        using var within = _brush.Within(sleeve);
        using (_brush.Within(shaded))
            _brush.Shade(sleeve, _lightRight, LightUp);
        _brush.Fill(cuff, Seen(_kit.Trim, far));
    }

    // A loose hand: palm and fingers in one shape, the thumb on the side that faces the viewer.
    static void AddHand(SKPathBuilder arm, SKPoint wrist, SKPoint along, bool far)
    {
        // Turning the side round for a far arm moves the thumb to the other edge of the palm.
        var side = new SKPoint(-along.Y, along.X).Times(far ? -1 : 1);
        SKPoint At(float x, float y) => wrist + along.Times(x) + side.Times(y);
        arm.AddBlob([At(-12, -10), At(2, -11), At(16, -15), At(30, -15), At(42, -9), At(47, 0), At(42, 9), At(30, 13), At(14, 13),
            At(0, 11), At(-12, 10)]);
        arm.AddBlob([At(4, 8), At(12, 17), At(22, 22), At(30, 20), At(31, 14), At(22, 8)]);
    }

    (SKPoint Knee, SKPoint Ankle) Joints(SKPoint hip, Bend bend)
    {
        var knee = hip + Outline.Direction(bend.Upper).Times(172 * bend.UpperLength);
        return (knee, knee + Outline.Direction(bend.Lower).Times(160 * bend.LowerLength));
    }

    /// <summary>
    /// Draws skin, sock and boot in that order, each over the end of the one before. The skin
    /// starts under the shorts, at 0.16 of the thigh, so no gap shows below the hem.
    /// </summary>
    void LowerLeg(SKPoint hip, Bend bend, float foot, bool far)
    {
        var (knee, ankle) = Joints(hip, bend);
        // In side view the toes always point right, as mirroring is done for the whole figure.
        // From the front each foot may turn either way, and the sine of its angle tells which.
        var toesRight = !_stance.Frontal || MathF.Sin(foot * MathF.PI / 180) > 0;

        using var shape = new SKPathBuilder();
        shape.AddLimb(hip, knee, [new(0.16f, 30 * _build), new(0.34f, 38 * _build), new(0.7f, 30 * _build), new(0.95f, 24 * _build),
            new(1.08f, 18)]);
        // The calf bulges away from the toes.
        Girth Calf(float along, float back, float front, bool sharp = false) =>
            toesRight ? new(along, back, front, sharp) : new(along, front, back, sharp);
        shape.AddLimb(knee, ankle, [new(-0.1f, 17), new(0.05f, 23), Calf(0.28f, 30 * _build, 23), Calf(0.55f, 24 * _build, 20),
            Calf(0.85f, 15, 14), new(1.04f, 12)]);
        shape.AddCircle(knee.X, knee.Y, 23 * _build);
        using var leg = shape.Detach();
        _brush.Cel(leg, Seen(_skin, far), _lightRight, LightUp, SkinDepth);

        // Follows the leg's outline 1.5 wider from the calf down, so no skin shows beside the
        // sock. Changes to the leg's widths must be repeated here.
        using var sock = Outline.Limb(knee, ankle, [new(0.2f, 29, 27), Calf(0.28f, 30 * _build + 1.5f, 24.5f),
            Calf(0.55f, 24 * _build + 1.5f, 21.5f), Calf(0.85f, 16.5f, 15.5f), new(1.04f, 13.5f)]);
        // Wider than the sock and cut to it by the clip, which gives a trim band along its top.
        using var band = Outline.Limb(knee, ankle, [new(0.18f, 40, true), new(0.3f, 40, true)]);
        _brush.Fill(sock, Seen(_kit.Socks, far));
        using (_brush.Within(sock))
        {
            _brush.Shade(sock, _lightRight, LightUp);
            _brush.Fill(band, Seen(_kit.Trim, far));
        }

        // The boot lies along the foot; its sole is on the far side of the shin.
        var along = Outline.Direction(foot);
        // Keeps positive y on the sole's side for both directions: along (1, 0) and along (-1, 0)
        // both give (0, 1).
        var down = new SKPoint(-along.Y, along.X).Times(toesRight ? 1 : -1);
        SKPoint At(float x, float y) => ankle + along.Times(x) + down.Times(y);
        using var spikes = new SKPathBuilder();
        foreach (var x in (ReadOnlySpan<float>)[-12, 4, 36, 52])
            spikes.AddBlob([new(At(x - 5, 24), true), new(At(x + 5, 24), true), new(At(x + 3, 33), true), new(At(x - 3, 33), true)], 0);
        using var studs = spikes.Detach();
        _brush.Fill(studs, Inks.Mix(Seen(_kit.Boots, far), Inks.Shadow, 0.34f));
        using var boot = Outline.Blob([At(-22, 10), At(-20, -12), At(2, -16), At(26, -8), At(54, 2), At(66, 13), At(60, 22), At(20, 22),
            At(-14, 22)]);
        // The strip starts at 17 and reaches past the boot's lower edge near 22; the clip leaves
        // only the part within the boot.
        using var sole = Outline.Blob([new(At(-22, 17), true), new(At(66, 17), true), new(At(60, 27), true), new(At(-18, 27), true)], 0.6f);
        _brush.Fill(boot, Seen(_kit.Boots, far));
        using (_brush.Within(boot))
        {
            _brush.Shade(boot, _lightRight / 2, 7);
            _brush.Fill(sole, Seen(_kit.Trim, far));
        }
    }

    void Thigh(SKPoint hip, Bend bend, bool far)
    {
        var (knee, _) = Joints(hip, bend);
        // The shorts end with a hard edge at 0.6 of the way to the knee. The hem runs from 0.53 to
        // 0.62 and is cut to them, so it always ends flush.
        using var shorts = Outline.Limb(hip, knee, [new(-0.14f, 26 * _build), new(0.04f, 38 * _build), new(0.3f, 43 * _build),
            new(0.6f, 46 * _build, 45 * _build, true)]);
        using var hem = Outline.Limb(hip, knee, [new(0.53f, 60, true), new(0.62f, 60, true)]);
        _brush.Fill(shorts, Seen(_kit.Shorts, far));
        using (_brush.Within(shorts))
        {
            _brush.Shade(shorts, _lightRight * 1.3f, LightUp);
            _brush.Fill(hem, Seen(_kit.Trim, far));
        }
    }

    /// <summary>
    /// Closes the gap between the two thighs: from beside the hips down to 50 in the middle and up
    /// to 40 along the spine, where the shirt later covers it.
    /// </summary>
    void Pelvis()
    {
        using var pelvis = Outline.Blob([
            _nearHip + _right.Times(-26 * _build), _nearHip + new SKPoint(-6, 30), new((_nearHip.X + _farHip.X) / 2, 50),
            _farHip + new SKPoint(6, 30), _farHip + _right.Times(26 * _build), _up.Times(40)]);
        _brush.Cel(pelvis, _kit.Shorts, _lightRight, 4);
    }

    void Neck()
    {
        // Starts 14 below the neck point and ends 34 above it, so that shirt and head, both drawn
        // later, cover its two ends.
        using var path = Outline.Limb(_neck + _up.Times(-14), _neck + _up.Times(34),
            [new(-0.1f, 26 * _build), new(0.5f, 22 * _build), new(1, 22 * _build)]);
        _brush.Cel(path, Inks.Mix(_skin, Inks.Shadow, SkinDepth), 14, -4, 0.17f);
    }

    void Collar()
    {
        using var collar = Outline.Blob([Body(-30, 196), Body(-14, 176), Body(4, 166), Body(22, 178), Body(32, 196), Body(24, 204),
            Body(4, 184), Body(-20, 203)]);
        _brush.Fill(collar, _kit.Trim);
    }

    /// <summary>
    /// The outline runs up the near side, over the neck and down the far side, with sharp corners
    /// only at the hem. Everything after the fill is clipped to it, in a fixed order: pattern,
    /// folds, number, then the shade over all of them.
    /// </summary>
    void Shirt()
    {
        var hemNear = _nearHip + _right.Times(-31 * _build);
        var hemFar = _farHip + _right.Times(31 * _build);
        using var shirt = Outline.Blob([
            new(hemNear + _up.Times(-24), true),
            hemNear.Towards(_nearShoulder, 0.36f) + _right.Times(6),
            hemNear.Towards(_nearShoulder, 0.7f) + _right.Times(-7 * _build),
            _nearShoulder + _right.Times(-18 * _build) + _up.Times(-8),
            _nearShoulder + _right.Times(-8 * _build) + _up.Times(20),
            _neck + _right.Times(-22) + _up.Times(4),
            _neck + _up.Times(-4),
            _neck + _right.Times(22) + _up.Times(4),
            _farShoulder + _right.Times(8 * _build) + _up.Times(20),
            _farShoulder + _right.Times(18 * _build) + _up.Times(-8),
            hemFar.Towards(_farShoulder, 0.7f) + _right.Times(7 * _build),
            hemFar.Towards(_farShoulder, 0.36f) + _right.Times(-6),
            new(hemFar + _up.Times(-24), true),
            (hemNear + hemFar).Times(0.5f) + _up.Times(-34)], 0.9f);

        _brush.Fill(shirt, _kit.Shirt);
        using var within = _brush.Within(shirt);
        // Pattern and number are laid out for an upright body and turned with the spine. The folds
        // between them need no turn because Body already applies the lean.
        using (_brush.Placed(0, 0, degrees: Lean))
            Pattern();
        using var creases = new SKPathBuilder();
        creases.AddBlob([new(Body(-60, 140), true), Body(-20, 104), new(Body(22, 90), true), Body(-22, 92)]);
        creases.AddBlob([new(Body(-58, 70), true), Body(-14, 46), new(Body(34, 44), true), Body(-14, 32)]);
        creases.AddBlob([new(Body(64, 120), true), Body(34, 74), new(Body(8, 62), true), Body(32, 64)]);
        using var folds = creases.Detach();
        _brush.Fill(folds, Inks.Shadow.At(0.26f));
        using (_brush.Placed(0, 0, degrees: Lean))
            Number();
        _brush.Shade(shirt, _lightRight * 1.7f, 8);
    }

    /// <summary>
    /// Here the hips are at 0 and up is negative. Shapes reach well past the shirt, whose clip cuts
    /// them. Plain has no case and leaves the shirt's own colour.
    /// </summary>
    void Pattern()
    {
        var trim = _kit.Trim;
        switch (_kit.Pattern)
        {
            case KitPattern.Stripes:
                for (var i = -3; i <= 3; i++)
                    _brush.Box(i * 40 - 10, -240, 20, 320, trim);
                break;
            case KitPattern.Hoops:
                // Hoops of 26 start every 52, so shirt and trim are equally high.
                for (var i = 0; i < 5; i++)
                    _brush.Box(-140, -200 + i * 52, 280, 26, trim);
                break;
            case KitPattern.Halves:
                _brush.Box(0, -260, 160, 330, trim);
                break;
            case KitPattern.Sash:
                _brush.Fill(Sash, trim);
                break;
            case KitPattern.Band:
                _brush.Box(-140, -132, 280, 46, trim);
                break;
            case KitPattern.Chevron:
                _brush.Fill(Chevron, trim);
                break;
            case KitPattern.Pins:
                for (var i = -5; i <= 5; i++)
                    _brush.Box(i * 22 - 2, -240, 4, 320, trim);
                break;
            case KitPattern.Rings:
                // Largest first: radii 136, 102, 68 and 34, where the odd ones take the trim and
                // the even ones cover the middle with the shirt's colour again.
                for (var i = 4; i > 0; i--)
                    _brush.Disc(60, -60, i * 34, i % 2 == 1 ? trim : _kit.Shirt);
                break;
            case KitPattern.Yoke:
                _brush.Box(-140, -240, 280, 94, trim);
                break;
        }
    }

    static readonly SKPath Sash = Outline.Parse("M-110 -190L-70 -210L110 10L70 34Z");
    static readonly SKPath Chevron = Outline.Parse("M-130 -170L0 -96L130 -170V-122L0 -48L-130 -122Z");

    void Number()
    {
        if (_look.Number is not { } number)
            return;
        // Who turns sideways shows a narrower shirt.
        var width = (Across(_farShoulder) - Across(_nearShoulder) + Across(_farHip) - Across(_nearHip)) / 2
            + (_stance.ArmBehindHead ? 14 : 20);
        var middle = (Across(_farShoulder) + Across(_nearShoulder) + Across(_farHip) + Across(_nearHip)) / 4;
        using var digits = Lettering.Number(number.ToString(System.Globalization.CultureInfo.InvariantCulture), number > 9 ? 60 : 70);
        // A mirrored figure has its digits mirrored a second time, which makes them readable
        // again.
        using var _ = _brush.Placed(
            _stance.Frontal ? middle : middle + 4, _stance.ArmBehindHead && _look.Compact ? -60 : -74,
            Math.Min(1, width / digits.TightBounds.Width), mirrored: _look.Mirrored);
        // On a patterned shirt an outline in the shirt's colour parts the digits from the trim; it
        // has to lie under the fill.
        if (_kit.Pattern != KitPattern.Plain)
            _brush.Line(digits, _kit.Shirt, 12);
        _brush.Fill(digits, _kit.Number ?? _kit.Trim);
    }

    /// <summary>
    /// How far a point lies to the right of the spine. In the space turned by Lean this is its x,
    /// so Number can use it directly for placing.
    /// </summary>
    float Across(SKPoint point) => point.X * _right.X + point.Y * _right.Y;

    void Head()
    {
        var at = _neck + _up.Times(14);
        // The head turns about a point just above the neck and follows only part of the lean, so
        // it stays more upright than the body: a lean of 20 turns it by 11, before the stance and
        // up to 5 degrees of sway are added.
        using var turned = _brush.Placed(at.X, at.Y, degrees: Lean * 0.55f + _stance.Head + Sway(8, 5));
        using var moved = _brush.Placed(_stance.Frontal ? 0 : 6, -2);
        HeadPainter.Draw(_brush, _look, _skin);
    }

    /// <summary>
    /// Does nothing unless the pose is the referee's and a card is set.
    /// </summary>
    void ShownCard(Bend arm)
    {
        if (_look.Pose != Pose.Referee || _look.ShownCard is not { } colour)
            return;
        var elbow = _farShoulder + Outline.Direction(arm.Upper).Times(112 * arm.UpperLength);
        // Follows the same bent arm as Arm does, then goes 28 past the wrist to reach the palm.
        var hand = elbow + Outline.Direction(arm.Lower).Times(100 * arm.LowerLength + 28);
        using var _ = _brush.Placed(hand.X, hand.Y, degrees: 9);
        // A darker copy, 4 to the left and 6 lower, shows along two sides as the card's edge.
        _brush.Box(-48, -116, 112, 152, Inks.Mix(colour, Inks.Shadow, 0.3f), 12);
        _brush.Box(-44, -122, 112, 152, colour, 12);
    }

    /// <summary>
    /// Needs both a place from the stance and a design from the footballer; without either there is
    /// no ball.
    /// </summary>
    void Ball()
    {
        if (_stance.Ball is not { } at || _look.Ball is not { } ball)
            return;
        // Mirrored again in a mirrored figure, so the design itself keeps its normal direction.
        using var _ = _brush.Placed(at.X, at.Y, mirrored: _look.Mirrored);
        ball.Draw(_brush, 46);
    }
}
