/*
 * Draws its object through a layer whose paint carries a colour matrix. The setters drop that
 * paint when a value changes, and Begin builds it again from both values once it is needed.
 */
namespace Fieldmark.Engine.Drawing;

/// <summary>Dims or greys its object and everything below it.</summary>
public sealed class Tone : DrawEffect
{
    SKPaint? _paint;
    float _brightness = 1, _saturation = 1;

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

    protected internal override bool Begin(Painter painter)
    {
        // With both at 1 the matrix would change nothing, so the cost of a layer is saved.
        if (_brightness == 1 && _saturation == 1)
            return true;
        if (_paint == null)
        {
            // The paint holds its own reference to the filter, so this one can go at once.
            using var filter = SKColorFilter.CreateColorMatrix(Matrix(_brightness, _saturation));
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
        // The weights add up to 1, so each colour row adds up to b: brightness 0.5 and saturation
        // 0 give 0.1063 + 0.3576 + 0.0361, and white becomes 0.5 grey.
        float b = brightness, s = saturation, g = (1 - s) * b;
        return
        [
            g * red + s * b, g * green, g * blue, 0, 0,
            g * red, g * green + s * b, g * blue, 0, 0,
            g * red, g * green, g * blue + s * b, 0, 0,
            0, 0, 0, 1, 0,
        ];
    }

    void Set(ref float field, float value)
    {
        if (field == value)
            return;
        field = value;
        _paint?.Dispose();
        _paint = null;
    }
}
