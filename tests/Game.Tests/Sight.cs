using System.Numerics;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Text;
using Fieldmark.Engine.Widgets;
using SkiaSharp;

namespace Fieldmark.Game.Tests;

/// <summary>What a player could see: not what is switched off, faded out, cut off, beside the stage, or behind a box or a blur.</summary>
static class Sight
{
    const float Faint = 0.15f, Opaque = 0.9f;

    public static bool IsSeen(this SceneObject thing) => IsSeenAt(thing, thing.Size / 2);

    public static bool IsSeen(this Label label) =>
        label.IsLive && label.Text.Length > 0 && (label.Paint != null || label.Alpha > Faint) && IsSeenAt(label.Object, label.Middle());

    /// <summary>The middle of the text in the label's own space; a label may be much larger than what it says.</summary>
    public static Vector2 Middle(this Label label)
    {
        var (text, width) = (label.Layout.Size, label.Object.Width);
        var half = Math.Min(text.Width, width) / 2;
        var x = label.Align switch { TextAlign.Centre => width / 2, TextAlign.Right => width - half, _ => half };
        return new Vector2(x, label.TextCorner.Y + text.Height / 2);
    }

    static bool IsSeenAt(SceneObject thing, Vector2 own)
    {
        if (!thing.IsActiveInScene || thing.StageRect is { Width: < 1 } or { Height: < 1 })
            return false;
        var point = thing.ToStage(own);
        if (!new SKRect(0, 0, Stage.Width, Stage.Height).Contains(point.X, point.Y))
            return false;
        var opacity = 1f;
        for (var at = thing; at != null; at = at.Parent)
            opacity *= OpacityAt(at, point);
        return opacity > Faint && !DrawnAfter(thing).Any(later => Covers(later, point, 1));
    }

    static float OpacityAt(SceneObject at, Vector2 point)
    {
        if (at.Get<Mask>() is { IsLive: true } && at.FromStage(point) is var own && !at.Rect.Contains(own.X, own.Y))
            return 0;
        return at.Get<Layer>() is { IsLive: true } layer ? layer.Alpha : 1;
    }

    /// <summary>In space the order is not that of the tree, so nothing there counts as covering its neighbours.</summary>
    static IEnumerable<SceneObject> DrawnAfter(SceneObject thing)
    {
        var at = thing.Parent?.GetInParents<Perspective>()?.Object ?? thing;
        for (; at.Parent != null; at = at.Parent)
            foreach (var sibling in at.Parent.Children.Skip(at.Index + 1))
                yield return sibling;
        foreach (var root in at.Scene!.Runtime.Scenes.SelectMany(scene => scene.Roots).SkipWhile(root => root != at).Skip(1))
            yield return root;
    }

    static bool Covers(SceneObject thing, Vector2 point, float opacity)
    {
        if (!thing.IsActiveInScene || (opacity *= OpacityAt(thing, point)) < Opaque)
            return false;
        if (thing.Components.Any(part =>
            part is (Box or BlurBehind or RawImage { Picture.AlphaType: SKAlphaType.Opaque }) and Graphic { IsLive: true } graphic
            && graphic.Alpha * opacity >= Opaque)
            && thing.FromStage(point) is var own && thing.Rect.Contains(own.X, own.Y))
            return true;
        return thing.Children.Any(child => Covers(child, point, opacity));
    }
}
