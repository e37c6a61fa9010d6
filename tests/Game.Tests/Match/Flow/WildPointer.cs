using System.Numerics;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Snatches a player's mouse at any moment: double clicks, flicks, holds, drops on anything, Escape.</summary>
sealed class WildPointer(Runtime runtime, PointerPlayer player, Random random)
{
    readonly Pointer _pointer = new(runtime);
    IEnumerator<bool>? _fit;

    public void Act()
    {
        if (_fit == null && player.Screen != null && random.Next(50) == 0)
        {
            player.Interrupt();
            _fit = Fit().GetEnumerator();
        }
        // Giving up or leaving would be legal, but the match is to be played to its end.
        if (_fit != null && !player.IsAskedToLeave && _fit.MoveNext())
            return;
        if (_fit != null)
            runtime.Input.Leave(0);
        _fit = null;
        player.Act();
    }

    /// <summary>A few whims in a row, one value for each frame.</summary>
    public IEnumerable<bool> Fit() => Enumerable.Range(0, random.Next(1, 5)).SelectMany(_ => Whim());

    public void Interrupt()
    {
        _fit = null;
        player.Interrupt();
    }

    IEnumerable<bool> Whim()
    {
        var place = Somewhere();
        return random.Next(6) switch
        {
            0 => _pointer.Click(place).Concat(_pointer.Click(place)),
            1 => Escape(),
            2 => Flick(place),
            3 => Drag(place, held: random.Next(60)),
            _ => Drag(place, held: 0),
        };
    }

    IEnumerable<bool> Escape()
    {
        runtime.Input.Key("Escape", down: true);
        yield return true;
        runtime.Input.Key("Escape", down: false);
    }

    /// <summary>All within one frame.</summary>
    IEnumerable<bool> Flick(Vector2 from)
    {
        _pointer.Press(from);
        _pointer.Jump(from - new Vector2(0, 40));
        _pointer.Jump(Somewhere());
        _pointer.Release();
        yield return true;
    }

    IEnumerable<bool> Drag(Vector2 from, int held)
    {
        _pointer.Press(from);
        var (over, to) = (Somewhere(), Somewhere());
        var way = Pointer.Wait(held).Concat(_pointer.MoveTo(() => over, 4))
            .Concat(Pointer.Wait(held)).Concat(_pointer.MoveTo(() => to, 3));
        foreach (var frame in way)
            yield return frame;
        _pointer.Release();
        yield return true;
    }

    /// <summary>Mostly on a card, a slot or the ball.</summary>
    Vector2 Somewhere()
    {
        var things = player.Screen!.Object.FindAll<Component>()
            .Where(thing => thing is HandCardViewModel or PitchCardViewModel or CardSlotViewModel or BallViewModel && thing.IsLive)
            .ToList();
        return random.Next(5) == 0
            ? new Vector2(random.Next((int)Stage.Width), random.Next((int)Stage.Height))
            : things[random.Next(things.Count)].Object.StageMiddle;
    }
}
