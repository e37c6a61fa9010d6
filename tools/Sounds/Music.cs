using static Fieldmark.Sounds.Tone;

namespace Fieldmark.Sounds;

/// <summary>The music of the menus in two layers, the drum under a match that comes near a goal, and what a victory sounds like.</summary>
static class Music
{
    const double Beat = 60 / 92.0, Bar = 4 * Beat;

    /// <summary>The root of each bar, as a step of the scale two octaves below the tune.</summary>
    static readonly int[] Roots =
    [
        -10, -10, -11, -11, -12, -12, -9, -12,
        -10, -10, -11, -11, -12, -12, -9, -12,
        -11, -11, -8, -8, -9, -9, -12, -12,
    ];

    /// <summary>Notes of the tune in two-bar phrases: beat, step of the scale, force.</summary>
    static readonly (double Beat, int Step, double Force)[][] Phrases =
    [
        [(0, 5, 1), (0.75, 7, 0.8), (1.5, 8, 1), (2.5, 7, 0.7), (3.25, 5, 0.7), (4, 6, 1), (5, 5, 0.8), (5.75, 4, 0.7)],
        [(0, 4, 1), (0.75, 5, 0.8), (1.5, 7, 1), (2.5, 6, 0.7), (3.25, 5, 0.7), (4, 4, 1), (5.5, 3, 0.8)],
        [(0, 3, 0.9), (0.75, 5, 0.8), (1.5, 6, 1), (2.5, 5, 0.7), (3.25, 6, 0.8), (4, 8, 1), (5.5, 6, 0.8)],
        [(0, 6, 1), (0.75, 7, 0.8), (1.5, 9, 1), (2.5, 8, 0.7), (4, 6, 0.9), (4.75, 5, 0.7), (5.5, 4, 0.8), (6.25, 3, 0.7)],
        [(0, 10, 0.8), (1.5, 9, 0.7), (2.5, 8, 0.8), (4, 7, 0.9), (5.5, 5, 0.7)],
        [(0, 7, 0.8), (1.5, 6, 0.7), (2.5, 8, 0.8), (4, 7, 0.9), (4.75, 6, 0.7), (5.5, 4, 0.7)],
        [(0, 6, 0.9), (0.75, 8, 0.7), (1.5, 9, 0.9), (4, 10, 1), (5.5, 9, 0.7), (6.25, 8, 0.7)],
        [(0, 8, 1), (1.5, 6, 0.8), (2.5, 5, 0.8), (4, 3, 0.9), (6, 3, 0.5), (6.5, 4, 0.6), (7, 5, 0.7), (7.5, 6, 0.8)],
    ];

    /// <summary>Which phrase each two bars play; the second time round the tune answers itself from an octave above.</summary>
    static readonly int[] Order = [0, 1, 2, 3, 0, 1, 2, 3, 4, 5, 6, 7];

    public static Wave Menus()
    {
        var drums = new Wave(Roots.Length * Bar);
        var bass = new Wave(drums.Seconds);
        var mallets = new Wave(drums.Seconds);
        for (var bar = 0; bar < Roots.Length; bar++)
        {
            var start = bar * Bar;
            var breath = bar is 16 or 17;
            Play(drums, Ground.Drum(0.9), 0, 0.9);
            Play(drums, Ground.Drum(0.5), 2.5, 0.55);
            if (bar % 4 == 3)
                Play(drums, Ground.Drum(0.5, 1.5, 0.2), 3.5, 0.4, 0.25);
            if (!breath)
            {
                // The hands play on cards, as everywhere in this game.
                Play(drums, Cards.Tap(0.8, 0.9), 1, 0.75, 0.12);
                Play(drums, Cards.Tap(0.8, 0.9), 3, 0.8, 0.12);
                for (var eighth = 0; eighth < 8; eighth++)
                    Play(
                        drums, Cards.Slide(0.09, 4200, 5600, 0.2), eighth / 2.0 + (eighth % 2 == 1 ? 0.06 : 0),
                        eighth % 2 == 1 ? 0.42 : 0.24, -0.35);
            }
            if (bar % 8 == 7)
                Play(drums, Cards.Riffle(5, 0.07), 3.4, 0.5, 0.3);

            var root = Scale(Roots[bar]);
            var fifth = Scale(Roots[bar] + 3);
            Play(bass, Notes.Bass(root, Beat * 1.4), 0, 1);
            Play(bass, Notes.Bass(root, Beat * 0.45, 0.6), 1.75, 0.7);
            Play(bass, Notes.Bass(bar % 2 == 0 ? root : fifth, Beat * 0.9), 2.5, 0.85);
            if (bar % 2 == 1)
                Play(bass, Notes.Bass(Scale(Roots[(bar + 1) % Roots.Length] + 1), Beat * 0.4, 0.6), 3.5, 0.6);

            // Two quiet notes between the beats carry the harmony.
            foreach (var (beat, up) in new[] { (1.5, 12), (3.0, 13) })
            {
                Play(mallets, Notes.Mallet(Scale(Roots[bar] + up), 0.4), beat, 0.22, -0.5);
                Play(mallets, Notes.Mallet(Scale(Roots[bar] + up + 2), 0.4), beat, 0.2, -0.4);
            }

            void Play(Wave into, float[] sound, double beat, double gain, double pan = 0) =>
                into.Add(sound, start + beat * Beat, gain, pan, wrap: true);
        }
        return new Wave(drums.Seconds)
            .Add(drums.Room(0.1, 0.5, wrap: true), gain: 0.55)
            .Add(bass, gain: 0.3)
            .Add(mallets.Room(0.24, 1.3, wrap: true));
    }

    /// <summary>As long as the rest, so that both go on side by side.</summary>
    public static Wave Tune()
    {
        var mallets = new Wave(Roots.Length * Bar);
        for (var phrase = 0; phrase < Order.Length; phrase++)
            foreach (var (beat, step, force) in Phrases[Order[phrase]])
            {
                var at = (phrase * 8 + beat) * Beat + Between(0, 0.008);
                mallets.Add(Notes.Mallet(Scale(step), force), at, 0.5 * force, 0.25, wrap: true);
                if (phrase is >= 4 and < 8 && beat is 1.5 or 4)
                    mallets.Add(Notes.Mallet(Scale(step + 5), 0.5), at + Beat * 0.5, 0.2, 0.55, wrap: true);
            }
        return mallets.Room(0.24, 1.3, wrap: true);
    }

    /// <summary>
    /// Drums under the final whistle, then the menus' tune as the stands would play it: brass in chords, mallets above, everybody clapping.
    /// </summary>
    public static Wave Victory()
    {
        const double beat = 60 / 132.0, start = 4 * beat;
        (double Beat, double Beats, int[] Steps)[] melody =
        [
            (0, 0.5, [3, 5]), (0.75, 0.5, [5, 7]), (1.5, 0.9, [5, 8]), (2.5, 0.5, [5, 7]), (3.25, 0.5, [3, 5]),
            (4, 0.9, [4, 6]), (5, 0.5, [5, 7]), (5.5, 0.5, [6, 8]), (6, 0.5, [7, 9]), (6.5, 0.4, [8, 10]),
            (7, 4.5, [5, 8, 10, 13]),
        ];
        var result = new Wave(start + 14 * beat);
        for (var i = 0; i < 12; i++)
            result.Add(Ground.Drum(0.3 + 0.06 * i, 1, 0.16), start - (12 - i) * beat / 4, 0.15 + 0.04 * i);
        foreach (var (at, force) in new[] { (0, 1.2), (1.5, 0.8), (2.5, 0.6), (4, 1.1), (5.5, 0.7), (6.5, 0.7), (7, 1.4), (9, 0.7), (10, 0.9) })
            result.Add(Ground.Drum(force), start + at * beat, 0.75 * force);
        result.Add(Notes.Fanfare(1.2, [.. melody.Select(note => (note.Beat * beat, note.Beats * beat, note.Steps))]), start, 1.1);
        foreach (var (at, step) in new[] { (7.5, 8), (8, 10), (8.5, 12), (9, 13), (9.5, 12), (10, 13), (10.5, 15) })
            result.Add(Notes.Mallet(Scale(step)), start + at * beat, 0.5, 0.3);
        for (var clap = 0; clap < 7; clap++)
            for (var hand = 0; hand < 20; hand++)
                result.Add(
                    Shape(Band(Make(0.04, _ => Noise()), Between(900, 2100), 1.4), t => Strike(t, 0.0008, 0.006)),
                    start + (1 + 2 * clap) * beat * 0.999 + Math.Abs(Between(-1, 1) * Between(0, 0.05)), Between(0.03, 0.12),
                    Between(-0.9, 0.9));
        var stands = Crowd.Roar(start + 8 * beat);
        return result.Add(stands, 0.3, 0.35).Add(Crowd.Roar(4.5), start + 7 * beat, 0.5).FadeOut(1.5);
    }

    /// <summary>Four bars of one low drum, like a pulse.</summary>
    public static Wave Pulse()
    {
        var drum = new Wave(4 * Bar);
        for (var bar = 0; bar < 4; bar++)
            foreach (var (beat, force) in new[] { (0, 1), (0.5, 0.55), (2, 0.85), (2.5, 0.45), (bar == 3 ? 3.5 : 9, 0.4) })
                if (beat < 4)
                    drum.Add(Ground.Drum(force, 1, 0.36), (bar * 4 + beat) * Beat, force, wrap: true);
        return drum.Room(0.3, 1.4, wrap: true);
    }
}
