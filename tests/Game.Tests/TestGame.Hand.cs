using System.Numerics;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Tests.Match.Flow;
using SkiaSharp;

namespace Fieldmark.Game.Tests;

/// <summary>
/// What the player does. All of it goes through the runtime's input, as the window hands it in. Places are those of the stage.
/// </summary>
public sealed partial class TestGame
{
    /// <summary>Seconds that it takes to see that something else has come under the pointer, and to mean it.</summary>
    const double Reaction = 0.4;

    (SKPoint Place, double Time) _lastPress = (default, double.NegativeInfinity);

    /// <summary>Waits until the text stands where the player could press it, and presses it.</summary>
    public void Tap(string text) => TapCalmly(PlaceOf(text));

    /// <summary>Waits until a pointer can reach the object, and presses it.</summary>
    public void Tap(SceneObject thing) => TapCalmly(PlaceOf(thing));

    public void Tap(SKPoint place)
    {
        Press(place);
        Release();
    }

    /// <summary>Presses the text if that can be done at this moment.</summary>
    public bool TryTap(string text)
    {
        if (!CanPress(text))
            return false;
        Tap(text);
        return true;
    }

    public bool CanPress(string text) => PlacesOf(text).Any();

    public void DoubleClick(SKPoint place, double pause = 0.08)
    {
        Tap(place);
        Step(pause);
        Tap(place);
    }

    public void Press(SKPoint place)
    {
        _lastPress = (place, Runtime.Time.UnscaledNow);
        Runtime.Input.Press(0, Pixels(place));
        Step();
    }

    /// <summary>Lets go where the pointer is.</summary>
    public void Release()
    {
        Runtime.Input.Release(0, Pixels(PointerPlace));
        Step();
    }

    /// <summary>Moves the pointer in a straight line, pressed or not.</summary>
    public void MoveTo(SKPoint place, double seconds = 0.2)
    {
        var (from, steps) = (PointerPlace, Math.Max(1, (int)Math.Round(seconds / Frame)));
        for (var step = 1; step <= steps; step++)
        {
            Runtime.Input.Move(0, Pixels(Vector2.Lerp(from, place, (float)step / steps)));
            Step();
        }
    }

    /// <summary>Presses and keeps the button down, until <see cref="Release"/>.</summary>
    public void Hold(SceneObject thing, double seconds = 0.6)
    {
        Press(PlaceOf(thing));
        Step(seconds);
    }

    /// <summary>The target may come to life, or move, once the drag has begun.</summary>
    public void Drag(SceneObject thing, SceneObject target, double seconds = 0.2)
    {
        Press(PlaceOf(thing));
        MoveTo(target.StageMiddle, seconds);
        MoveTo(target.StageMiddle, Frame);
        Release();
    }

    public void Drag(SKPoint from, SKPoint to, double seconds = 0.2)
    {
        Press(from);
        MoveTo(to, seconds);
        Release();
    }

    /// <summary>Turns the wheel; more than 0 goes down a list.</summary>
    public void Scroll(SKPoint place, float turns)
    {
        Runtime.Input.Scroll(Pixels(place), 0, -turns);
        Step();
    }

    /// <summary>Types letter by letter into the field that has the focus.</summary>
    public void Type(string text)
    {
        foreach (var letter in text.EnumerateRunes())
        {
            Runtime.Input.Text(letter.ToString());
            Step();
        }
    }

    /// <summary>Presses a field and types over what it holds.</summary>
    public void Write(TextField field, string text)
    {
        Tap(field);
        Runtime.Input.Key("Left Ctrl", down: true);
        Key("A");
        Runtime.Input.Key("Left Ctrl", down: false);
        Type(text);
    }

    /// <summary>Presses a key by its name: "Escape", "Backspace", "Return".</summary>
    public void Key(string name)
    {
        Runtime.Input.Key(name, down: true);
        Step();
        Runtime.Input.Key(name, down: false);
    }

    /// <summary>Waits until the text can be pressed, and says where.</summary>
    public SKPoint PlaceOf(string text) => WaitForPlace($"A \"{text}\" to press", () => PlacesOf(text));

    /// <summary>Waits until a pointer can reach the object, and says where.</summary>
    public SKPoint PlaceOf(SceneObject thing) => WaitForPlace($"A way to {thing.Path}", () => Pointer.PlacesOn(thing)
        .Where(place => Runtime.Input.FindAt(place) is { } met && (thing.Contains(met) || IsFaceOf(thing, met))));

    /// <summary>
    /// A part of a control, such as its icon, is pressed through the control. A backdrop that only stops pointers is none.
    /// </summary>
    static bool IsFaceOf(SceneObject part, SceneObject met) => met.Contains(part) && met.Get<Widget>() != null;

    void TapCalmly(SKPoint place)
    {
        if (SKPoint.Distance(place, _lastPress.Place) < 16 && _lastPress.Time + Reaction - Runtime.Time.UnscaledNow is > 0 and var left)
            Step(left + Frame);
        Tap(place);
    }

    IEnumerable<Vector2> PlacesOf(string text) => Labels(text)
        .Select(label => (Label: label.Object, Place: label.Object.ToStage(label.Middle())))
        .Where(found => Runtime.Input.FindAt(found.Place) is { } met && met.Contains(found.Label) && met.Get<Widget>()?.CanBeUsed != false)
        .Select(found => found.Place);

    SKPoint PointerPlace => Runtime.Input.Position;

    SKPoint Pixels(SKPoint place) => Runtime.Stage.ToWindow(place);

    SKPoint WaitForPlace(string what, Func<IEnumerable<Vector2>> places)
    {
        Vector2[] found = [];
        StepUntil(() => (found = [.. places().Take(1)]).Length > 0, what);
        return found[0];
    }
}
