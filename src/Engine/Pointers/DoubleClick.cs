namespace Fieldmark.Engine.Pointers;

/// <summary>
/// Keeps the second half of a double click from whatever has come to its place since the first: nobody can have aimed at that.
/// What was there before takes presses as fast as they come.
/// </summary>
/// <param name="findTarget">What a press at a place of the stage would go to.</param>
sealed class DoubleClick(Func<Vector2, SceneObject?> findTarget)
{
    /// <summary>Longest time in seconds between the two halves.</summary>
    const double Span = 0.4;

    /// <summary>Whoever hammers away at something has seen after this many seconds that it has gone.</summary>
    const double Notice = 1;

    /// <summary>Units of the stage by which a hand trembles that means to rest.</summary>
    const float Tremble = 16;

    Vector2 _place;
    SceneObject? _target;
    double _pressed = double.NegativeInfinity, _appeared;

    /// <summary>To be called whenever things may have come or gone.</summary>
    public void Watch(double now)
    {
        if (now - _pressed >= Span || findTarget(_place) is var target && target == _target)
            return;
        (_target, _appeared) = (target, now);
    }

    /// <summary>A hand that has moved aims anew.</summary>
    public void Move(Vector2 place)
    {
        if (Vector2.Distance(place, _place) >= Tremble)
            _pressed = double.NegativeInfinity;
    }

    /// <summary>Whether the press that comes now was meant for something else.</summary>
    public bool IsAstray(Vector2 place, double now)
    {
        var isAstray = now - _pressed < Span && now - _appeared < Notice;
        (_place, _pressed) = (place, now);
        if (!isAstray)
            (_target, _appeared) = (findTarget(place), double.NegativeInfinity);
        return isAstray;
    }
}
