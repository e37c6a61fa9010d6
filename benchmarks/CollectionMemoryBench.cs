/*
 * Scrolls a list of 540 cards down and up ten times, and compares memory, unfinished rows and
 * picture bytes between the rounds or with the start. The shelf holds the loader and the frame
 * times, and moves on only when it is stepped.
 */
using Fieldmark.Engine.Layout;

namespace Fieldmark.Bench;

/// <summary>Whether scrolling through a large collection again and again leaves anything behind.</summary>
static class CollectionMemoryBench
{
    const int Cards = 540, Rounds = 10, FramesEachWay = 300;

    [Benchmark("collection-memory", "collection-missing", "collection-left", "collection-frame")]
    public static void Run()
    {
        using var shelf = new CardShelf();
        var before = shelf.Loader.PictureBytes;
        var list = shelf.Show(shelf.Cards.Take(Cards));
        var memory = new List<double>();
        var missing = 0;
        for (var round = 0; round < Rounds; round++)
        {
            // Reset in each round, so the reported frame covers just the last round and the steps
            // after Hide.
            shelf.LongestFrame = 0;
            for (var frame = 0; frame <= 2 * FramesEachWay; frame++)
            {
                // The factor rises from 0 at frame 0 to 1 at frame 300 and falls to 0 at frame
                // 600.
                list.ScrollTo(Axis.Vertical, list.EndOf(Axis.Vertical) * (1 - Math.Abs(1 - (double)frame / FramesEachWay)));
                shelf.Step();
            }
            for (var frame = 0; frame < 120; frame++)
                shelf.Step();
            // Counted after 120 frames at rest, so that rows still loading from the scroll have
            // had time to finish.
            missing += Enumerable.Range(0, list.PoolSize).Count(row => !list.ViewOf(row)!.IsComplete);
            memory.Add(Environment.WorkingSet / 1e6);
            Console.Error.WriteLine($"Round {round + 1}: {memory[^1]:0} MB, longest frame {shelf.LongestFrame:0} ms");
        }
        shelf.Hide();
        for (var frame = 0; frame < 10; frame++)
            shelf.Step();
        // The second round is the base, which leaves the growth of the first one out: 500 MB then
        // and 510 MB at the end give 2 %.
        Measure.Report("collection-memory", 100 * (memory[^1] / memory[1] - 1), "%");
        Measure.Report("collection-missing", missing, "rows");
        Measure.Report("collection-left", shelf.Loader.PictureBytes - before, "B");
        Measure.Report("collection-frame", shelf.LongestFrame, "ms");
    }
}
