/*
 * Renders a table of named sounds and saves each as an ogg file under content/sounds. A row holds
 * a name, a loudness in decibels and a function that builds the sound as a mono array or a Wave.
 * The loop at the centre runs the chosen rows in parallel: it seeds the dice, builds, fades,
 * levels, and pipes the samples through oggenc with Save. Dice belongs to the thread, so it must
 * be seeded in the same pass, before Make is called. The functions below the loop combine sounds
 * for the table or serve the saving.
 */
using System.Diagnostics;
using System.Globalization;
using Fieldmark.Sounds;
using static Fieldmark.Sounds.Tone;

// Makes every sound of the game from nothing and saves it as content/sounds/NAME.ogg. Encoding needs oggenc (vorbis-tools).
// With names it makes only those: dotnet run --project tools/Sounds tap-1 music-menus

const double tick = -29, touch = -25, card = -22, note = -22, ball = -20, moment = -16, music = -27, stands = -29;

// Rows hold functions, not finished sounds, so nothing is rendered before the loop has picked the
// row and seeded its dice. The result is an object because some makers return float[] and others a
// Wave.
var sounds = new (string Name, double Loudness, Func<object> Make)[]
{
    ("tap-1", touch, () => Cards.Tap()), ("tap-2", touch, () => Cards.Tap(1.07)), ("tap-3", touch, () => Cards.Tap(0.93)),
    ("tap-light", tick, () => Cards.Tap(1.35, 0.2)),
    ("tap-heavy", card, () => Cards.Tap(0.72, 1)),
    ("riffle", touch, () => Cards.Riffle()),
    ("riffle-long", card, () => Cards.Riffle(9, 0.034)),
    ("slide-long", touch, () => Cards.Slide(0.42, 1700, 2500)),
    ("slide-long-back", touch, () => Cards.Slide(0.36, 2500, 1500, 0.3)),
    ("slide-1", touch, () => Cards.Slide(0.2)), ("slide-2", touch, () => Cards.Slide(0.22, 2300, 3100)),
    ("flick-1", card, () => Cards.Flick()), ("flick-2", card, () => Cards.Flick(0.92)), ("flick-3", card, () => Cards.Flick(1.08)),
    ("slap-1", card, () => Cards.Slap()), ("slap-2", card, () => Cards.Slap(1, 0.93)),
    ("slap-big", ball, () => Cards.Slap(1.7, 0.8)),
    ("discard", card, () => Mix((Cards.Slide(0.36, 3900, 700, 0.3), 0, 1), (Cards.Tap(0.7, 0.8), 0.3, 0.35))),
    ("dull", touch, () => Cards.Dull()),
    ("rest", touch, () => Mix((Cards.Whoosh(0.5, 900, 300, 0.3), 0, 1), (Notes.Mallet(Scale(-2), 0.3), 0.08, 0.5))),
    ("turn", card, () => Cards.Turn()),
    ("grow", touch, () => Cards.Slide(0.16, 1500, 3600, 0.65)), ("shrink", touch, () => Cards.Slide(0.16, 3300, 1400, 0.3)),
    ("whoosh-in", card, () => Cards.Whoosh(0.42, 420, 1500, 0.62)), ("whoosh-out", card, () => Cards.Whoosh(0.36, 1300, 380, 0.35)),
    ("whoosh-big", ball, () => Cards.Whoosh(0.75, 260, 1250, 0.55)),
    ("rattle", card, () => Cards.Rattle()),
    ("tear", ball, () => Cards.Tear()),
    ("spin", tick, Cards.Spin),

    ("pass", ball, () => Ground.Kick(0.8)), ("receive", ball, () => Ground.Catch()), ("shot", moment, () => Ground.Shot()),
    ("drum", moment, () => Ground.Drum(1.2)),
    ("drum-rise", ball, () =>
        Mix([.. Enumerable.Range(0, 7).Select(i => (Ground.Drum(0.4 + i * 0.12, 1, 0.16), i * 0.082, 0.3 + i * 0.11))])),
    ("wood", note, () => Ground.WoodBlock()),
    ("whistle-short", note, () => Room(Ground.Whistle(0.24), 0.5)),
    ("whistle-long", note, () => Room(Ground.Whistle(0.85), 0.5)),
    ("whistle-end", note, () =>
        Room(Mix((Ground.Whistle(0.24), 0, 1), (Ground.Whistle(0.24), 0.38, 1), (Ground.Whistle(1.15), 0.76, 1)), 0.5)),
    ("camera", tick, () => Mix((Cards.Tap(1.9, 0.1), 0, 1), (Cards.Tap(1.6, 0.15), 0.055, 0.8))),

    ("energy-stolen", note, () => Notes.Glide(3, 9)),
    ("match", note, () => Notes.Mallets(0.03, 8, 10)), ("no-match", touch, () => Cards.Tap(0.6, 1.2)),
    ("boost", note, () => Notes.Glide(5, 10)), ("boost-theirs", note, () => Notes.Glide(5, 1)),
    ("note", note, () => Notes.Mallet(Scale(5))),
    ("count", tick, () => Notes.Mallet(Scale(10), 0.4)),
    ("coins", note, () => Mix((Notes.Coin(), 0, 0.8), (Notes.Coin(1.122), 0.085, 1))),
    ("reward", note, () => Notes.Mallets(0.045, 5, 7, 8, 10)),
    ("reward-big", ball, () => Notes.Mallets(0.06, 0, 3, 5, 7, 8, 10, 12)),

    ("won", moment, () => Notes.Fanfare(0.5, (0, 0.14, [0, 3]), (0.17, 0.14, [2, 5]), (0.34, 0.62, [3, 5, 7]))),
    ("lost", moment, () => Notes.Fanfare(0.5, (0, 0.24, [0, 2]), (0.3, 0.7, [-2, -4]))),
    ("draw", moment, () => Notes.Fanfare(0.5, (0, 0.75, [-2, 0]))),
    ("goal", moment + 3.5, () =>
        Over(
            Crowd.Roar(3.8), 0.9, (Stereo(Ground.Net()), 0, 0.8),
            (Notes.Fanfare(0.8, (0, 0.16, [3, 5]), (0.2, 0.16, [5, 7]), (0.4, 1.1, [5, 7, 8, 10])), 0.22, 0.75))),
    ("match-won", moment, Music.Victory),
    ("match-lost", moment - 3, () => Over(
        Notes.Fanfare(0.9, (0, 0.5, [0, 2]), (0.65, 0.5, [-2, 0]), (1.3, 1.4, [-5, -3, 0])), 1, (Crowd.Groan(), 0, 0.35))),
    ("goal-against", moment + 3, () => Over(Crowd.Groan(2.6), 1, (Stereo(Ground.Drum(1.3, 0.75, 0.5)), 0, 0.8))),
    ("crowd-cheer", moment - 4, () => Crowd.Cheer()), ("crowd-groan", moment - 4, () => Crowd.Groan()),
    ("crowd-rise", moment - 5, () => Crowd.Rise()),
    ("crowd-calm", stands, () => Crowd.Murmur()), ("crowd-restless", stands + 3, () => Crowd.Song()),
    ("pulse", music, Music.Pulse),
    ("music-menus", music, Music.Menus),
    ("music-tune", music, Music.Tune),
};
// A card comes with a rising note for each ring but its first, and is turned over with a thud; the greatest are greeted by the stands and brass.
sounds =
[
    .. sounds,
    .. Enumerable.Range(2, 8).Select(tier => ($"rising-{tier}", ball + 0.35 * (tier - 1), (Func<object>)(() => Rising(tier)))),
    .. Enumerable.Range(1, 9).Select(tier => ($"reveal-{tier}", ball + 0.6 * (tier - 1), (Func<object>)(() => Reveal(tier)))),
];

// Found from the program's own place, so the current directory does not matter.
var folder = Path.Combine(Repository(), "content", "sounds");
Directory.CreateDirectory(folder);
Console.WriteLine($"{"sound",-18}{"seconds",8}{"loudness",10}{"peak",8}{"bytes",9}");
// Names must match exactly, and one that matches no row is passed over silently. Rows finish in
// any order, so the printed lines do not follow the table.
Parallel.ForEach(sounds.Where(sound => args.Length == 0 || args.Contains(sound.Name)), sound =>
{
    // Each sound has dice of its own, so that one can be made again without the others.
    Dice = new Random(sound.Name.Aggregate(1871, (seed, letter) => unchecked(seed * 31 + letter)));
    // A mono array becomes a Wave too, so that fading and levelling need only one path; the flag
    // remembers to save a single channel. A maker that returns anything else fails at the cast.
    var (mono, wave) = sound.Make() switch { float[] samples => (true, Stereo(samples)), var made => (false, (Wave)made) };
    // A new sound that is to repeat without a seam must be named here. That spares it the fade,
    // which would leave a dip at each return, has its loudness measured over the whole length, and
    // saves it at quality 4 instead of 3.
    var loops = sound.Name is "spin" or "crowd-calm" or "crowd-restless" or "pulse" or "music-menus" or "music-tune";
    // Takes at most a fifth of the sound: 0.1 s gets a fade of 0.02 s, while anything from 0.15 s
    // up gets 0.03.
    if (!loops)
        wave.FadeOut(Math.Min(0.03, wave.Seconds / 5));
    // Comes after the fade, so that the loudness is that of the sound as saved. Set works in place
    // and bends high peaks, so the loudness printed below can fall short of the one asked for.
    Level.Set(wave, sound.Loudness, loops);
    var file = Path.Combine(folder, sound.Name + ".ogg");
    Save(wave, mono, file, loops ? 4 : 3);
    lock (folder)
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{sound.Name,-18}{wave.Seconds,8:0.00}{Level.Of(wave, loops),10:0.0}{Level.Peak(wave),8:0.00}{new FileInfo(file).Length,9}"));
});

// The cast keeps the fraction of a second; whole-number division would turn 0.24 s into zero.
static Wave Stereo(float[] sound) => new Wave((double)sound.Length / Wave.Rate).Add(sound);

static Wave Room(float[] sound, double seconds)
{
    // The added seconds give the echo somewhere to ring. The fade covers only the last 60 percent
    // of them: a whistle of 0.24 s with 0.5 s added lasts 0.74 s and fades over the last 0.3, well
    // after the dry sound has ended.
    var wave = new Wave((double)sound.Length / Wave.Rate + seconds);
    return wave.Add(sound).Room(0.25, seconds * 1.6).FadeOut(seconds * 0.6);
}

// Lays other waves over a ground, each at its own time and gain. The waves handed in are levelled
// in place, so pass ones that nothing else uses. The -20 is only a common measure; the loop sets
// the final loudness again.
static Wave Over(Wave ground, double gain, params (Wave Sound, double At, double Gain)[] others)
{
    // Each part is first brought to the same loudness, so that the gains mean what they say.
    Level.Set(ground, -20, false);
    // Long enough for whichever part ends last, the ground or a late starter.
    var result = new Wave(Math.Max(ground.Seconds, others.Max(other => other.At + other.Sound.Seconds))).Add(ground, gain: gain);
    foreach (var (sound, at, share) in others)
    {
        // From equal loudness, a gain of 0.8 puts a part about 2 decibels below one with gain 1.
        Level.Set(sound, -20, false);
        result.Add(sound, at, share);
    }
    return result;
}

// Plays tier - 1 mallet notes, each one step higher, a little harder and louder than the one
// before. Tier 4 plays steps 3, 4 and 5 at 0, 0.095 and 0.19 s in a wave of 1.48 s.
static Wave Rising(int tier)
{
    const double gap = 0.095;
    var result = new Wave(tier * gap + 1.1);
    // The remainder of i turns the pan to and fro between -0.15 and 0.15.
    for (var i = 0; i < tier - 1; i++)
        result.Add(Notes.Mallet(Scale(3 + i), 0.8 + i * 0.05), i * gap, 0.5 + 0.05 * i, (i % 2 - 0.5) * 0.3);
    return result.Room(0.16, 0.9);
}

// Adds layers as the tier grows: a slap alone up to 4, a mallet chord from 5, a drum from 7, and
// the stands with brass at 9. The slap itself also hardens, from 1.1 at tier 1 to 1.9 at tier 9.
static Wave Reveal(int tier)
{
    // The top tier needs the longer wave for the roar of 2.8 s that Over lays on it.
    var result = new Wave(tier >= 9 ? 3.2 : 1.1);
    result.Add(Cards.Slap(1 + tier * 0.1, 0.86), 0, 1.1);
    if (tier >= 5)
        result.Add(Notes.Mallets(0.02, 5, 8, 10), 0, 0.45);
    if (tier >= 7)
        result.Add(Ground.Drum(1.1), 0, 0.8);
    result.Room(0.16, 0.9);
    return tier < 9
        ? result
        : Over(result, 1, (Crowd.Roar(2.8), 0, 0.8), (Notes.Fanfare(0.7, (0, 0.9, [3, 5, 7, 8])), 0.05, 0.7));
}

static void Save(Wave wave, bool mono, string file, int quality)
{
    // Raw samples carry no header, so the bits, channels and rate given here must agree with what
    // is written below. The lone dash at the end makes oggenc read from its standard input. The
    // fixed serial keeps the stream's number the same from run to run.
    var encoder = new ProcessStartInfo("oggenc",
        [
            "--quiet", "--raw", "--raw-bits=16", $"--raw-chan={(mono ? 1 : 2)}", $"--raw-rate={Wave.Rate}", "--serial=1871",
            $"--quality={quality}", "-o", file, "-",
        ])
        { RedirectStandardInput = true };
    using var process = Process.Start(encoder)!;
    // Closing the writer closes the encoder's input, which tells it that the sound is over. This
    // must happen before WaitForExit, or both programs would wait for each other.
    using (var output = new BinaryWriter(process.StandardInput.BaseStream))
        for (var i = 0; i < wave.Length; i++)
        {
            // Left and right alternate sample by sample, as raw stereo expects. Sample draws from
            // the same Dice as the sound did, so its noise repeats as well.
            output.Write(Sample(wave.Left[i]));
            if (!mono)
                output.Write(Sample(wave.Right[i]));
        }
    process.WaitForExit();
    // The exit code is the only sign of failure looked at here. The exception ends the run through
    // Parallel.ForEach, which wraps it in an AggregateException.
    if (process.ExitCode != 0)
        throw new InvalidOperationException($"oggenc could not write {file}.");

    // A little noise hides the steps of the samples in what fades away.
    static short Sample(float value) => (short)Math.Clamp(Math.Round(value * 32767 + Noise() * 0.5 + Noise() * 0.5), -32768, 32767);
}

static string Repository()
{
    // Climbs from the folder of the running program until one holds Fieldmark.slnx. Above the root
    // Parent is null, and the search ends in the exception.
    var at = new DirectoryInfo(AppContext.BaseDirectory);
    while (!File.Exists(Path.Combine(at.FullName, "Fieldmark.slnx")))
        at = at.Parent ?? throw new DirectoryNotFoundException("This program works inside the sources only.");
    return at.FullName;
}
