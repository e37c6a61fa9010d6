namespace Fieldmark.Client.Kit;

/// <summary>Paper strips that sail down over a victory. They begin above their object and go on until it is hidden.</summary>
public sealed class PaperStrips(int count = 60) : Graphic
{
    /// <summary>None is white: titles are, and strips sail behind them.</summary>
    static readonly SKColor[] Colours = [Palette.Flare, Palette.Lamp, Palette.Go, Palette.Sky, new(0xffff86bd)];

    const float ShowerSpeed = 4;

    double _time;

    /// <summary>They fall fast, and only once.</summary>
    public bool IsShower { get; init; }

    protected override void OnEnable() => _time = 0;

    protected override void Update() => _time += Runtime.Time.Delta;

    protected override void Draw(Painter painter, Vector2 size)
    {
        if (Runtime.FrameRate.IsSavingPower)
            return;
        var canvas = painter.Canvas;
        for (var i = 0; i < count; i++)
        {
            // Each strip has its own lot, always the same, so nothing has to be remembered.
            float a = Lot(i, 1), b = Lot(i, 2), c = Lot(i, 3);
            var fallen = (float)_time * (180 + 160 * a) * (IsShower ? ShowerSpeed : 1) - b * (size.Y + 200);
            if (fallen < -60 || (IsShower && fallen >= size.Y + 120))
                continue;
            var y = fallen % (size.Y + 120) - 60;
            var x = c * size.X + 40 * MathF.Sin((float)_time * (1 + a) + i);
            canvas.Save();
            canvas.Translate(x, y);
            canvas.RotateDegrees((float)_time * (60 + 120 * b) + 360 * a);
            // Seen from the side a strip is thin.
            canvas.Scale(1, 0.25f + 0.75f * MathF.Abs(MathF.Cos((float)_time * (2 + 2 * c) + i)));
            canvas.DrawRect(-8 - 6 * a, -16, 16 + 12 * a, 32, painter.Fill(Colours[i % Colours.Length]));
            canvas.Restore();
        }
    }

    static float Lot(int strip, int which)
    {
        var mixed = (uint)(strip * 2654435761u) ^ (uint)(which * 40503u * 65537u);
        mixed = (mixed ^ (mixed >> 15)) * 2246822519u;
        return ((mixed ^ (mixed >> 13)) & 0xffff) / 65536f;
    }
}
