namespace Fieldmark.Sounds;

/// <summary>Brings sounds of one kind to one loudness, as the ear hears it.</summary>
static class Level
{
    const float Highest = 0.84f;

    /// <summary>Loudness in decibels of the loudest moment of 100 ms, or of the whole of what goes on for long.</summary>
    public static double Of(Wave wave, bool whole)
    {
        var (left, right) = (Weigh(wave.Left), Weigh(wave.Right));
        var window = whole ? wave.Length : Math.Min(wave.Length, Wave.Rate / 10);
        double sum = 0, most = 0;
        for (var i = 0; i < wave.Length; i++)
        {
            sum += left[i] * left[i] + right[i] * right[i];
            if (i >= window)
                sum -= left[i - window] * left[i - window] + right[i - window] * right[i - window];
            most = Math.Max(most, sum);
        }
        // A sound shorter than the window is not louder for being short.
        return 10 * Math.Log10(most / 2 / Math.Max(window, Wave.Rate / 10) + 1e-12);
    }

    public static void Set(Wave wave, double decibels, bool whole)
    {
        for (var round = 0; round < 6; round++)
        {
            var gain = (float)Math.Pow(10, (decibels - Of(wave, whole)) / 20);
            foreach (var channel in new[] { wave.Left, wave.Right })
                for (var i = 0; i < channel.Length; i++)
                    channel[i] = Round(channel[i] * gain);
        }
    }

    public static float Peak(Wave wave) => Math.Max(wave.Left.Max(Math.Abs), wave.Right.Max(Math.Abs));

    /// <summary>Leaves quiet samples as they are and bends loud ones below the highest.</summary>
    static float Round(float sample)
    {
        const float straight = 0.55f;
        var size = Math.Abs(sample);
        return size <= straight
            ? sample
            : Math.Sign(sample) * (straight + (Highest - straight) * MathF.Tanh((size - straight) / (Highest - straight)));
    }

    /// <summary>The ear hears little below 100 hertz and more around 3000.</summary>
    static float[] Weigh(float[] sound)
    {
        var high = Tone.High(sound, 60, 0.5);
        var presence = Tone.High(sound, 1500, 0.7);
        for (var i = 0; i < high.Length; i++)
            high[i] += presence[i] * 0.58f;
        return high;
    }
}
