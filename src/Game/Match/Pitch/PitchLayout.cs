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

    /// <summary>Cards that rest have the order 0.</summary>
    public const int TurfOrder = -3, RippleOrder = -2, SlotOrder = -1, OutlineOrder = 1, CarriedOrder = 1000;

    /// <summary>What is in the air lies over all that rests, and over all that flies lower.</summary>
    public static int OrderAt(float height) => height >= CardElevation + 1 ? OutlineOrder + (int)height : 0;

    /// <summary>Makes the item a point without size.</summary>
    public static T AtPoint<T>(this T item, float x, float y) where T : ISceneItem => item.At(x, y, 0, 0);
}
