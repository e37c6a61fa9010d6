/*
 * Turns frequencies or steps of the scale into pitched sounds by summing sines. Mallet, Coin and
 * Bass give mono arrays; Mallets and Glide string Mallet notes together with Mix. Brass gives a
 * stereo Wave of four players, and Fanfare lays such notes into chords. Mallet, Coin and Brass
 * draw from the thread's Dice, so two equal calls in a row differ slightly.
 */
using static Fieldmark.Sounds.Tone;

namespace Fieldmark.Sounds;

/// <summary>Everything that has a pitch: soft mallets, metal, bass and brass.</summary>
static class Notes
{
    /// <summary>A wooden bar over a tube, struck with a soft mallet.</summary>
    public static float[] Mallet(double hertz, double force = 1)
    {
        // Low bars ring longer: 0.42 s at 440 hertz, about 0.29 s at 880.
        var decay = 0.42 * Math.Pow(440 / hertz, 0.55);
        // The last mode lies 0.4 percent above the first, so the two beat slowly, 1.76 times a
        // second at 440 hertz. Force feeds only the upper modes, so a harder stroke is brighter.
        var bar = Ring(
            decay * 5.5, (hertz, 1, decay), (hertz * 3.98, 0.16 * force, decay * 0.22), (hertz * 9.7, 0.04 * force, decay * 0.08),
            (hertz * 1.004, 0.25, decay * 0.8));
        var felt = Shape(Band(Make(0.04, _ => Noise()), 700, 0.8), t => Strike(t, 0.0015, 0.006));
        // Only the bar gets the 2.5 ms rise; the felt keeps its own, quicker attack.
        return Mix((Shape(bar, t => Math.Min(1, t / 0.0025)), 0, 1), (felt, 0, 0.12 * force));
    }

    public static float[] Mallets(double gap, params int[] steps) =>
        Mix([.. steps.Select((step, i) => (Mallet(Scale(step)), i * gap, 1.0))]);

    /// <summary>Quick notes from one to the other, as of a mallet drawn over the bars.</summary>
    public static float[] Glide(int from, int to)
    {
        // Both ends are played: 3 to 9 gives seven notes, 5 to 1 gives five falling ones. The two
        // steps must differ, because the gain is divided by count - 1.
        var count = Math.Abs(to - from) + 1;
        return Mix([.. Enumerable.Range(0, count)
            .Select(i => (Mallet(Scale(from + i * Math.Sign(to - from)), 0.6), i * 0.038, 0.55 + 0.45 * i / (count - 1)))]);
    }

    /// <summary>A coin on a coin.</summary>
    public static float[] Coin(double pitch = 1) => Mix(
        (Ring(
            0.5, (3520 * pitch, 0.5, 0.09), (5274 * pitch, 0.45, 0.07), (7480 * pitch, 0.3, 0.045), (9870 * pitch, 0.15, 0.03),
            (2349 * pitch, 0.2, 0.05)), 0, 0.7),
        (Shape(High(Make(0.02, _ => Noise()), 5000), t => Strike(t, 0.0003, 0.002)), 0, 0.4));

    public static float[] Bass(double hertz, double seconds, double force = 1)
    {
        var f = hertz;
        // The extra 0.08 s holds the release, so the note begins to close only once its full
        // length has passed.
        return Shape(Make(seconds + 0.08, t =>
            0.6 * Math.Sin(Math.Tau * f * t) + 0.8 * Math.Sin(Math.Tau * 2 * f * t) * Math.Exp(-t / 0.5)
            + 0.4 * force * Math.Sin(Math.Tau * 3 * f * t) * Math.Exp(-t / 0.25)
            + 0.2 * force * Math.Sin(Math.Tau * 4 * f * t) * Math.Exp(-t / 0.14)
            + 0.1 * force * Math.Sin(Math.Tau * 6 * f * t) * Math.Exp(-t / 0.06)),
            t => Math.Min(1, t / 0.006) * Math.Exp(-t / 1.3) * Math.Min(1, Math.Max(0, seconds + 0.08 - t) / 0.08));
    }

    /// <summary>A small brass section. Loud brass is bright, and gets there a moment after the tone begins.</summary>
    public static Wave Brass(double hertz, double seconds, double force = 1)
    {
        // A player starts up to 0.018 s late and lasts 0.2 s beyond the note, so 0.25 s holds them
        // all.
        var section = new Wave(seconds + 0.25);
        for (var player = 0; player < 4; player++)
        {
            var detune = Math.Pow(2, Between(-5, 5) / 1200);
            var start = Between(0, 0.018);
            var lips = Wander(11, 0.0016);
            // The last player sounds an octave below the others.
            var f = hertz * detune * (player == 3 ? 0.5 : 1);
            var phase = 0.0;
            section.Add(Make(seconds + 0.2, t =>
            {
                var scoop = 1 - 0.022 * Math.Exp(-t / 0.022);
                var vibrato = 1 + 0.0035 * Math.Sin(Math.Tau * 5.4 * t + player) * Math.Clamp((t - 0.25) / 0.3, 0, 1);
                // Scoop, vibrato and lips change the frequency all the time, so the phase is
                // summed rather than computed from t.
                phase += f * scoop * vibrato * lips(t) / Rate;
                var loud = Math.Min(1, t / 0.035) * (0.8 + 0.2 * Math.Exp(-t / 0.12)) * Math.Clamp((seconds + 0.12 - t) / 0.14, 0, 1);
                // Harmonics above this frequency fall away. At force 1 it climbs from 600 hertz to
                // about 1970 in 70 ms, then follows the loudness down.
                var bright = 600 + 1500 * force * Math.Min(1, t / 0.07) * loud;
                var sum = 0.0;
                // At 440 hertz this stops after 20 harmonics, since the 21st would lie above 9000.
                for (var h = 1; h * f < 9000 && h <= 24; h++)
                    sum += Math.Sin(Math.Tau * h * phase) / Math.Sqrt(1 + Math.Pow(h * f / bright, 4)) * (h == 1 ? 0.7 : 1);
                return sum * loud * 0.2;
            }), start, player == 3 ? 0.8 : 1, (player - 1.5) * 0.35);
        }
        return section;
    }

    /// <summary>Several chords or notes of the section, one after the other.</summary>
    public static Wave Fanfare(double tail, params (double At, double Seconds, int[] Steps)[] notes)
    {
        // The latest end counts, not the last note given. Each voice of a chord is scaled by the
        // root of their number, so four voices play at 0.45 each.
        var result = new Wave(notes.Max(note => note.At + note.Seconds) + tail);
        foreach (var (at, seconds, steps) in notes)
            foreach (var step in steps)
                result.Add(Brass(Scale(step), seconds), at, 0.9 / Math.Sqrt(steps.Length));
        return result.Room(0.22, 0.9).FadeOut(0.3);
    }
}
