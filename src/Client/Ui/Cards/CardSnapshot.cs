using Fieldmark.Art;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>
/// Shows a card that lies still as one picture instead of drawing its thirty parts in every frame. A card that is tilted or moves in
/// itself is drawn live.
/// </summary>
sealed class CardSnapshot : DrawEffect
{
    readonly SKPaint _whole = new(), _opaque = new() { BlendMode = SKBlendMode.Src };
    bool _isVeiled;
    SKImage? _picture;
    State _seen, _taken;
    int _changes;
    double _restsAt;
    bool _isTaking;

    /// <summary>Grey and dark, for a card that the player doesn't have.</summary>
    public bool IsVeiled
    {
        get => _isVeiled;
        set
        {
            if (_isVeiled == value)
                return;
            _isVeiled = value;
            Tint();
        }
    }

    /// <summary>1 as it is, 0 black.</summary>
    public float Brightness
    {
        get;
        set
        {
            field = value;
            Tint();
        }
    } = 1;

    /// <summary>The card is turned and carried about all the time: it stays one picture even then, and its foil doesn't move.</summary>
    public bool IsLoose
    {
        get;
        set => field = _whole.IsAntialias = value;
    }

    bool IsTinted => _isVeiled || Brightness < 1;

    /// <summary>The card looks different now, and goes on changing for some seconds.</summary>
    public void Changed(float seconds = 0)
    {
        _changes++;
        if (seconds > 0 && Object.Scene != null)
            _restsAt = Runtime.Time.Now + seconds;
    }

    protected override bool Begin(Painter painter)
    {
        if (_isTaking)
            return true;
        if (DrawPicture(painter))
            return false;
        if (IsTinted)
            painter.Canvas.SaveLayer(Object.Rect, _whole);
        return true;
    }

    /// <summary>Answers whether the card could be shown as a picture.</summary>
    bool DrawPicture(Painter painter)
    {
        // A picture that is turned loses sharpness, so it is made larger than it is shown.
        var matrix = IsLoose ? Matrix4x4.CreateScale(1.4f * Runtime.Stage.Scale) : painter.Matrix;
        if (matrix is not { M12: 0, M13: 0, M14: 0, M21: 0, M23: 0, M24: 0 } || Runtime.Time.Now < _restsAt)
            return false;
        var size = new SKSizeI((int)MathF.Round(Object.Width * matrix.M11), (int)MathF.Round(Object.Height * matrix.M22));
        var state = new State(_changes, size, Runtime.Fonts.Language);
        if (size.Width < 1 || size.Height < 1)
            return false;
        if (painter.Trace is { } trace && (state != _seen || state != _taken))
        {
            trace.Differs();
            return true;
        }
        if (state != _seen)
        {
            // It may be growing, and look different again in the next frame.
            _seen = state;
            return false;
        }
        if (state != _taken)
        {
            if (!painter.MayKeepPicture())
                return false;
            Take(state, painter.Canvas);
        }

        if (IsLoose)
        {
            painter.DrawImage(_picture!, SKRect.Create(size), Object.Rect, new SKSamplingOptions(SKFilterMode.Linear), _whole);
            return true;
        }

        // Pixel on pixel, and without looking at what lies below: only at the round corners something shines through.
        var corner = MathF.Ceiling(size.Width * CardLayout.Radius / CardLayout.Width);
        Draw(painter, 0, corner, _whole);
        Draw(painter, corner, size.Height - corner, _opaque);
        Draw(painter, size.Height - corner, size.Height, _whole);
        return true;
    }

    protected override void OnDisable()
    {
        _picture?.Dispose();
        (_picture, _seen, _taken) = (null, default, default);
    }

    protected override void OnDestroy()
    {
        _whole.Dispose();
        _opaque.Dispose();
    }

    void Tint()
    {
        using var filter = IsTinted ? SKColorFilter.CreateColorMatrix(_isVeiled ? Tone.Matrix(0.5f, 0) : Tone.Matrix(Brightness, 1)) : null;
        (_whole.ColorFilter, _opaque.ColorFilter) = (filter, filter);
    }

    void Draw(Painter painter, float from, float to, SKPaint paint)
    {
        var pixels = new SKRect(0, from, _taken.Size.Width, to);
        painter.DrawImage(_picture!, pixels, PixelGrid.Place(painter.Matrix, pixels), new SKSamplingOptions(SKFilterMode.Nearest), paint);
    }

    void Take(State state, SKCanvas like)
    {
        _picture?.Dispose();
        _isTaking = true;
        try
        {
            _picture = Runtime.Capture(Object, state.Size.Width / Object.Width, like);
        }
        finally
        {
            _isTaking = false;
        }
        _taken = state;
    }

    readonly record struct State(int Changes, SKSizeI Size, string? Language);
}

/// <summary>Puts pictures that were made for the screen exactly onto its pixels.</summary>
static class PixelGrid
{
    /// <summary>Where some pixels of a picture lie in the space of an object that is neither turned nor tilted.</summary>
    public static SKRect Place(in Matrix4x4 matrix, SKRect pixels)
    {
        var (left, top) = (MathF.Round(matrix.M41) - matrix.M41, MathF.Round(matrix.M42) - matrix.M42);
        return new SKRect(
            (pixels.Left + left) / matrix.M11, (pixels.Top + top) / matrix.M22, (pixels.Right + left) / matrix.M11,
            (pixels.Bottom + top) / matrix.M22);
    }
}
