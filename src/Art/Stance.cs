/*
 * Holds one fixed set of joint points, limb angles and foot angles for each pose, and hands it out
 * through Stance.Of. The pose's number is the index into a static table whose entries are shared
 * between callers. A compact figure gets a copy with a few values replaced, so the table itself
 * stays as it is.
 */
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>An arm or a leg: the angles of its two bones (0 down, 90 right, 180 up) and how much of them is seen.</summary>
readonly record struct Bend(float Upper, float Lower, float UpperLength = 1, float LowerLength = 1);

/// <summary>A pose in numbers. Near limbs are drawn before the body, far ones behind it.</summary>
sealed record Stance(float Spine, SKPoint NearShoulder, SKPoint FarShoulder, SKPoint NearHip, SKPoint FarHip,
    Bend NearArm, Bend FarArm, Bend NearLeg, Bend FarLeg, float NearFoot, float FarFoot, float Head)
{
    /// <summary>
    /// Null where the pose has no ball, as in joy and block. Y grows downwards: the runner's ball
    /// at (176, 236) lies low, the header's at (70, -372) high above.
    /// </summary>
    public SKPoint? Ball { get; init; }

    /// <summary>Seen from the front rather than from the side.</summary>
    public bool Frontal { get; init; }

    public bool HoldsBall { get; init; }
    public bool Keeper { get; init; }

    /// <summary>The near arm reaches up behind the head.</summary>
    public bool ArmBehindHead { get; init; }

    public static Stance Of(Pose pose, bool compact = false)
    {
        // A number outside the enum falls back to Proud instead of indexing past the table. A
        // defined pose still needs its own row, or the lookup below throws.
        var known = Enum.IsDefined(pose) ? pose : Pose.Proud;
        var stance = Stances[(int)known];
        // Compact changes only what is named here and keeps the rest of the row: Save moves its
        // ball from x 300 to 262, and Strike shortens the far forearm from 0.9 to 0.7. Poses
        // without a case return the shared entry itself.
        return !compact ? stance : known switch
        {
            Pose.Strike => stance with { NearArm = new(-50, -128), FarArm = new(74, 117, 0.95f, 0.7f),
                NearLeg = new(66, 88, 0.88f, 0.88f), Ball = new(258, -74) },
            Pose.Volley => stance with { NearArm = new(-2, -32), Ball = new(262, -150) },
            Pose.Dribble => stance with { FarArm = new(80, 22, 1, 0.95f) },
            Pose.Header => stance with { NearArm = new(-104, -30, 1, 0.95f) },
            Pose.Save => stance with { Ball = new(262, -352) },
            _ => stance,
        };
    }

    /// <summary>
    /// Rows must stand in the order of the Pose numbers, because Of looks them up by index. Within
    /// a row, near comes before far for shoulders, hips, arms, legs and feet, and the head's angle
    /// is last. A spine of 180 is upright, less leans right and more leans left: 146 throws the
    /// save to the right, 214 tips the volley to the left. Bone lengths are factors, so 0.9
    /// shortens a limb and 1.05 stretches the keeper's arms.
    /// </summary>
    static readonly Stance[] Stances =
    [
        // Strike, volley, run, dribble, header
        new(168, new(-54, 10), new(52, -12), new(-26, 4), new(26, -4), new(-78, -112), new(104, 146, 0.95f, 0.9f),
            new(66, 88, 0.92f, 0.92f), new(-10, -20), 104, 70, 8) { Ball = new(262, -104) },
        new(214, new(-56, -6), new(52, 8), new(-26, 4), new(26, 6), new(-60, -96), new(150, 128, 0.9f, 0.9f),
            new(112, 88, 0.94f, 0.9f), new(16, -34), 108, 20, -14) { Ball = new(262, -190) },
        new(166, new(-50, 8), new(54, -8), new(-24, 2), new(26, -2), new(-58, 30, 1, 0.9f), new(40, 128, 0.95f, 0.85f),
            new(66, -14), new(-34, -92, 1, 0.98f), 70, -40, 6) { Ball = new(176, 236) },
        new(160, new(-56, 14), new(50, -12), new(-26, 4), new(26, -4), new(-88, -58), new(84, 40, 1, 0.95f),
            new(40, -30), new(-20, -64), 78, -14, 12) { Ball = new(150, 252) },
        new(196, new(-56, 4), new(54, -2), new(-24, 0), new(24, 0), new(-112, -52, 1, 0.95f), new(116, 70, 0.95f, 0.95f),
            new(22, -62), new(-14, -78), -6, -30, -16) { Ball = new(70, -372) },
        // Joy, proud
        new(178, new(-62, 0), new(62, 0), new(-27, 0), new(27, 0), new(-118, -146), new(118, 150),
            new(-16, -4), new(17, 6), -52, 60, 0) { Frontal = true },
        new(180, new(-64, 0), new(64, 0), new(-27, 0), new(27, 0), new(-34, 30, 1, 0.95f), new(24, -2),
            new(-12, -3), new(13, 4), -46, 56, 0) { Frontal = true, Ball = new(-92, -38), HoldsBall = true },
        // Save, block
        new(146, new(-52, 22), new(50, -20), new(-26, 6), new(26, -6), new(168, 142, 1.05f, 1.05f), new(122, 134, 1.05f, 1.05f),
            new(-44, -58), new(-8, -80), -40, -70, 20) { Ball = new(300, -372), Keeper = true, ArmBehindHead = true },
        new(172, new(-60, 4), new(58, -4), new(-28, 0), new(28, 0), new(-52, -22), new(60, 26),
            new(-40, 10), new(46, -6), -40, 70, 4) { Frontal = true },
        // Referee, manager
        new(178, new(-62, 0), new(62, 0), new(-27, 0), new(27, 0), new(-40, 34, 1, 0.95f), new(146, 176, 1, 1.02f),
            new(-12, -3), new(13, 4), -46, 56, 2) { Frontal = true },
        new(180, new(-64, 0), new(64, 0), new(-27, 0), new(27, 0), new(-34, 44, 1, 0.95f), new(58, 128),
            new(-12, -3), new(13, 4), -46, 56, 2) { Frontal = true },
    ];
}
