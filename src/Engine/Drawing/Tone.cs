namespace Fieldmark.Engine.Drawing;

/// <summary>Dims, greys or tints its object and everything below it.</summary>
public sealed class Tone : DrawEffect
{
    SKPaint? _paint;
    float _brightness = 1, _saturation = 1;
    SKColor _overlay;

    /// <summary>1 as it is, 0 black.</summary>
    public float Brightness
    {
        get => _brightness;
        set => Set(ref _brightness, value);
    }

    /// <summary>1 as it is, 0 grey.</summary>
    public float Saturation
    {
        get => _saturation;
        set => Set(ref _saturation, value);
    }

    /// <summary>A colour laid over everything, as strongly as it is opaque.</summary>
    public SKColor Overlay
    {
        get => _overlay;
        set => Set(ref _overlay, value);
    }

    protected internal override bool Begin(Painter painter)
    {
        if (_brightness == 1 && _saturation == 1 && _overlay.Alpha == 0)
            return true;
        if (_paint == null)
        {
            var matrix = Matrix(_brightness, _saturation);
            var share = _overlay.Alpha / 255f;
            for (var i = 0; i < 15; i++)
                matrix[i] *= 1 - share;
            (matrix[4], matrix[9], matrix[14]) = (_overlay.Red / 255f * share, _overlay.Green / 255f * share, _overlay.Blue / 255f * share);
            using var filter = SKColorFilter.CreateColorMatrix(matrix);
            _paint = new SKPaint { ColorFilter = filter };
        }
        painter.Canvas.SaveLayer(Object.Bounds, _paint);
        return true;
    }

    protected override void OnDestroy() => _paint?.Dispose();

    /// <summary>For a colour filter: weighs the colours as the eye does.</summary>
    public static float[] Matrix(float brightness, float saturation)
    {
        const float red = 0.2126f, green = 0.7152f, blue = 0.0722f;
        float b = brightness, s = saturation, g = (1 - s) * b;
        return
        [
            g * red + s * b, g * green, g * blue, 0, 0,
            g * red, g * green + s * b, g * blue, 0, 0,
            g * red, g * green, g * blue + s * b, 0, 0,
            0, 0, 0, 1, 0,
        ];
    }

    void Set<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        _paint?.Dispose();
        _paint = null;
    }
}
