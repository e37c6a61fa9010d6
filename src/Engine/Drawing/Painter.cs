namespace Fieldmark.Engine.Drawing;

/// <summary>Draws scenes onto a canvas, in the order of the tree, and leaves out whatever can't be seen.</summary>
public sealed class Painter : IDisposable
{
    const int KeptInAFrame = 3;

    readonly Runtime _runtime;
    readonly SKPaint _fill = new() { IsAntialias = true };
    readonly SKPaint _stroke = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };
    readonly SKPaint _layer = new();
    SKRect _clip;
    SceneObject? _startAt, _stopAt;
    bool _stopped;
    long _frame;
    int _kept;

    internal Painter(Runtime runtime) => _runtime = runtime;

    public SKCanvas Canvas { get; private set; } = null!;

    /// <summary>There while the frame is only compared with the last one. Whoever keeps a picture of itself makes none then.</summary>
    public FrameTrace? Trace { get; internal set; }

    /// <summary>From the space of whatever is being drawn to pixels.</summary>
    public Matrix4x4 Matrix { get; private set; }

    /// <summary>Pixels per unit at the upper left corner of whatever is being drawn.</summary>
    public float Scale => Vector2.Distance(Projection.Map(Matrix, Vector2.UnitX), Projection.Map(Matrix, Vector2.Zero));

    /// <summary>
    /// Whether this frame has time for one more picture that somebody keeps of itself. Whoever hears no draws as it would without one, and
    /// asks again in the next frame: a page full of cards would else make all of them at once.
    /// </summary>
    public bool MayKeepPicture()
    {
        if (_frame != _runtime.Time.Frame)
            (_frame, _kept) = (_runtime.Time.Frame, 0);
        return _kept++ < KeptInAFrame;
    }

    /// <summary>A paint for areas, to be used at once. Each call changes the same one.</summary>
    public SKPaint Fill(SKColor colour)
    {
        _fill.Color = colour;
        return _fill;
    }

    /// <summary>A paint for lines, to be used at once. Each call changes the same one.</summary>
    public SKPaint Stroke(SKColor colour, float width, SKStrokeCap cap = SKStrokeCap.Butt)
    {
        _stroke.Color = colour;
        _stroke.StrokeWidth = width;
        _stroke.StrokeCap = cap;
        return _stroke;
    }

    /// <summary>Draws a part of a picture. Comparing frames then costs nothing for it.</summary>
    public void DrawImage(SKImage picture, SKRect source, SKRect target, SKSamplingOptions sampling, SKPaint? paint)
    {
        if (Trace == null)
        {
            Canvas.DrawImage(picture, source, target, sampling, paint);
            return;
        }
        Trace.Note(source);
        Trace.Note(picture, Canvas, target, paint);
    }

    /// <summary>Draws what follows as one picture that becomes see-through as a whole.</summary>
    public void SaveLayer(SKRect bounds, float alpha)
    {
        _layer.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(alpha, 0, 1) * 255 + 0.5f));
        Canvas.SaveLayer(bounds, _layer);
    }

    /// <summary>Draws all scenes, up to and without one object if that is named.</summary>
    internal void Draw(SKCanvas canvas, in Matrix4x4 stage, SceneObject? stopAt = null)
    {
        var outer = (Canvas, Matrix, _clip, _startAt, _stopAt, _stopped);
        Canvas = canvas;
        _clip = canvas.DeviceClipBounds;
        (_startAt, _stopAt, _stopped) = (stopAt == null ? FindCover() : null, stopAt, false);
        for (var i = 0; i < _runtime.Scenes.Count; i++)
        {
            var roots = _runtime.Scenes[i].Roots;
            for (var j = 0; j < roots.Count && !_stopped; j++)
                Draw(roots[j], stage);
        }
        (Canvas, Matrix, _clip, _startAt, _stopAt, _stopped) = outer;
    }

    /// <summary>Draws one object and everything below it, as if it lay at the upper left corner.</summary>
    internal void DrawAlone(SceneObject what, SKCanvas canvas, in Matrix4x4 matrix)
    {
        var outer = (Canvas, Matrix, _clip);
        Canvas = canvas;
        _clip = canvas.DeviceClipBounds;
        DrawContent(what, matrix);
        (Canvas, Matrix, _clip) = outer;
    }

    SceneObject? FindCover()
    {
        var backdrops = _runtime.Backdrops;
        for (var i = backdrops.Count - 1; i >= 0; i--)
            if (backdrops[i].HidesStage)
                return backdrops[i].Object;
        return null;
    }

    void Draw(SceneObject at, in Matrix4x4 parent)
    {
        if (at == _stopAt)
            _stopped = true;
        if (!at.IsActiveInScene || _stopped)
            return;
        // What comes before something that hides the whole stage is left out, but for its parents.
        if (at == _startAt)
            _startAt = null;
        else if (_startAt != null && !at.Contains(_startAt))
            return;
        at.GetMatrix(parent, out var matrix);
        DrawContent(at, matrix);
    }

    void DrawContent(SceneObject at, in Matrix4x4 matrix)
    {
        var bounds = at.Bounds;
        if (bounds.IsEmpty)
            return;
        var seen = Projection.Map(matrix, bounds);
        if (seen.Left >= _clip.Right || seen.Right <= _clip.Left || seen.Top >= _clip.Bottom || seen.Bottom <= _clip.Top)
            return;

        var effects = at.Effects;
        if (effects.Length > 0)
        {
            DrawWithEffects(at, matrix, effects);
            return;
        }
        DrawParts(at, matrix);
    }

    void DrawWithEffects(SceneObject at, in Matrix4x4 matrix, ReadOnlySpan<DrawEffect> effects)
    {
        var clip = _clip;
        var saved = Canvas.SaveCount;
        var begun = 0;
        var visible = true;
        foreach (var effect in effects)
        {
            if (effect.IsLive)
            {
                Canvas.SetMatrix(matrix);
                Matrix = matrix;
                visible = effect.Begin(this);
            }
            if (!visible)
                break;
            begun++;
        }
        if (visible)
        {
            if (Canvas.SaveCount != saved)
                _clip = Canvas.DeviceClipBounds;
            if (!_clip.IsEmpty)
                DrawParts(at, matrix);
        }
        for (var i = begun - 1; i >= 0; i--)
            if (effects[i].IsLive)
                effects[i].End(this);
        Canvas.RestoreToCount(saved);
        _clip = clip;
    }

    void DrawParts(SceneObject at, in Matrix4x4 matrix)
    {
        foreach (var graphic in at.Graphics)
        {
            if (!graphic.IsLive || _startAt != null)
                continue;
            var saved = Canvas.SaveCount;
            try
            {
                Canvas.SetMatrix(matrix);
                Matrix = matrix;
                graphic.Draw(this, at.Size);
            }
            catch (Exception e)
            {
                // It would fail again in every frame, so it is said once and shown no more.
                Canvas.RestoreToCount(saved);
                _runtime.Log.Error($"{graphic.GetType().Name} can't be drawn: {e}", at);
                graphic.Enabled = false;
            }
        }
        if (at.Perspective is { IsLive: true } perspective)
        {
            var world = perspective.Matrix * matrix;
            foreach (var item in perspective.Sort())
                if (!_stopped)
                    Draw(item.Object, item.Frame * world);
            return;
        }
        var children = at.ChildList;
        for (var i = 0; i < children.Count && !_stopped; i++)
            Draw(children[i], matrix);
    }

    public void Dispose()
    {
        _fill.Dispose();
        _stroke.Dispose();
        _layer.Dispose();
    }
}
