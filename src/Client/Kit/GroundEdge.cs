namespace Fieldmark.Client.Kit;

/// <summary>
/// Lets a long list of pictures fade like <see cref="ScrolledEdge"/>, but only on a page: its ground is painted over the list's upper edge.
/// So nothing has to be drawn apart first, which would cost time in each frame in which the list moves.
/// </summary>
public sealed class GroundEdge : DrawEffect
{
    const float Height = 32;

    readonly SKPaint _paint = new();
    Matrix4x4 _matrix;
    (float X, float Y)? _place;

    public required ScrollView List { get; init; }

    protected override bool Begin(Painter painter)
    {
        _matrix = painter.Matrix;
        return true;
    }

    protected override void End(Painter painter)
    {
        var share = Math.Clamp(List.OffsetOf(Axis.Vertical) / Height, 0, 1);
        if (share <= 0)
            return;
        var stage = Object.ToStage();
        if (_place != (stage.M41, stage.M42))
        {
            _place = (stage.M41, stage.M42);
            _paint.Shader?.Dispose();
            _paint.Shader = CreateShader(-stage.M41, -stage.M42);
        }
        painter.Canvas.SetMatrix(_matrix);
        _paint.Color = SKColors.Black.WithAlpha((byte)(255 * share));
        painter.Canvas.DrawRect(0, 0, Object.Width, Height, _paint);
    }

    protected override void OnDestroy()
    {
        _paint.Shader?.Dispose();
        _paint.Dispose();
    }

    /// <summary>
    /// The ground with its rings, as it lies below a list whose corner is this far from the page's, and less of it further down.
    /// </summary>
    static SKShader CreateShader(float pageX, float pageY)
    {
        using var fade = SKShader.CreateLinearGradient(
            new SKPoint(0, 0), new SKPoint(0, Height), [SKColors.Black, SKColors.Transparent], SKShaderTileMode.Clamp);
        using var ground = GroundRings.CreatePageShader(new SKPoint(pageX, pageY));
        return SKShader.CreateCompose(ground, fade, SKBlendMode.DstIn);
    }
}
