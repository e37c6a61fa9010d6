/*
 * Measures the loudness of the game by playing matches and a stretch of menu music and listening
 * to what the mixer puts out. A Recording steps its runtime frame by frame, gathers the sound in a
 * Loudness and notes the time at which a listed sound is posted. Record then looks up how loud it
 * was after those moments, and sets goals against energy, against the rest of the match, and
 * matches against menus. A Recording has to be made before play begins, since its constructor
 * loads the sounds and subscribes to them.
 */
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Engine;
using Fieldmark.Engine.Sound;
using Fieldmark.Game.Tests;

namespace Fieldmark.Bench;

/// <summary>Whole matches and the menus, recorded from the game's own mixer.</summary>
static class SoundBench
{
    const double Speed = 4;

    /// <summary>How long after its event a moment may still grow.</summary>
    const double Growing = 1.5, GoalSeconds = 5, EndSeconds = 8;

    const string Goal = "goal", GoalAgainst = "goal conceded", Energy = "energy";

    /// <summary>
    /// Sounds that share a kind go into one median. A sound that is not listed makes no moment, but
    /// is still part of the mix and so of the whole loudness.
    /// </summary>
    static readonly Dictionary<string, string> Moments = new()
    {
        ["UI_GOAL_SCORED_PLAYER"] = Goal, ["UI_GOAL_SCORED_OPPONENT"] = GoalAgainst,
        ["ENERGY_UP"] = Energy, ["ENERGY_DOWN"] = Energy, ["ENERGY_UP_OPPONENT"] = "their energy",
        ["ENERGY_DOWN_OPPONENT"] = "their energy",
        ["UI_ATTACKFINAL_GOAL"] = "duel won", ["UI_ATTACKFINAL_WIN"] = "duel won", ["UI_ATTACKFINAL_LOSE"] = "duel lost",
        ["UI_ATTACKFINAL_DRAW"] = "duel drawn", ["UI_GAME_YELLOWCARD1"] = "strike", ["UI_GAME_YELLOWCARD2"] = "strike",
        ["UI_GAME_REDCARD"] = "strike", ["MATCH_WON"] = "match won", ["MATCH_LOST"] = "match lost", ["UI_GAME_END"] = "match over",
        ["UI_CARD_LAND"] = "card placed", ["UI_BANNERWHOOSH_IN"] = "banner", ["UI_CARD_EXHAUSTED"] = "card rests",
        ["FOL_BALLPASS_PLAYER"] = "pass",
    };

    [Benchmark("match-loudness", "match-over-menus", "goal-over-rest", "energy-under-goal", "sound-peak")]
    static void Record()
    {
        var matches = PlayedGame.Seven(Match);
        var menus = Menus();

        var kinds = matches.SelectMany(match => match.Moments
                .Select(moment => (moment.Kind, Loud: match.Sound.Loudest(moment.At, moment.At + LengthOf(moment.Kind)))))
            .GroupBy(moment => moment.Kind, moment => moment.Loud)
            .ToDictionary(kind => kind.Key, kind => Measure.Median(kind));
        foreach (var (kind, loud) in kinds.OrderByDescending(kind => kind.Value))
            Console.Error.WriteLine($"{loud,6:0.0} LUFS  {kind}");
        // The quieter kind of goal stands for both. The lookup throws if either kind did not occur
        // in any of the matches.
        var goal = Math.Min(kinds[Goal], kinds[GoalAgainst]);
        var whole = Measure.Median(matches.Select(match => match.Sound.Whole()));
        Measure.Report("match-loudness", whole, "LUFS");
        Measure.Report("match-over-menus", whole - menus.Whole(), "dB");
        Measure.Report("goal-over-rest", goal - matches.Max(match => match.LoudestOtherwise), "dB");
        Measure.Report("energy-under-goal", goal - kinds[Energy], "dB");
        // A peak of 1 gives 0 dBFS, one of 0.5 about -6.
        Measure.Report("sound-peak", 20 * Math.Log10(matches.Max(match => match.Sound.Peak)), "dBFS");
    }

    /// <summary>
    /// The text of the kind decides: "match won" is given 8 seconds, "goal" 1.5. Renaming a kind
    /// can therefore change its window.
    /// </summary>
    static double LengthOf(string kind) => kind.StartsWith("match", StringComparison.Ordinal) ? EndSeconds : Growing;

    static Recording Match(int seed)
    {
        var clock = new FastClock(Speed);
        using var game = new PlayedGame(seed, clock);
        var recording = new Recording(game.Runtime);
        game.PlayMatch(() =>
        {
            game.KeepPace();
            recording.Step();
        });
        // The music of the end screen.
        for (var i = 0; i < EndSeconds / PlayedGame.Frame; i++)
            recording.Step();
        return recording;
    }

    static Loudness Menus()
    {
        using var game = new PlayedGame(1);
        var recording = new Recording(game.Runtime);
        game.Runtime.Sounds.Post(AudioIds.EVENTS.MENUMUSIC);
        for (var i = 0; i < 130 / PlayedGame.Frame; i++)
            recording.Step();
        return recording.Sound;
    }

    sealed class Recording
    {
        readonly Runtime _runtime;
        readonly float[] _frame = new float[2 * (int)(Mixer.Rate * PlayedGame.Frame)];

        public Recording(Runtime runtime)
        {
            _runtime = runtime;
            runtime.Sounds.Events = SoundSet.Events;
            runtime.Sounds.OpenWithoutDevice();
            runtime.Sounds.LoadAll();
            runtime.Sounds.Posted += (sound, _) =>
            {
                // The class name is needed here, because the property Moments of this class hides
                // the table of the same name.
                if (SoundBench.Moments.TryGetValue(sound.Name, out var kind))
                    Moments.Add((kind, Sound.Seconds));
            };
        }

        public Loudness Sound { get; } = new(Mixer.Rate);

        public List<(string Kind, double At)> Moments { get; } = [];

        /// <summary>Of everything but the goals.</summary>
        public double LoudestOtherwise
        {
            get
            {
                // Measures the stretches between goals, which relies on moments being added in the
                // order of time. With goals at 60 and 200 in 300 seconds of sound, these are 0 to
                // 59.6, 65 to 199.6 and 205 to 300.6. The appended entry closes the last stretch,
                // and is the only one when there was no goal.
                var (loudest, from) = (double.NegativeInfinity, 0.0);
                foreach (var (_, at) in Moments.Where(moment => moment.Kind is Goal or GoalAgainst).Append(("", Sound.Seconds + 1)))
                {
                    loudest = Math.Max(loudest, Sound.Loudest(from, at - 0.4));
                    from = at + GoalSeconds;
                }
                return loudest;
            }
        }

        public void Step()
        {
            // The game moves first, so that what it posts in this step can be heard in the frame
            // mixed right after it.
            _runtime.Step(PlayedGame.Frame);
            _runtime.Sounds.Mixer.Mix(_frame);
            Sound.Add(_frame);
        }
    }
}
