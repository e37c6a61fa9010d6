using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Draws one footballer, limb by limb, from the far side to the near one.</summary>
sealed class FigurePainter
{
    private const float LightUp = 7;
    private const float SkinDepth = 0.3f;

    private static readonly SKColor[] Skins = Inks.Run(0xffd9bd, 0xf0bb93, 0xd99a6c, 0xb87548, 0x8d5534, 0x643a26);

    private static readonly SKPath BustShoulders = Outline.Parse("M8 210C14 172 46 153 74 147Q100 172 126 147C154 153 186 172 192 210Z");
    private static readonly SKPath BustNeck = Outline.Parse("M72 104V150Q100 178 127 150L121 112Z");
    private static readonly SKPath BustCollar = Outline.Parse("M50 155L67 147Q100 184 133 147L150 155Q100 214 50 155Z");

    private readonly Brush brush;
    private readonly Footballer look;
    private readonly Stance stance;
    private readonly Kit kit;
    private readonly SKColor skin;
    private readonly float build;
    private readonly bool gloves;
    private readonly bool longSleeves;
    private readonly int motion;

    /// <summary>The light comes from the right of the picture, also when the figure is mirrored.</summary>
    private readonly float lightRight;

    // The body's own space: up along the spine, right across it, both starting at the hips.
    private readonly SKPoint up, right, neck, nearShoulder, farShoulder, nearHip, farHip;

    public FigurePainter(Brush brush, Footballer look)
    {
        this.brush = brush;
        this.look = look;
        stance = Stance.Of(look.Pose, look.Compact);
        kit = look.Kit;
        skin = Skins[look.Skin];
        build = look.Build;
        gloves = stance.Keeper || kit is { LongSleeves: true } && look.Pose is not (Pose.Referee or Pose.Manager);
        longSleeves = stance.Keeper || kit.LongSleeves;
        motion = look.Motion;
        lightRight = look.Mirrored ? -9 : 9;

        up = Outline.Direction(stance.Spine);
        right = new SKPoint(-up.Y, up.X);
        neck = up.Times(188);
        nearShoulder = neck + stance.NearShoulder + up.Times(-24);
        farShoulder = neck + stance.FarShoulder + up.Times(-24);
        nearHip = stance.NearHip + new SKPoint(0, 8);
        farHip = stance.FarHip + new SKPoint(0, 8);
    }

    private float Lean => 180 - stance.Spine;

    public void Draw()
    {
        using var mirrored = brush.Placed(0, 0, mirrored: look.Mirrored);
        var frontal = stance.Frontal;
        var nearArm = Moved(stance.NearArm, 0, 7);
        var farArm = Moved(stance.FarArm, 1, 7);
        var nearLeg = Moved(stance.NearLeg, 2, 3);
        var farLeg = Moved(stance.FarLeg, 3, 3);

        if (!frontal)
            Arm(farShoulder, farArm, far: true);
        LowerLeg(farHip, farLeg, stance.FarFoot, far: !frontal);
        Thigh(farHip, farLeg, far: !frontal);
        if (frontal)
        {
            LowerLeg(nearHip, nearLeg, stance.NearFoot, far: false);
            Thigh(nearHip, nearLeg, far: false);
        }
        Pelvis();
        if (!frontal)
        {
            LowerLeg(nearHip, nearLeg, stance.NearFoot, far: false);
            Thigh(nearHip, nearLeg, far: false);
        }
        Neck();
        Shirt();
        Collar();
        if (stance.ArmBehindHead)
            Arm(nearShoulder, nearArm, far: false);
        Head();
        if (frontal)
        {
            ShownCard(farArm);
            Arm(farShoulder, farArm, far: false);
        }
        if (stance.HoldsBall)
            Ball();
        if (!stance.ArmBehindHead)
            Arm(nearShoulder, nearArm, far: false);
        if (!stance.HoldsBall)
            Ball();
    }

    /// <summary>Draws the head large, with neck, shoulders and collar, in a space of 200 x 200.</summary>
    public static void DrawBust(Brush brush, Footballer look)
    {
        var skin = Skins[look.Skin];
        // High hair needs room above; the shoulders stay on the lower edge.
        var scale = 1 - HeadPainter.HairAbove(look.Hair) / 190;
        using var whole = brush.Placed(100 * (1 - scale), 200 * (1 - scale), scale);
        using (brush.Placed(92, 147, 1.13f))
            HeadPainter.DrawBehind(brush, look);
        brush.Fill(BustNeck, Inks.Mix(skin, Inks.Shadow, SkinDepth));
        brush.Cel(BustShoulders, look.Kit.Shirt, 9, 2);
        brush.Fill(BustCollar, look.Kit.Trim);
        using (brush.Placed(92, 147, 1.13f))
            HeadPainter.Draw(brush, look, skin, behind: false);
    }

    /// <summary>What is on the far side of the body lies a little in its shadow.</summary>
    private static SKColor Seen(SKColor colour, bool far) => far ? Inks.Mix(colour, Inks.Shadow, 0.2f) : colour;

    private SKPoint Body(float x, float y) => right.Times(x) + up.Times(y);

    /// <summary>A few degrees to either side, always the same for one footballer and limb.</summary>
    private float Sway(int limb, float most) => motion == 0 ? 0 : ((motion * 31 + limb * 17) % 13 - 6) / 6f * most;

    private Bend Moved(Bend bend, int limb, float most) =>
        bend with { Upper = bend.Upper + Sway(limb, most), Lower = bend.Lower + Sway(limb + 4, most) };

    private void Arm(SKPoint shoulder, Bend bend, bool far)
    {
        var elbow = shoulder + Outline.Direction(bend.Upper).Times(112 * bend.UpperLength);
        var along = Outline.Direction(bend.Lower);
        var wrist = elbow + along.Times(100 * bend.LowerLength);

        using var shape = new SKPathBuilder();
        shape.AddLimb(shoulder, elbow, [new(-0.08f, 14 * build), new(0.1f, 25 * build), new(0.4f, 23 * build), new(0.8f, 18 * build),
            new(1.06f, 15)]);
        shape.AddLimb(elbow, wrist, [new(-0.12f, 13), new(0.08f, 18 * build), new(0.3f, 19 * build), new(0.7f, 13), new(1.05f, 10)]);
        shape.AddCircle(elbow.X, elbow.Y, 16 * build);
        if (!gloves)
            AddHand(shape, wrist, along, far);
        using var bare = shape.Detach();
        brush.Cel(bare, Seen(skin, far), lightRight * 0.8f, LightUp * 0.8f, SkinDepth);
        if (gloves)
        {
            using var glove = Outline.Limb(wrist, wrist + along.Times(20),
                [new(-0.9f, 15), new(0, 17), new(0.6f, 24), new(1.4f, 25), new(2.3f, 18), new(2.7f, 8)]);
            brush.Cel(glove, Seen(kit.Boots, far), lightRight, LightUp);
        }
        else
        {
            using var fingers = new SKPathBuilder();
            var side = new SKPoint(-along.Y, along.X);
            foreach (var y in (ReadOnlySpan<float>)[-6, 2])
            {
                fingers.MoveTo(wrist + along.Times(29) + side.Times(y));
                fingers.LineTo(wrist + along.Times(41) + side.Times(y * 0.9f));
            }
            using var lines = fingers.Detach();
            brush.Line(lines, Inks.Mix(Seen(skin, far), Inks.Shadow, SkinDepth), 2.5f, roundEnds: true);
        }
        Sleeve(shoulder, elbow, wrist, far);
    }

    private void Sleeve(SKPoint shoulder, SKPoint elbow, SKPoint wrist, bool far)
    {
        // Near the shoulder a shadow would look like a seam, so only the rest of the sleeve is shaded.
        using var whole = new SKPathBuilder();
        using var rest = new SKPathBuilder();
        if (longSleeves)
        {
            ReadOnlySpan<Girth> forearm = [new(-0.15f, 17), new(0.1f, 22), new(0.5f, 19), new(0.94f, 14, true)];
            whole.AddLimb(shoulder, elbow, [new(-0.17f, 15 * build), new(0.02f, 26 * build), new(0.3f, 28 * build),
                new(1.05f, 20)]).AddLimb(elbow, wrist, forearm);
            rest.AddLimb(shoulder, elbow, [new(0.22f, 20 * build), new(0.5f, 27 * build), new(1.05f, 20)]).AddLimb(elbow, wrist, forearm);
        }
        else
        {
            whole.AddLimb(shoulder, elbow, [new(-0.17f, 15 * build), new(0.02f, 26 * build), new(0.3f, 30 * build),
                new(0.64f, 31 * build, true)]);
            rest.AddLimb(shoulder, elbow, [new(0.2f, 24 * build), new(0.4f, 31 * build), new(0.64f, 31 * build, true)]);
        }
        using var sleeve = whole.Detach();
        using var shaded = rest.Detach();
        using var cuff = longSleeves
            ? Outline.Limb(elbow, wrist, [new(0.82f, 18, true), new(0.97f, 18, true)])
            : Outline.Limb(shoulder, elbow, [new(0.53f, 36 * build, true), new(0.66f, 36 * build, true)]);

        brush.Fill(sleeve, Seen(kit.Shirt, far));
        using var within = brush.Within(sleeve);
        using (brush.Within(shaded))
            brush.Shade(sleeve, lightRight, LightUp);
        brush.Fill(cuff, Seen(kit.Trim, far));
    }

    // A loose hand: palm and fingers in one shape, the thumb on the side that faces the viewer.
    private static void AddHand(SKPathBuilder arm, SKPoint wrist, SKPoint along, bool far)
    {
        var side = new SKPoint(-along.Y, along.X).Times(far ? -1 : 1);
        SKPoint At(float x, float y) => wrist + along.Times(x) + side.Times(y);
        arm.AddBlob([At(-12, -10), At(2, -11), At(16, -15), At(30, -15), At(42, -9), At(47, 0), At(42, 9), At(30, 13), At(14, 13),
            At(0, 11), At(-12, 10)]);
        arm.AddBlob([At(4, 8), At(12, 17), At(22, 22), At(30, 20), At(31, 14), At(22, 8)]);
    }

    private (SKPoint Knee, SKPoint Ankle) Joints(SKPoint hip, Bend bend)
    {
        var knee = hip + Outline.Direction(bend.Upper).Times(172 * bend.UpperLength);
        return (knee, knee + Outline.Direction(bend.Lower).Times(160 * bend.LowerLength));
    }

    private void LowerLeg(SKPoint hip, Bend bend, float foot, bool far)
    {
        var (knee, ankle) = Joints(hip, bend);
        var toesRight = !stance.Frontal || MathF.Sin(foot * MathF.PI / 180) > 0;

        using var shape = new SKPathBuilder();
        shape.AddLimb(hip, knee, [new(0.16f, 30 * build), new(0.34f, 38 * build), new(0.7f, 30 * build), new(0.95f, 24 * build),
            new(1.08f, 18)]);
        // The calf bulges away from the toes.
        Girth Calf(float along, float back, float front, bool sharp = false) =>
            toesRight ? new(along, back, front, sharp) : new(along, front, back, sharp);
        shape.AddLimb(knee, ankle, [new(-0.1f, 17), new(0.05f, 23), Calf(0.28f, 30 * build, 23), Calf(0.55f, 24 * build, 20),
            Calf(0.85f, 15, 14), new(1.04f, 12)]);
        shape.AddCircle(knee.X, knee.Y, 23 * build);
        using var leg = shape.Detach();
        brush.Cel(leg, Seen(skin, far), lightRight, LightUp, SkinDepth);

        using var sock = Outline.Limb(knee, ankle, [new(0.2f, 29, 27), Calf(0.28f, 30 * build + 1.5f, 24.5f),
            Calf(0.55f, 24 * build + 1.5f, 21.5f), Calf(0.85f, 16.5f, 15.5f), new(1.04f, 13.5f)]);
        using var band = Outline.Limb(knee, ankle, [new(0.18f, 40, true), new(0.3f, 40, true)]);
        brush.Fill(sock, Seen(kit.Socks, far));
        using (brush.Within(sock))
        {
            brush.Shade(sock, lightRight, LightUp);
            brush.Fill(band, Seen(kit.Trim, far));
        }

        // The boot lies along the foot; its sole is on the far side of the shin.
        var along = Outline.Direction(foot);
        var down = new SKPoint(-along.Y, along.X).Times(toesRight ? 1 : -1);
        SKPoint At(float x, float y) => ankle + along.Times(x) + down.Times(y);
        using var spikes = new SKPathBuilder();
        foreach (var x in (ReadOnlySpan<float>)[-12, 4, 36, 52])
            spikes.AddBlob([new(At(x - 5, 24), true), new(At(x + 5, 24), true), new(At(x + 3, 33), true), new(At(x - 3, 33), true)], 0);
        using var studs = spikes.Detach();
        brush.Fill(studs, Inks.Mix(Seen(kit.Boots, far), Inks.Shadow, 0.34f));
        using var boot = Outline.Blob([At(-22, 10), At(-20, -12), At(2, -16), At(26, -8), At(54, 2), At(66, 13), At(60, 22), At(20, 22),
            At(-14, 22)]);
        using var sole = Outline.Blob([new(At(-22, 17), true), new(At(66, 17), true), new(At(60, 27), true), new(At(-18, 27), true)], 0.6f);
        brush.Fill(boot, Seen(kit.Boots, far));
        using (brush.Within(boot))
        {
            brush.Shade(boot, lightRight / 2, 7);
            brush.Fill(sole, Seen(kit.Trim, far));
        }
    }

    private void Thigh(SKPoint hip, Bend bend, bool far)
    {
        var (knee, _) = Joints(hip, bend);
        using var shorts = Outline.Limb(hip, knee, [new(-0.14f, 26 * build), new(0.04f, 38 * build), new(0.3f, 43 * build),
            new(0.6f, 46 * build, 45 * build, true)]);
        using var hem = Outline.Limb(hip, knee, [new(0.53f, 60, true), new(0.62f, 60, true)]);
        brush.Fill(shorts, Seen(kit.Shorts, far));
        using (brush.Within(shorts))
        {
            brush.Shade(shorts, lightRight * 1.3f, LightUp);
            brush.Fill(hem, Seen(kit.Trim, far));
        }
    }

    private void Pelvis()
    {
        using var pelvis = Outline.Blob([
            nearHip + right.Times(-26 * build), nearHip + new SKPoint(-6, 30), new((nearHip.X + farHip.X) / 2, 50),
            farHip + new SKPoint(6, 30), farHip + right.Times(26 * build), up.Times(40)]);
        brush.Cel(pelvis, kit.Shorts, lightRight, 4);
    }

    private void Neck()
    {
        using var path = Outline.Limb(neck + up.Times(-14), neck + up.Times(34),
            [new(-0.1f, 26 * build), new(0.5f, 22 * build), new(1, 22 * build)]);
        brush.Cel(path, Inks.Mix(skin, Inks.Shadow, SkinDepth), 14, -4, 0.17f);
    }

    private void Collar()
    {
        using var collar = Outline.Blob([Body(-30, 196), Body(-14, 176), Body(4, 166), Body(22, 178), Body(32, 196), Body(24, 204),
            Body(4, 184), Body(-20, 203)]);
        brush.Fill(collar, kit.Trim);
    }

    private void Shirt()
    {
        var hemNear = nearHip + right.Times(-31 * build);
        var hemFar = farHip + right.Times(31 * build);
        using var shirt = Outline.Blob([
            new(hemNear + up.Times(-24), true),
            hemNear.Towards(nearShoulder, 0.36f) + right.Times(6),
            hemNear.Towards(nearShoulder, 0.7f) + right.Times(-7 * build),
            nearShoulder + right.Times(-18 * build) + up.Times(-8),
            nearShoulder + right.Times(-8 * build) + up.Times(20),
            neck + right.Times(-22) + up.Times(4),
            neck + up.Times(-4),
            neck + right.Times(22) + up.Times(4),
            farShoulder + right.Times(8 * build) + up.Times(20),
            farShoulder + right.Times(18 * build) + up.Times(-8),
            hemFar.Towards(farShoulder, 0.7f) + right.Times(7 * build),
            hemFar.Towards(farShoulder, 0.36f) + right.Times(-6),
            new(hemFar + up.Times(-24), true),
            (hemNear + hemFar).Times(0.5f) + up.Times(-34)], 0.9f);

        brush.Fill(shirt, kit.Shirt);
        using var within = brush.Within(shirt);
        using (brush.Placed(0, 0, degrees: Lean))
            Pattern();
        using var creases = new SKPathBuilder();
        creases.AddBlob([new(Body(-60, 140), true), Body(-20, 104), new(Body(22, 90), true), Body(-22, 92)]);
        creases.AddBlob([new(Body(-58, 70), true), Body(-14, 46), new(Body(34, 44), true), Body(-14, 32)]);
        creases.AddBlob([new(Body(64, 120), true), Body(34, 74), new(Body(8, 62), true), Body(32, 64)]);
        using var folds = creases.Detach();
        brush.Fill(folds, Inks.Shadow.At(0.26f));
        using (brush.Placed(0, 0, degrees: Lean))
            Number();
        brush.Shade(shirt, lightRight * 1.7f, 8);
    }

    private void Pattern()
    {
        var trim = kit.Trim;
        switch (kit.Pattern)
        {
            case KitPattern.Stripes:
                for (var i = -3; i <= 3; i++)
                    brush.Box(i * 40 - 10, -240, 20, 320, trim);
                break;
            case KitPattern.Hoops:
                for (var i = 0; i < 5; i++)
                    brush.Box(-140, -200 + i * 52, 280, 26, trim);
                break;
            case KitPattern.Halves:
                brush.Box(0, -260, 160, 330, trim);
                break;
            case KitPattern.Sash:
                brush.Fill(Sash, trim);
                break;
            case KitPattern.Band:
                brush.Box(-140, -132, 280, 46, trim);
                break;
            case KitPattern.Chevron:
                brush.Fill(Chevron, trim);
                break;
            case KitPattern.Pins:
                for (var i = -5; i <= 5; i++)
                    brush.Box(i * 22 - 2, -240, 4, 320, trim);
                break;
            case KitPattern.Rings:
                for (var i = 4; i > 0; i--)
                    brush.Disc(60, -60, i * 34, i % 2 == 1 ? trim : kit.Shirt);
                break;
            case KitPattern.Yoke:
                brush.Box(-140, -240, 280, 94, trim);
                break;
        }
    }

    private static readonly SKPath Sash = Outline.Parse("M-110 -190L-70 -210L110 10L70 34Z");
    private static readonly SKPath Chevron = Outline.Parse("M-130 -170L0 -96L130 -170V-122L0 -48L-130 -122Z");

    private void Number()
    {
        if (look.Number is not { } number)
            return;
        // Who turns sideways shows a narrower shirt.
        var width = (Across(farShoulder) - Across(nearShoulder) + Across(farHip) - Across(nearHip)) / 2 + (stance.ArmBehindHead ? 14 : 20);
        var middle = (Across(farShoulder) + Across(nearShoulder) + Across(farHip) + Across(nearHip)) / 4;
        using var digits = Lettering.Number(number.ToString(System.Globalization.CultureInfo.InvariantCulture), number > 9 ? 60 : 70);
        using var _ = brush.Placed(stance.Frontal ? middle : middle + 4, stance.ArmBehindHead ? -60 : -74, Math.Min(1, width / digits.TightBounds.Width), mirrored: look.Mirrored);
        if (kit.Pattern != KitPattern.Plain)
            brush.Line(digits, kit.Shirt, 12);
        brush.Fill(digits, kit.Number ?? kit.Trim);
    }

    private float Across(SKPoint point) => point.X * right.X + point.Y * right.Y;

    private void Head()
    {
        var at = neck + up.Times(14);
        using var turned = brush.Placed(at.X, at.Y, degrees: Lean * 0.55f + stance.Head + Sway(8, 5));
        using var moved = brush.Placed(stance.Frontal ? 0 : 6, -2);
        HeadPainter.Draw(brush, look, skin);
    }

    private void ShownCard(Bend arm)
    {
        if (look.Pose != Pose.Referee || look.ShownCard is not { } colour)
            return;
        var elbow = farShoulder + Outline.Direction(arm.Upper).Times(112 * arm.UpperLength);
        var hand = elbow + Outline.Direction(arm.Lower).Times(100 * arm.LowerLength + 28);
        using var _ = brush.Placed(hand.X, hand.Y, degrees: 9);
        brush.Box(-48, -116, 112, 152, Inks.Mix(colour, Inks.Shadow, 0.3f), 12);
        brush.Box(-44, -122, 112, 152, colour, 12);
    }

    private void Ball()
    {
        if (stance.Ball is not { } at || look.Ball is not { } ball)
            return;
        using var _ = brush.Placed(at.X, at.Y, mirrored: look.Mirrored);
        ball.Draw(brush, 46);
    }
}
