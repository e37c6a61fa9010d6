/*
 * Moves a disc with an icon along a cubic Bézier curve. Fly sets colour, icon and place anew, so
 * an item can be used again once its task has ended.
 */
namespace Fieldmark.Game.Rewards.FlyIn;

/// <summary>An item of a small reward. It bursts out to some side, and curves to its target.</summary>
public sealed class BasicRewardViewModel : Component
{
    const float Size = 84, Seconds = 0.75f, MaxOffset = 460;

    readonly Box _disc = new() { Radius = Size / 2, Edge = 6, EdgeColour = Palette.Ink };
    readonly Shape _icon = Icon("trophy", 48, Palette.Ink);

    public BasicRewardViewModel() => this.Centred(Size, Size, 0, 0).And(_disc).Children(_icon.Centred(48, 48)).Hidden();

    /// <summary>Ends when it has arrived and is hidden again.</summary>
    public async Task Fly(BasicRewardModel flight)
    {
        var (from, to) = (flight.FromPosition, flight.ToPosition);
        // Both control points lie around the start, which makes the burst; the pull of the target
        // wins later.
        var (first, second) = (Near(from), Near(from));
        (_disc.Colour, _icon.Path) = (flight.Config.Colour, Art.Icons.Path(flight.Config.Icon));
        // Scale 0 keeps the item unseen during the delay.
        this.Scaled(0).Object.Active = true;
        await new Glide(this, Place).To(1, Seconds, Ease.Linear, flight.Delay);
        if (!IsDestroyed)
            Object.Active = false;

        void Place(float way)
        {
            Object.Position = CubicCurve(from, first, second, to, way);
            // Full growth is reached at a way of 0.2, where the scale is 0.984; it then shrinks to
            // 0.6 at the target.
            this.Scaled(Math.Min(5 * way, 1) * float.Lerp(1, 0.6f, way * way));
        }
    }

    public static Vector2 CubicCurve(Vector2 start, Vector2 first, Vector2 second, Vector2 end, float t) =>
        start + 3 * t * (first - start) + 3 * t * t * (start - 2 * first + second) + t * t * t * (end - 3 * second + 3 * first - start);

    /// <summary>
    /// Up to 460 either way on each axis: a random 0.75 becomes 0.5, thus 230.
    /// </summary>
    static Vector2 Near(Vector2 point) =>
        point + MaxOffset * (2 * new Vector2(Random.Shared.NextSingle(), Random.Shared.NextSingle()) - Vector2.One);
}
