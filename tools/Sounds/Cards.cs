using static Fieldmark.Sounds.Tone;

namespace Fieldmark.Sounds;

/// <summary>Paper and cardboard, short and dry.</summary>
static class Cards
{
    /// <summary>A card's edge on the table: a click, the air under it, and a little of the table.</summary>
    public static float[] Tap(double pitch = 1, double body = 0.5)
    {
        var wander = Between(0.96, 1.04) * pitch;
        var click = Shape(Band(Make(0.05, _ => Noise()), 3400 * wander, 0.8), t => Strike(t, 0.0004, 0.006));
        var paper = Shape(Band(Make(0.08, _ => Noise()), 1500 * wander, 1.2), t => Strike(t, 0.001, 0.012));
        var table = Ring(0.12, (310 * wander, 0.5, 0.018), (540 * wander, 0.25, 0.012), (205 * wander, 0.5, 0.026));
        return Mix((click, 0, 1.2), (paper, 0, 0.9), (table, 0, body));
    }

    public static float[] Riffle(int cards = 3, double gap = 0.042)
    {
        var parts = new List<(float[], double, double)>();
        for (var (i, at) = (0, 0.0); i < cards; i++, at += gap * Between(0.92, 1.08))
            parts.Add((Tap(1 + i * 0.08, 0.3), at, 0.6 + 0.4 * (i + 1) / cards));
        return Mix([.. parts]);
    }

    /// <summary>A card over cardboard. The pitch runs from one value to the other, in hertz.</summary>
    public static float[] Slide(double seconds, double from = 2600, double to = 3400, double peak = 0.4)
    {
        var rub = Wander(190, 0.55);
        var hand = Wander(23, 0.25);
        var body = Make(seconds, t => Noise() * rub(t) * hand(t));
        double Pitch(double t) => from * Math.Pow(to / from, t / seconds);
        return Shape(
            Low(Mix((Band(body, Pitch, 1.1), 0, 1), (Band(body, t => Pitch(t) * 0.28, 1.2), 0, 0.6)), 5200), t => Swell(t, seconds, peak));
    }

    /// <summary>A card leaves the pack: a short slide that ends in a snap.</summary>
    public static float[] Flick(double pitch = 1) =>
        Mix((Slide(0.085, 1900 * pitch, 5200 * pitch, 0.75), 0, 1), (Tap(1.5 * pitch, 0.15), 0.066, 0.8));

    /// <summary>A card lands flat: paper on top, a low thud below.</summary>
    public static float[] Slap(double weight = 1, double pitch = 1)
    {
        var thud = Make(0.3, t => Math.Sin(Math.Tau * (105 * pitch * t + 1.6 * (1 - Math.Exp(-t / 0.018)))) * Strike(t, 0.0015, 0.04));
        var air = Shape(Low(Make(0.1, _ => Noise()), 900 * pitch), t => Strike(t, 0.001, 0.018));
        return Mix((Tap(0.85 * pitch, 0.6), 0, 1.5), (air, 0, 1.4), (thud, 0, 0.42 * weight));
    }

    /// <summary>A card turns over in the air: two soft strokes, the second one brighter.</summary>
    public static float[] Turn() =>
        Mix((Slide(0.1, 1100, 2100, 0.6), 0, 0.9), (Slide(0.09, 2300, 4200, 0.4), 0.085, 1), (Tap(1.25, 0.25), 0.165, 0.55));

    public static float[] Dull()
    {
        static float[] Knock(double pitch) => Mix(
            (Ring(0.12, (168 * pitch, 1, 0.024), (287 * pitch, 0.35, 0.014)), 0, 1),
            (Shape(Low(Make(0.05, _ => Noise()), 700), t => Strike(t, 0.001, 0.008)), 0, 0.5));
        return Mix((Knock(1), 0, 1), (Knock(0.94), 0.115, 0.85));
    }

    /// <summary>Air moved by something large and flat; it never whistles.</summary>
    public static float[] Whoosh(double seconds, double from, double to, double peak = 0.5)
    {
        var gust = Wander(31, 0.25);
        var air = Make(seconds, t => Noise() * gust(t));
        double Pitch(double t) => from * Math.Pow(to / from, t / seconds);
        return Shape(
            Low(Low(Mix((Band(air, Pitch, 1.5), 0, 1), (Band(air, t => Pitch(t) * 2.3, 1.2), 0, 0.25)), 2600), 4200),
            t => Swell(t, seconds, peak));
    }

    /// <summary>A wrapper that is shaken: stiff foil folding back and forth.</summary>
    public static float[] Rattle(double seconds = 0.62, int shakes = 4)
    {
        var result = Crackle(seconds, t => 700 + 500 * Math.Pow(Math.Sin(Math.PI * shakes * t / seconds), 2), 2100, 6800);
        return Shape(result, t =>
            (0.25 + 0.75 * Math.Pow(Math.Sin(Math.PI * shakes * t / seconds), 2)) * Math.Min(1, (seconds - t) / 0.06));
    }

    /// <summary>The long tear that opens a pack.</summary>
    public static float[] Tear(double seconds = 0.68)
    {
        var fibres = Crackle(seconds, t => 900 + 2600 * t / seconds, 1500, 5200);
        var rip = Band(Make(seconds, _ => Noise()), t => 1700 + 2600 * t / seconds, 0.8);
        var hand = Wander(38, 0.45);
        return Mix((Shape(fibres, t => Math.Min(1, t / 0.05)), 0, 1),
            (Shape(rip, t => 0.55 * hand(t) * Math.Min(1, t / 0.08) * Math.Min(1, (seconds - t) / 0.02)), 0, 1),
            (Flick(1.2), seconds - 0.06, 0.8));
    }

    /// <summary>Whirring of a card that spins, once around for each stroke; it closes on itself.</summary>
    public static Wave Spin()
    {
        const double turn = 0.25;
        var air = new Wave(4 * turn + 0.2);
        air.Add(Band(Make(air.Seconds, _ => Noise()), 950, 1.1)).Add(Band(Make(air.Seconds, _ => Noise()), 2400, 1), gain: 0.4);
        var loop = air.Loop(0.2);
        foreach (var channel in new[] { loop.Left, loop.Right })
            for (var i = 0; i < channel.Length; i++)
                channel[i] *= (float)(0.25 + 0.75 * Math.Pow(Math.Sin(Math.PI * i / Rate / turn), 4));
        return loop;
    }

    /// <summary>Many small cracks at random, as many a second as the curve says, each ringing in its own band.</summary>
    static float[] Crackle(double seconds, Func<double, double> perSecond, double low, double high)
    {
        var result = new float[(int)Math.Round(seconds * Rate)];
        for (var i = 0; i < result.Length; i++)
        {
            if (Dice.NextDouble() > perSecond((double)i / Rate) / Rate)
                continue;
            var (pitch, gain, decay) =
                (Math.Exp(Between(Math.Log(low), Math.Log(high))), Math.Pow(Dice.NextDouble(), 2), Between(0.0006, 0.0035));
            for (var j = 0; j < decay * 6 * Rate && i + j < result.Length; j++)
            {
                var t = (double)j / Rate;
                result[i + j] += (float)(gain * Math.Sin(Math.Tau * pitch * t) * Math.Exp(-t / decay));
            }
        }
        return result;
    }
}
