namespace Fieldmark.Game.Match.Pitch;

/// <summary>How a card stands.</summary>
/// <param name="Centre">With its height, where it has one.</param>
/// <param name="Angle">Degrees on the spot, clockwise.</param>
/// <param name="Flip">Degrees about its upright axis: at 90 it is seen from its edge, at 180 from behind.</param>
public readonly record struct CardPose(Vector3 Centre, float Scale = 1, float Angle = 0, float Flip = 0)
{
    public CardPose(Vector2 centre, float scale = 1, float angle = 0, float flip = 0)
        : this(new Vector3(centre, 0), scale, angle, flip) { }

    public Quaternion Rotation =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(Angle))
        * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(Flip));

    public static CardPose Lerp(CardPose from, CardPose to, float share) => new(
        Vector3.Lerp(from.Centre, to.Centre, share),
        float.Lerp(from.Scale, to.Scale, share),
        float.Lerp(from.Angle, to.Angle, share),
        float.Lerp(from.Flip, to.Flip, share));

    public CardPose Moved(Vector3 way) => this with { Centre = Centre + way };
}
