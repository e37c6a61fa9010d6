namespace Fieldmark.Sounds;

/// <summary>A sound in the making: two channels that other sounds are laid into.</summary>
sealed class Wave(double seconds)
{
    public const int Rate = 44100;

    public readonly float[] Left = new float[(int)Math.Round(seconds * Rate)], Right = new float[(int)Math.Round(seconds * Rate)];

    public int Length => Left.Length;

    public double Seconds => (double)Length / Rate;

    /// <summary>Lays a mono sound in; <paramref name="pan"/> runs from -1, left, to 1, right.</summary>
    public Wave Add(float[] sound, double at = 0, double gain = 1, double pan = 0, bool wrap = false)
    {
        var start = (int)Math.Round(at * Rate);
        var (left, right) =
            ((float)(gain * Math.Sqrt((1 - pan) / 2) * Math.Sqrt(2)), (float)(gain * Math.Sqrt((1 + pan) / 2) * Math.Sqrt(2)));
        for (var i = 0; i < sound.Length; i++)
        {
            var to = start + i;
            if (to >= Length && !wrap)
                break;
            // What rings on past the end of a loop is heard at its beginning.
            to %= Length;
            Left[to] += sound[i] * left;
            Right[to] += sound[i] * right;
        }
        return this;
    }

    public Wave Add(Wave sound, double at = 0, double gain = 1, bool wrap = false)
    {
        var start = (int)Math.Round(at * Rate);
        for (var i = 0; i < sound.Length && (wrap || start + i < Length); i++)
        {
            Left[(start + i) % Length] += (float)(sound.Left[i] * gain);
            Right[(start + i) % Length] += (float)(sound.Right[i] * gain);
        }
        return this;
    }

    /// <summary>Puts the sound into a room: many late echoes, darker as they fade.</summary>
    public Wave Room(double wet, double seconds, bool wrap = false)
    {
        int[] lengths = [1116, 1277, 1422, 1557, 1188, 1356, 1491, 1617];
        var scale = seconds > 1 ? 1.9 : 1;
        var result = new Wave(Seconds);
        foreach (var (from, to, spread) in new[] { (Left, result.Left, 0), (Right, result.Right, 23) })
            foreach (var length in lengths)
            {
                var line = new float[(int)(length * scale) + spread];
                var back = (float)Math.Pow(0.001, line.Length / (seconds * Rate));
                var (at, dark) = (0, 0f);
                // A loop is run through twice, so that its beginning already holds the echoes of its end.
                for (var i = wrap ? -from.Length : 0; i < from.Length; i++)
                {
                    var echo = line[at];
                    dark += 0.45f * (echo - dark);
                    line[at] = from[i < 0 ? i + from.Length : i] + dark * back;
                    at = (at + 1) % line.Length;
                    if (i >= 0)
                        to[i] += echo * 0.18f;
                }
            }
        for (var i = 0; i < Length; i++)
        {
            Left[i] = (float)(Left[i] * (1 - wet) + result.Left[i] * wet);
            Right[i] = (float)(Right[i] * (1 - wet) + result.Right[i] * wet);
        }
        return this;
    }

    /// <summary>Makes a loop of a sound that has no rhythm: its last moments are blended into its first.</summary>
    public Wave Loop(double blend)
    {
        var n = (int)(blend * Rate);
        var result = new Wave(Seconds - blend);
        foreach (var (from, to) in new[] { (Left, result.Left), (Right, result.Right) })
            for (var i = 0; i < to.Length; i++)
            {
                var share = i < n ? (double)i / n : 1;
                to[i] = (float)(from[i] * Math.Sqrt(share) + (i < n ? from[to.Length + i] * Math.Sqrt(1 - share) : 0));
            }
        return result;
    }

    /// <summary>Lets the end fade, so that nothing is cut off.</summary>
    public Wave FadeOut(double seconds)
    {
        var n = (int)(seconds * Rate);
        for (var i = Math.Max(0, Length - n); i < Length; i++)
        {
            var left = (Length - i) / (float)n;
            Left[i] *= left * left;
            Right[i] *= left * left;
        }
        return this;
    }
}
