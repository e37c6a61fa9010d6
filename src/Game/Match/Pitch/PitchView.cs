namespace Fieldmark.Game.Match.Pitch;

/// <summary>
/// How the pitch is seen: from above and behind the player, tilted by 41 degrees, or from straight above while he picks cards on it. On
/// the pitch x runs to the right, y towards the player, and the elevation up, in units of the stage.
/// </summary>
public static class PitchView
{
    static readonly Vector2 Eye = new(540, 214);
    public const float Tilt = 41 * MathF.PI / 180;
    const float EyeDistance = 1900, Middle = 1092;

    /// <summary>Where the camera stands: how far down, and how far along the pitch.</summary>
    public static readonly Vector2 Midfield = new(-236, -690);
    public static readonly Vector2 OpponentGoalkeeper = new(-930, -812);
    public static readonly Vector2 PlayerGoalkeeper = new(-930, -1150);
    public static readonly Vector2 OpponentGoalScored = new(-420, -130);
    public static readonly Vector2 PlayerGoalScored = new(-780, -1520);

    /// <summary>From straight above, with room for a button below each card.</summary>
    public static readonly Vector2 Picking = new(184, -414);
    public static readonly Vector2 PickingWithOpponentGoalkeeper = new(-172, -161);
    public static readonly Vector2 PickingWithPlayerGoalkeeper = new(-172, -427);

    /// <summary>The matrix for a <see cref="Perspective"/> that fills the stage.</summary>
    /// <param name="rise">1 when the pitch stands up before the player, and 0 when it lies there as usual.</param>
    public static Matrix4x4 Look(Vector2 camera, float rise = 0)
    {
        var (down, along) = (camera.X, camera.Y);
        var (sin, cos) = MathF.SinCos(Tilt * (1 - rise));
        // What each direction of the pitch adds to the way down the picture and to the way towards the eye.
        Vector2 x = Vector2.Zero, y = new(cos, sin), height = new(-sin, cos);
        var origin = new Vector2(along + Middle - Middle * cos - down * sin, -Middle * sin + down * cos);
        return new Matrix4x4(
            1, x.X, x.Y, 0,
            0, y.X, y.Y, 0,
            0, height.X, height.Y, 0,
            -900 + Eye.X, origin.X - 84 + Eye.Y, origin.Y, 1)
            * Perspective.FromEye(Eye, EyeDistance);
    }
}
