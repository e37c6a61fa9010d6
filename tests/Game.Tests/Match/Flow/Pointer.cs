using System.Numerics;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>A mouse on a game's stage. What takes time is a sequence with a step for each frame, so that two can play.</summary>
sealed class Pointer(Runtime runtime)
{
    /// <summary>Where an object is tried, in parts of its size: its middle may lie under a neighbour, as in a hand of cards.</summary>
    static readonly Vector2[] Spots =
        [new(0.5f, 0.5f), new(0.15f, 0.3f), new(0.5f, 0.2f), new(0.5f, 0.85f), new(0.06f, 0.2f), new(0.85f, 0.5f)];

    Vector2 _place;

    /// <summary>The places of the stage at which to try for a thing, the best first.</summary>
    public static IEnumerable<Vector2> PlacesOn(SceneObject thing) => Spots.Select(spot => thing.ToStage(spot * thing.Size));

    public static IEnumerable<bool> Wait(int frames) => Enumerable.Repeat(true, frames);

    /// <summary>Where a press would meet the thing; nowhere while it is hidden, covered or switched off.</summary>
    public Vector2? Reach(SceneObject thing)
    {
        if (!thing.IsActiveInScene || thing.Get<Widget>() is { CanBeUsed: false })
            return null;
        foreach (var place in PlacesOn(thing))
            if (place.X is > 0 and < Stage.Width && place.Y is > 0 and < Stage.Height && thing.Contains(runtime.Input.FindAt(place)))
                return place;
        return null;
    }

    public void Press(Vector2 place) => runtime.Input.Press(0, runtime.Stage.ToWindow(_place = place));

    public void Jump(Vector2 place) => runtime.Input.Move(0, runtime.Stage.ToWindow(_place = place));

    public void Release() => runtime.Input.Release(0, runtime.Stage.ToWindow(_place));

    /// <summary>Does nothing when the thing can't be reached.</summary>
    public IEnumerable<bool> Click(SceneObject thing) => Reach(thing) is { } place ? Click(place) : [];

    public IEnumerable<bool> Click(Vector2 place)
    {
        Press(place);
        yield return true;
        Release();
        yield return true;
    }

    /// <param name="target">May move meanwhile, as the pitch does when the goalkeeper is taken up.</param>
    public IEnumerable<bool> MoveTo(Func<Vector2> target, int frames)
    {
        var from = _place;
        for (var frame = 1; frame <= frames; frame++)
        {
            Jump(Vector2.Lerp(from, target(), (float)frame / frames));
            yield return true;
        }
    }
}
