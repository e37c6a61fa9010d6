namespace Fieldmark.Engine.Drawing;

/// <summary>Flat concentric discs, the largest first, around the middle of the object or another point of it.</summary>
public sealed class Rings : Graphic
{
    (float Radius, SKColor Colour)[] _discs = [];
    Vector2? _centre;

    public (float Radius, SKColor Colour)[] Discs
    {
        get => _discs;
        set
        {
            _discs = value;
            BoundsChanged();
        }
    }

    public Vector2? Centre
    {
        get => _centre;
        set
        {
            _centre = value;
            BoundsChanged();
        }
    }

    /// <summary>How many discs have opened, from the smallest on; a part of one is still growing.</summary>
    public float Opened { get; set; } = float.MaxValue;

    /// <summary>Grows or shrinks all discs together.</summary>
    public float Growth { get; set; } = 1;

    protected internal override SKRect GetBounds()
    {
        var centre = _centre ?? Object.Size / 2;
        var reach = 0f;
        foreach (var disc in _discs)
            reach = Math.Max(reach, disc.Radius);
        reach *= Math.Max(1, Growth);
        return new SKRect(centre.X - reach, centre.Y - reach, centre.X + reach, centre.Y + reach);
    }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        var centre = _centre ?? size / 2;
        for (var i = 0; i < _discs.Length; i++)
        {
            var closed = 1 - Math.Clamp(Opened - (_discs.Length - 1 - i), 0, 1);
            if (closed < 1)
                painter.Canvas.DrawCircle(centre, _discs[i].Radius * Growth * (1 - closed * closed), painter.Fill(_discs[i].Colour));
        }
    }
}
