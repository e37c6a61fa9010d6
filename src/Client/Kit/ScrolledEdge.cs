namespace Fieldmark.Client.Kit;

/// <summary>Lets a list fade below its upper edge while a part of it lies above, so that no row or heading is cut through.</summary>
sealed class ScrolledEdge : DrawEffect
{
    const float Height = 32;

    static readonly SKShader Fade = SKShader.CreateLinearGradient(
        new SKPoint(0, 0), new SKPoint(0, Height), [SKColors.Black, SKColors.Transparent], SKShaderTileMode.Clamp);

    readonly SKPaint _paint = new() { Shader = Fade, BlendMode = SKBlendMode.DstOut };
    Matrix4x4 _matrix;

    public required ScrollView List { get; init; }

    /// <summary>How much of the fade there is: it comes as the list leaves its top.</summary>
    float Share => (float)Math.Clamp(List.OffsetOf(Axis.Vertical) / Height, 0, 1);

    protected override bool Begin(Painter painter)
    {
        if (Share > 0)
        {
            _matrix = painter.Matrix;
            painter.SaveLayer(Object.Rect, 1);
        }
        return true;
    }

    protected override void End(Painter painter)
    {
        if (Share <= 0)
            return;
        painter.Canvas.SetMatrix(_matrix);
        _paint.Color = SKColors.Black.WithAlpha((byte)(255 * Share));
        painter.Canvas.DrawRect(0, 0, Object.Width, Height, _paint);
    }

    protected override void OnDestroy() => _paint.Dispose();
}
