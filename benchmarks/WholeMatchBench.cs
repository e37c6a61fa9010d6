using System.Diagnostics;
using Fieldmark.Engine.Text;
using Fieldmark.Game.Tests;
using Fieldmark.Game.Tests.Match.Flow;

namespace Fieldmark.Bench;

/// <summary>Whole matches on the real screen against the real server, played by a pointer that answers at once.</summary>
static class WholeMatchBench
{
    /// <summary>Game and computer both run this much faster than life. Line and disk don't, so they count as many times too slow.</summary>
    const double Speed = 4;

    /// <summary>Milliseconds from which on a frame is named, with what its step and its picture took.</summary>
    const double LongFrame = 40;

    /// <summary>Matches differ in length, so the time in which the player can only watch is given for twelve turns.</summary>
    [Benchmark("match-watching", "move-seconds", "move-seconds-95", "match-answer-seconds")]
    static void Pace()
    {
        var matches = PlayedGame.Seven(seed => Watch(seed, isHasty: false));
        Measure.Report("match-watching", Measure.Median(matches.Select(match => match.Watching)), "s");
        Measure.Report("move-seconds", Measure.Median(matches.SelectMany(match => match.Moves)), "s");
        Measure.Report("move-seconds-95", Percentile(matches.SelectMany(match => match.Moves), 95), "s");
        // The least that was left of a minute to answer when the screen had caught up: the server allows for what is shown.
        Measure.Report("match-answer-seconds", matches.Min(match => match.LeastTime), "s");
    }

    /// <summary>The same for a player who presses on whatever he can.</summary>
    [Benchmark("match-watching-pressed")]
    static void HastyPace() =>
        Measure.Report("match-watching-pressed", Measure.Median(PlayedGame.Seven(seed => Watch(seed, isHasty: true).Watching)), "s");

    /// <summary>Thirty frames for each second of the match, also those that the window would leave out since nothing has changed.</summary>
    [Benchmark("match-frame-ratio", "match-hitch-ratio", "match-frame", "match-first-frame", "match-longest-frame", Rounds = 3)]
    static void Draw()
    {
        using var window = new BenchWindow();
        using var game = new PlayedGame(1) { Window = window };
        using var picture = new MatchPicture(new FontLibrary(game.Runtime.Log));
        List<double> frames = [], bare = [];
        game.PlayMatch(() =>
        {
            var step = Time(() => game.Runtime.Step(2 * PlayedGame.Frame));
            frames.Add(step + Time(() => window.Frame(game.Runtime.Draw)));
            if (frames[^1] > LongFrame)
                Console.Error.WriteLine($"Frame {frames.Count}, state {game.Newest.UpdateIndex}: {step:0} + {frames[^1] - step:0} ms");
            // In turns, so that a machine that slows down slows both. The first frame after the change pays for it.
            if (frames.Count % 100 != 0)
                return;
            DrawBare();
            bare.AddRange(Enumerable.Range(0, 5).Select(_ => Time(DrawBare)));
            window.Frame(game.Runtime.Draw);
        });
        Measure.Report("match-frame", Measure.Median(frames), "ms");
        // While the loading screen fades.
        Measure.Report("match-first-frame", frames.Take(10).Max(), "ms");
        Measure.Report("match-longest-frame", frames.Max(), "ms");
        Measure.Report("match-frame-ratio", Measure.Median(frames) / Measure.Median(bare), "x");
        Measure.Report("match-hitch-ratio", Percentile(frames, 99) / Measure.Median(bare), "x");

        void DrawBare() => window.Frame(canvas => picture.Draw(canvas, bare.Count * 7 % 4800, bare.Count % 40));
    }

    /// <summary>
    /// The whole process, with the backend in it. A frame a second is drawn, so that all that drawing keeps is made. It counts from the
    /// third match on: until then the driver still meets new ways to draw, and keeps a program of about a megabyte for each. After two
    /// matches it has 62 of them, after three 65, and after ten 67.
    /// </summary>
    [Benchmark("match-memory")]
    static void Memory()
    {
        using var window = new BenchWindow();
        using var game = new PlayedGame(1);
        var memory = new List<double>();
        while (memory.Count < 10)
        {
            game.PlayMatch(() =>
            {
                game.Runtime.Step(PlayedGame.Frame);
                if (game.Runtime.Time.Frame % 60 == 0)
                    window.Frame(game.Runtime.Draw);
            });
            window.Frame(game.Runtime.Draw);
            GC.Collect();
            GC.WaitForPendingFinalizers();
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            memory.Add(Environment.WorkingSet / 1e6);
            Console.Error.WriteLine($"Match {memory.Count}: {memory[^1]:0} MB, {GC.GetTotalMemory(false) / 1e6:0.0} of them managed");
        }
        Measure.Report("match-memory", 100 * (memory[^1] / memory[2] - 1), "%");
    }

    static (double Watching, List<double> Moves, double LeastTime) Watch(int seed, bool isHasty)
    {
        var clock = new FastClock(Speed);
        using var game = new PlayedGame(seed, clock);
        var (time, player) = (game.Runtime.Time, game.Player);
        var (watching, moves, leastTime) = (0.0, new List<double>(), double.MaxValue);
        double? dropped = null;
        var hasWaited = false;
        player.IsHasty = isHasty;
        player.Moved += move => (dropped, hasWaited) = (move == Move.Place ? time.Now : null, false);
        game.PlayMatch(() =>
        {
            game.KeepPace();
            game.Runtime.Step(PlayedGame.Frame);
            watching += player.IsWatching ? PlayedGame.Frame : 0;
            if (!player.IsWatching && game.Newest.InputRequired?.Deadline is { } deadline)
                leastTime = Math.Min(leastTime, (DateTimeOffset.FromUnixTimeSeconds(deadline) - clock.GetUtcNow()).TotalSeconds);
            // The hand is still live for a moment after the drop, but for the request that has just been answered.
            var canPlay = dropped != null && player.PlayableCards.Any();
            hasWaited |= !canPlay;
            if (dropped == null || !canPlay || !hasWaited)
                return;
            moves.Add(time.Now - dropped.Value);
            dropped = null;
        });
        Console.Error.WriteLine($"{watching:0} s in {game.Newest.TurnNumber} turns");
        return (watching * 12 / game.Newest.TurnNumber, moves, leastTime);
    }

    static double Time(Action frame)
    {
        var start = Stopwatch.GetTimestamp();
        frame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static double Percentile(IEnumerable<double> values, int percent)
    {
        var sorted = values.Order().ToArray();
        return sorted[(sorted.Length - 1) * percent / 100];
    }
}
