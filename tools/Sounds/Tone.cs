namespace Fieldmark.Sounds;

/// <summary>
/// What every sound is made of: noise, ringing bodies, filters and curves. The dice are seeded, so that a run repeats the last one.
/// </summary>
static class Tone
{
    public const int Rate = Wave.Rate;

    [ThreadStatic]
    static Random? _dice;

    public static Random Dice
    {
        get => _dice ??= new Random(1871);
        set => _dice = value;
    }

    /// <summary>Frequency of a note by its distance from the A at 440 in semitones.</summary>
    public static double Note(double semitones) => 440 * Math.Pow(2, semitones / 12);

    /// <summary>The notes that everything pitched uses, D E F sharp A B, counted up from the D above middle C.</summary>
    public static double Scale(int step)
    {
        int[] steps = [-7, -5, -3, 0, 2];
        var octave = (int)Math.Floor(step / 5.0);
        return Note(steps[step - octave * 5] + 12 * octave);
    }

    public static float[] Make(double seconds, Func<double, double> at)
    {
        var result = new float[(int)Math.Round(seconds * Rate)];
        for (var i = 0; i < result.Length; i++)
            result[i] = (float)at((double)i / Rate);
        return result;
    }

    public static double Noise() => Dice.NextDouble() * 2 - 1;

    public static double Between(double low, double high) => low + Dice.NextDouble() * (high - low);

    /// <summary>Rises within <paramref name="attack"/> and then falls to a third in every <paramref name="decay"/>.</summary>
    public static double Strike(double t, double attack, double decay) =>
        t < 0 ? 0 : t < attack ? t / attack : Math.Exp(-(t - attack) / decay);

    /// <summary>Rises, stays and falls, without corners.</summary>
    public static double Swell(double t, double length, double peak = 0.5)
    {
        var x = t / length;
        return x is <= 0 or >= 1 ? 0 : Math.Pow(Math.Sin(Math.PI * Math.Pow(x, Math.Log(0.5) / Math.Log(peak))), 2);
    }

    /// <summary>A body that was struck: each mode rings at its own pitch and fades in its own time.</summary>
    public static float[] Ring(double seconds, params (double Hertz, double Gain, double Decay)[] modes)
    {
        var phases = modes.Select(_ => Dice.NextDouble() * 0.2).ToArray();
        return Make(seconds, t =>
        {
            var sum = 0.0;
            for (var i = 0; i < modes.Length; i++)
                sum += Math.Sin(Math.Tau * (modes[i].Hertz * t + phases[i])) * modes[i].Gain * Math.Exp(-t / modes[i].Decay);
            return sum * Math.Min(1, t / 0.0008);
        });
    }

    /// <summary>Keeps what lies around a frequency, which may move; a higher <paramref name="q"/> keeps less.</summary>
    public static float[] Band(float[] sound, Func<double, double> hertz, double q) => Filter(sound, hertz, q, (low, band, high) => band);

    public static float[] Band(float[] sound, double hertz, double q) => Band(sound, _ => hertz, q);

    public static float[] Low(float[] sound, double hertz, double q = 0.7) => Filter(sound, _ => hertz, q, (low, band, high) => low);

    public static float[] High(float[] sound, double hertz, double q = 0.7) => Filter(sound, _ => hertz, q, (low, band, high) => high);

    public static float[] Mix(params (float[] Sound, double At, double Gain)[] parts)
    {
        var result = new float[parts.Max(part => part.Sound.Length + (int)(part.At * Rate))];
        foreach (var (sound, at, gain) in parts)
            for (var i = 0; i < sound.Length; i++)
                result[i + (int)(at * Rate)] += (float)(sound[i] * gain);
        return result;
    }

    public static float[] Shape(float[] sound, Func<double, double> gain)
    {
        for (var i = 0; i < sound.Length; i++)
            sound[i] *= (float)gain((double)i / Rate);
        return sound;
    }

    /// <summary>Rounds off the peaks, as a tight skin or an old loudspeaker does.</summary>
    public static float[] Press(float[] sound, double drive)
    {
        for (var i = 0; i < sound.Length; i++)
            sound[i] = (float)(Math.Tanh(sound[i] * drive) / Math.Tanh(drive));
        return sound;
    }

    /// <summary>A slowly wandering value around 1, for whatever no hand and no throat keeps still.</summary>
    public static Func<double, double> Wander(double perSecond, double depth)
    {
        var points = Enumerable.Range(0, 4096).Select(_ => 1 + Noise() * depth).ToArray();
        return t =>
        {
            var x = t * perSecond;
            var i = (int)x;
            var share = x - i;
            share = share * share * (3 - 2 * share);
            return points[i % points.Length] * (1 - share) + points[(i + 1) % points.Length] * share;
        };
    }

    static float[] Filter(float[] sound, Func<double, double> hertz, double q, Func<double, double, double, double> choose)
    {
        var result = new float[sound.Length];
        double a = 0, b = 0, g = 0, k = 1 / q, d = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            if (i % 16 == 0)
            {
                g = Math.Tan(Math.PI * Math.Clamp(hertz((double)i / Rate), 20, Rate * 0.45) / Rate);
                d = 1 / (1 + g * (g + k));
            }
            var high = (sound[i] - (g + k) * a - b) * d;
            var band = g * high + a;
            var low = g * band + b;
            a = g * high + band;
            b = g * band + low;
            result[i] = (float)choose(low, band * k, high);
        }
        return result;
    }
}
