/*
 * Builds mono sample arrays for kicks, drums, wood and whistles out of the curves, noise and
 * filters in Tone. A method makes each layer with Make or Ring, gives it a body with Strike, and
 * lays the layers together with Mix at set times and gains. Shape and Press work in place and hand
 * back the same array, so each layer starts from a fresh one. Noise, Ring and Wander draw from the
 * thread's Dice, so changing the order of the draws changes the sound.
 */
using static Fieldmark.Sounds.Tone;

namespace Fieldmark.Sounds;

/// <summary>Boot, ball, net, drum, wood and whistle.</summary>
static class Ground
{
    public static float[] Kick(double force = 1)
    {
        // The exponential inside the phase bends the pitch: at force 1 it starts near 118 + 2.4 /
        // 0.013 = 303 hertz and settles on 118 within a few hundredths of a second.
        var skin = Make(0.32, t =>
            Math.Sin(Math.Tau * (118 * t + 2.4 * force * (1 - Math.Exp(-t / 0.013)))) * Strike(t, 0.0015, 0.05 + 0.02 * force));
        var leather = Shape(Band(Make(0.08, _ => Noise()), 650 + 450 * force, 0.8), t => Strike(t, 0.0008, 0.013));
        // The air in a full ball rings for a moment.
        var air = Ring(0.2, (236, 0.5, 0.035), (392, 0.4, 0.03), (655, 0.2, 0.022));
        // Press maps 1 to 1 at any drive, so a greater force flattens the peaks more instead of
        // just raising them.
        return Press(Mix((skin, 0, 0.6), (leather, 0, 2.6 * force), (air, 0, 0.9)), 0.8 + force);
    }

    public static float[] Catch() =>
        Mix((Shape(Low(Make(0.14, _ => Noise()), 1100), t => Strike(t, 0.004, 0.022)), 0, 2.4),
            (Ring(0.2, (148, 0.8, 0.035), (262, 0.5, 0.026), (421, 0.25, 0.018)), 0, 0.5));

    public static float[] Shot() => Mix((Kick(1.7), 0, 1), (Cards.Whoosh(0.5, 1500, 420, 0.18), 0.02, 0.55));

    public static float[] Net()
    {
        // Drawn once, outside Make, so that the hiss swells between 0.3 and 1.7 along one smooth
        // curve instead of jumping at each sample.
        var mesh = Wander(70, 0.7);
        return Mix((Shape(Band(Make(0.6, t => Noise() * mesh(t)), 3100, 0.7), t => Strike(t, 0.02, 0.13)), 0, 1),
            (Shape(Low(Make(0.4, _ => Noise()), 260), t => Strike(t, 0.012, 0.07)), 0, 1.2));
    }

    /// <summary>A big drum tuned to a D.</summary>
    public static float[] Drum(double force = 1, double pitch = 1, double decay = 0.34)
    {
        var f = 73.42 * pitch;
        // Five decays bring the head below one hundredth of its peak before the array ends. The
        // higher tones fade sooner, so the stroke is bright and the rest is deep.
        var head = Make(decay * 5, t =>
            Math.Sin(Math.Tau * (f * t + 0.55 * force * (1 - Math.Exp(-t / 0.03)))) * Strike(t, 0.003, decay)
            + 0.6 * Math.Sin(Math.Tau * f * 1.59 * t) * Strike(t, 0.002, decay * 0.65)
            + 0.45 * Math.Sin(Math.Tau * f * 2.14 * t) * Strike(t, 0.002, decay * 0.45)
            + 1.1 * Math.Sin(Math.Tau * f * 3.5 * t) * Strike(t, 0.002, decay * 0.5)
            + 0.8 * Math.Sin(Math.Tau * f * 5.2 * t) * Strike(t, 0.0015, decay * 0.38)
            + 0.5 * Math.Sin(Math.Tau * f * 7.8 * t) * Strike(t, 0.001, decay * 0.25));
        var felt = Shape(Band(Make(0.12, _ => Noise()), 330 + 420 * force, 0.8), t => Strike(t, 0.002, 0.026));
        // A small loudspeaker has no use for the lowest tone; the overtones and the stroke carry the drum there.
        return Press(Mix((head, 0, 0.75), (felt, 0, 2.2 * force)), 1.6);
    }

    /// <summary>
    /// Scale(8) is 880 hertz, so at pitch 1 the modes lie near 880, 1329 and 2306.
    /// </summary>
    public static float[] WoodBlock(double pitch = 1) => Mix(
        (Ring(0.2, (Scale(8) * pitch, 1, 0.028), (Scale(8) * 1.51 * pitch, 0.45, 0.016), (Scale(8) * 2.62 * pitch, 0.2, 0.008)), 0, 1),
        (Shape(Band(Make(0.03, _ => Noise()), 2600, 1), t => Strike(t, 0.0004, 0.003)), 0, 0.5));

    /// <summary>A referee's whistle: two chambers that beat against each other, and the pea that makes them flutter.</summary>
    public static float[] Whistle(double seconds)
    {
        // Phases in cycles, summed sample by sample. The frequency wavers, and multiplying it by t
        // would make the phase leap; the sums rely on Make calling in order, once for each sample.
        double low = 0, high = 0;
        var breath = Wander(17, 0.02);
        var pea = Wander(41, 0.12);
        double trill = 0;
        var tone = Make(seconds, t =>
        {
            trill += 38 * pea(t) / Rate;
            var flutter = 0.5 + 0.5 * Math.Sin(Math.Tau * trill);
            // Breath pressure sets the pitch: it starts 6 percent flat, recovers in some 20 ms,
            // and sinks by up to 5 percent in the last 50 ms.
            var press = 1 - 0.06 * Math.Exp(-t / 0.02) - 0.05 * Math.Max(0, 1 - (seconds - t) / 0.05);
            low += 2650 * press * breath(t) * (1 + 0.012 * flutter) / Rate;
            high += 2905 * press * breath(t) * (1 + 0.012 * flutter) / Rate;
            return (Math.Sin(Math.Tau * low) + 0.8 * Math.Sin(Math.Tau * high)
                + 0.12 * Math.Sin(Math.Tau * 2 * low)) * (0.45 + 0.55 * flutter);
        });
        var air = Band(Make(seconds, _ => Noise()), 2900, 1.5);
        return Shape(Mix((tone, 0, 0.5), (air, 0, 0.18)), t => Math.Min(1, t / 0.012) * Math.Min(1, (seconds - t) / 0.035));
    }
}
