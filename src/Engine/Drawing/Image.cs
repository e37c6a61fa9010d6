namespace Fieldmark.Engine.Drawing;

/// <summary>Shows a sprite, stretched to the size of the object.</summary>
public sealed class Image : PictureGraphic
{
    public Sprite? Sprite { get; set; }

    public override bool IsEmpty => Sprite == null;

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (Sprite is { Picture: var picture } && size is { X: > 0, Y: > 0 })
            painter.DrawImage(
                picture, SKRect.Create(picture.Width, picture.Height), new SKRect(0, 0, size.X, size.Y), Sampling, Paint());
    }
}

/// <summary>Shows a picture as it is, or nothing while there is none. The picture stays the property of whoever set it.</summary>
public sealed class RawImage : PictureGraphic
{
    public SKImage? Picture { get; set; }

    public override bool IsEmpty => Picture == null;

    /// <summary>Covers the object and cuts off what is too much, instead of stretching the picture.</summary>
    public bool Covers { get; set; }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (Picture == null || size.X <= 0 || size.Y <= 0)
            return;
        var source = SKRect.Create(Picture.Width, Picture.Height);
        if (Covers)
        {
            var scale = Math.Min(source.Width / size.X, source.Height / size.Y);
            var part = size * scale;
            source = SKRect.Create((source.Width - part.X) / 2, (source.Height - part.Y) / 2, part.X, part.Y);
        }
        painter.DrawImage(Picture, source, new SKRect(0, 0, size.X, size.Y), Sampling, Paint());
    }
}

/// <summary>What images have in common: a tint that is worked out once.</summary>
public abstract class PictureGraphic : Graphic
{
    SKPaint? _paint;

    /// <summary>Whether there is nothing to show.</summary>
    public abstract bool IsEmpty { get; }

    /// <summary>How much of the picture has appeared, from 0 to 1, whatever its colour is.</summary>
    public float Appearance
    {
        get;
        set
        {
            field = value;
            ColourChanged();
        }
    } = 1;

    /// <summary>Smooth at every size; pictures that are shown much smaller than they are need their smaller copies.</summary>
    public SKSamplingOptions Sampling { get; set; } = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    protected SKPaint Paint()
    {
        if (_paint != null)
            return _paint;
        _paint = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha((byte)(Colour.Alpha * Appearance)) };
        if (Colour.WithAlpha(255) == SKColors.White)
            return _paint;
        using var tint = SKColorFilter.CreateBlendMode(Colour.WithAlpha(255), SKBlendMode.Modulate);
        _paint.ColorFilter = tint;
        return _paint;
    }

    protected override void ColourChanged()
    {
        _paint?.Dispose();
        _paint = null;
    }

    protected override void OnDestroy() => ColourChanged();
}
