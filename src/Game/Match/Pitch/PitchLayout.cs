namespace Fieldmark.Game.Match.Pitch;

/// <summary>Measures of the pitch, in its own space, and what is drawn over what.</summary>
static class PitchLayout
{
    public const float CardWidth = 240, CardHeight = 252, CardRadius = 30;

    /// <summary>How high a card lies on its slot, and from where it falls onto it.</summary>
    public const float CardElevation = 16, DropElevation = 160;

    /// <summary>The line from goal to goal, and the touchlines' distance from it.</summary>
    public const float Middle = 900, HalfWidth = 570;

    /// <summary>Where the halfway line is seen while play is in midfield, and the goal lines' distance from it.</summary>
    public const float Halfway = 1050, HalfLength = 2100;

    /// <summary>Cards in the air lie between <see cref="OutlineOrder"/> and <see cref="BallOrder"/>, by their height.</summary>
    public const int TurfOrder = -3, RippleOrder = -2, SlotOrder = -1, OutlineOrder = 1, BallOrder = 1000, CarriedOrder = 1001;

    /// <summary>Makes the item a point without size.</summary>
    public static T AtPoint<T>(this T item, float x, float y) where T : ISceneItem => item.At(x, y, 0, 0);

    /// <summary>Where a flat item has its middle on the stage.</summary>
    public static Vector2 StagePoint(this SceneObject item) => item.ToStage(item.Size / 2);
}
