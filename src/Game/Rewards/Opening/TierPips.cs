namespace Fieldmark.Game.Rewards.Opening;

/// <summary>The rings of a tier, counted in a row that stays in the middle as it grows.</summary>
sealed class TierPips : Graphic
{
    const float Radius = 18, Line = 10, Step = 60;

    /// <summary>A part of one is still growing.</summary>
    public float Count { get; set; }

    protected override void Draw(Painter painter, Vector2 size)
    {
        var left = (size.X - Math.Max(0, Count - 1) * Step) / 2;
        for (var pip = 0; pip < Count; pip++)
        {
            var grown = Ease.Spring(Math.Min(1, Count - pip));
            painter.Canvas.DrawCircle(left + pip * Step, size.Y / 2, Radius * grown, painter.Stroke(Palette.Chalk, Line * grown));
        }
    }
}
