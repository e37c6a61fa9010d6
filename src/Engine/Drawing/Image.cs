namespace Fieldmark.Engine.Drawing;

/// <summary>How much of an image is shown while it is being filled.</summary>
public enum FillMethod
{
    None,
    FromLeft,
    FromRight,
    FromTop,
    FromBottom,

    /// <summary>Like a clock, from the top.</summary>
    Clockwise,
}

/// <summary>Shows a sprite: stretched, in nine parts if it has a border, and filled as far as wanted.</summary>
public sealed class Image : PictureGraphic
{
    public Sprite? Sprite { get; set; }

    public override bool IsEmpty => Sprite == null;

    /// <summary>Keeps the shape of the sprite and leaves space free.</summary>
    public bool KeepsAspect { get; set; }

    public FillMethod Fill { get; set; }

    /// <summary>From 0, nothing, to 1, all of it.</summary>
    public float FillAmount { get; set; } = 1;

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (Sprite == null || size.X <= 0 || size.Y <= 0 || (Fill != FillMethod.None && FillAmount <= 0))
            return;
        var target = new SKRect(0, 0, size.X, size.Y);
        if (KeepsAspect)
        {
            var scale = Math.Min(size.X / Sprite.Size.X, size.Y / Sprite.Size.Y);
            var fitted = Sprite.Size * scale;
            target = SKRect.Create((size.X - fitted.X) / 2, (size.Y - fitted.Y) / 2, fitted.X, fitted.Y);
        }
        var paint = Paint();
        if (Fill == FillMethod.None || FillAmount >= 1)
        {
            DrawAll(painter, target, paint);
            return;
        }
        painter.Canvas.Save();
        if (Fill == FillMethod.Clockwise)
        {
            using var builder = new SKPathBuilder();
            var reach = size.Length();
            builder.MoveTo(target.MidX, target.MidY);
            builder.ArcTo(SKRect.Create(target.MidX - reach, target.MidY - reach, 2 * reach, 2 * reach), -90, 360 * FillAmount, false);
            builder.Close();
            using var sector = builder.Detach();
            painter.Canvas.ClipPath(sector, antialias: true);
        }
        else
        {
            var cut = target;
            switch (Fill)
            {
                case FillMethod.FromLeft: cut.Right = cut.Left + cut.Width * FillAmount; break;
                case FillMethod.FromRight: cut.Left = cut.Right - cut.Width * FillAmount; break;
                case FillMethod.FromTop: cut.Bottom = cut.Top + cut.Height * FillAmount; break;
                default: cut.Top = cut.Bottom - cut.Height * FillAmount; break;
            }
            painter.Canvas.ClipRect(cut, antialias: true);
        }
        DrawAll(painter, target, paint);
        painter.Canvas.Restore();
    }

    void DrawAll(Painter painter, SKRect target, SKPaint paint)
    {
        var (sprite, border) = (Sprite!, Sprite!.Border);
        if (border == default)
        {
            painter.DrawImage(sprite.Picture, sprite.Source, target, Sampling, paint);
            return;
        }
        // Corners shrink together when there is no room for them.
        var fit = Math.Min(
            1, Math.Min(target.Width / Math.Max(1, border.Left + border.Right), target.Height / Math.Max(1, border.Top + border.Bottom)));
        var source = sprite.Source;
        Span<float> fromX = [source.Left, source.Left + border.Left, source.Right - border.Right, source.Right];
        Span<float> fromY = [source.Top, source.Top + border.Top, source.Bottom - border.Bottom, source.Bottom];
        Span<float> toX = [target.Left, target.Left + border.Left * fit, target.Right - border.Right * fit, target.Right];
        Span<float> toY = [target.Top, target.Top + border.Top * fit, target.Bottom - border.Bottom * fit, target.Bottom];
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
            {
                var (from, to) =
                    (new SKRect(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]), new SKRect(toX[x], toY[y], toX[x + 1], toY[y + 1]));
                if (from is { Width: > 0, Height: > 0 } && to is { Width: > 0, Height: > 0 })
                    painter.DrawImage(sprite.Picture, from, to, Sampling, paint);
            }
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
