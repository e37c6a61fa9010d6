namespace Fieldmark.Engine.Drawing;

/// <summary>Flat concentric discs, the largest first, around the middle of the object or another point of it.</summary>
public sealed class Rings : Graphic
{
    public (float Radius, SKColor Colour)[] Discs
    {
        get;
        set
        {
            field = value;
            BoundsChanged();
        }
    } = [];

    public Vector2? Centre
    {
        get;
        set
        {
            field = value;
            BoundsChanged();
        }
    }

    /// <summary>How many discs have opened, from the smallest on; a part of one is still growing.</summary>
    public float Opened { get; set; } = float.MaxValue;

    /// <summary>Grows or shrinks all discs together.</summary>
    public float Growth
    {
        get;
        set
        {
            field = value;
            BoundsChanged();
        }
    } = 1;

    protected internal override SKRect GetBounds()
    {
        var centre = Centre ?? Object.Size / 2;
        var reach = 0f;
        foreach (var disc in Discs)
            reach = Math.Max(reach, disc.Radius);
        reach *= Math.Max(1, Growth);
        return new SKRect(centre.X - reach, centre.Y - reach, centre.X + reach, centre.Y + reach);
    }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        var centre = Centre ?? size / 2;
        for (var i = 0; i < Discs.Length; i++)
        {
            var closed = 1 - Math.Clamp(Opened - (Discs.Length - 1 - i), 0, 1);
            if (closed < 1)
                painter.Canvas.DrawCircle(centre, Discs[i].Radius * Growth * (1 - closed * closed), painter.Fill(Discs[i].Colour));
        }
    }
}
