using static Fieldmark.Sounds.Tone;

namespace Fieldmark.Sounds;

/// <summary>Some hundred throats in a round of stands, each with its own pitch, vowel and moment.</summary>
static class Crowd
{
    /// <summary>Resonances of the mouth, in hertz: "oh", "ah", "eh".</summary>
    static readonly double[][] Vowels = [[430, 820, 2500], [760, 1250, 2600], [570, 1750, 2550]];

    /// <param name="loud">How loud each voice is over time.</param>
    /// <param name="pitch">How high, as a factor.</param>
    /// <param name="oh">How many say "oh"; the rest is divided between the others.</param>
    /// <param name="late">How far the voices lie apart in time, in seconds.</param>
    public static Wave Shout(
        double seconds, Func<double, double> loud, Func<double, double> pitch, double oh, double late, int voices = 160, double chatter = 0)
    {
        var result = new Wave(seconds);
        for (var side = 0; side < 2; side++)
        {
            var channel = side == 0 ? result.Left : result.Right;
            var mouths = Vowels.Select(_ => new float[channel.Length]).ToArray();
            for (var voice = 0; voice < voices; voice++)
            {
                var vowel = Dice.NextDouble() < oh ? 0 : 1 + Dice.Next(2);
                var throat = Math.Exp(Between(Math.Log(115), Math.Log(330)));
                var distance = Between(0.25, 1);
                var start = Dice.NextDouble() * late;
                var breath = Wander(Between(1.5, 3.5), 0.07);
                var words = Wander(Between(3, 6), 1);
                var phase = Dice.NextDouble();
                var mouth = mouths[vowel];
                double step = 0, level = 0;
                for (var i = (int)(start * Rate); i < mouth.Length; i++)
                {
                    if (i % 32 == 0)
                    {
                        var t = (double)i / Rate;
                        step = throat * pitch(t) * breath(t) / Rate;
                        level = loud(t - start) * distance * (1 - chatter + chatter * Math.Max(0, words(t) - 0.9) * 2);
                    }
                    phase += step;
                    phase -= (int)phase;
                    // The steep edge of a real voice, softened enough not to buzz.
                    mouth[i] += (float)(level * (phase < 0.12 ? phase / 0.12 : 1 - (phase - 0.12) / 0.88) - level * 0.5);
                }
            }
            for (var vowel = 0; vowel < Vowels.Length; vowel++)
                for (var formant = 0; formant < 3; formant++)
                {
                    var heard = Band(mouths[vowel], Vowels[vowel][formant], formant == 0 ? 3 : 5);
                    for (var i = 0; i < channel.Length; i++)
                        channel[i] += heard[i] * (formant == 0 ? 1f : formant == 1 ? 0.7f : 0.35f) / MathF.Sqrt(voices);
                }
            // Too many to be told apart: the far stands are a wash of air.
            var far = Wander(2.3, 0.25);
            var wash = Low(Low(Band(Make(seconds, _ => Noise()), 700, 0.7), 1900), 3800);
            for (var i = 0; i < channel.Length; i++)
                channel[i] += (float)(wash[i] * loud((double)i / Rate - late * 0.4) * far((double)i / Rate) * 0.32);
        }
        return result.Room(0.45, 1.7);
    }

    public static Wave Roar(double seconds = 3.4) => Shout(seconds,
        t => t < 0 ? 0 : Math.Min(1, t / 0.18) * Math.Exp(-Math.Max(0, t - 1.1) / 0.75),
        t => 1.25 + 0.3 * Math.Min(1, t / 0.3) - 0.12 * t, 0.2, 0.28, 220).FadeOut(0.8);

    public static Wave Groan(double seconds = 2.2) => Shout(seconds,
        t => t < 0 ? 0 : Math.Min(1, t / 0.22) * Math.Exp(-Math.Max(0, t - 0.55) / 0.4),
        t => 1.12 - 0.3 * Math.Min(1, t / 1.2), 0.92, 0.22).FadeOut(0.6);

    public static Wave Cheer(double seconds = 1.9) => Shout(seconds,
        t => t < 0 ? 0 : Math.Min(1, t / 0.12) * Math.Exp(-Math.Max(0, t - 0.5) / 0.42),
        t => 1.2 + 0.2 * Math.Min(1, t / 0.25), 0.25, 0.25).FadeOut(0.5);

    public static Wave Rise(double seconds = 2.4) => Shout(seconds,
        t => t < 0 ? 0 : Math.Pow(Math.Min(1, t / (seconds - 0.7)), 1.6) * Math.Min(1, (seconds - t) / 0.5),
        t => 0.95 + 0.45 * t / seconds, 0.85, 0.2).FadeOut(0.45);

    public static Wave Murmur(double seconds = 14)
    {
        var stands = Shout(seconds + 2, t => 0.5, _ => 0.9, 0.45, 0.01, 130, 0.9);
        // What varies is who sits near: now and then one of them calls or laughs.
        for (var at = 0.6; at < seconds - 1; at += Between(1.1, 2.4))
        {
            var length = Between(0.35, 0.9);
            var rise = Between(-0.25, 0.35);
            var call = Shout(
                length + 0.6, t => t < 0 ? 0 : Swell(t, length, 0.35), t => 1.15 + rise * t / length, Dice.NextDouble(), 0.02, 2, 0.5);
            var pan = Between(0.15, 0.85);
            for (var i = 0; i < call.Length; i++)
                (call.Left[i], call.Right[i]) = ((float)(call.Left[i] * (1 - pan)), (float)(call.Right[i] * pan));
            stands.Add(call, at, Between(0.5, 1.1));
        }
        return stands.Loop(2);
    }

    /// <summary>Twenty-four beats, or the hands would trip where the loop begins again.</summary>
    public static Wave Song()
    {
        const double beats = 60 / 92.0, seconds = 24 * beats;
        // Restless, with clapping hands that never quite agree.
        var stands = Shout(seconds + 2, t => 0.62 + 0.14 * Math.Sin(Math.Tau * t / 4.7), _ => 1.15, 0.35, 0.01, 190, 0.6);
        for (var beat = 0.0; beat < seconds + 1.5; beat += beats)
            for (var hand = 0; hand < 26; hand++)
                stands.Add(
                    Shape(Band(Make(0.04, _ => Noise()), Between(900, 2100), 1.4), t => Strike(t, 0.0008, 0.006)),
                    beat + Math.Abs(Between(-1, 1) * Between(0, 0.09)), Between(0.02, 0.09), Between(-0.9, 0.9));
        return stands.Loop(2);
    }
}
