using System.Diagnostics;

namespace Fieldmark.Bench;

/// <summary>How long players look at empty places on a page of cards that they have never seen.</summary>
static class ColdPageBench
{
    const int Pages = 12, PageSize = 15;

    [Benchmark("cold-page", "cold-page-worst", "cold-page-frame")]
    public static void Run()
    {
        using var shelf = new CardShelf();
        var times = new List<double>();
        shelf.LongestFrame = 0;
        for (var page = 0; page < Pages; page++)
        {
            // The list prepares the next rows too, so pages are taken from far apart.
            var start = Stopwatch.GetTimestamp();
            var list = shelf.Show(shelf.Cards.Skip(page * 3 * PageSize).Take(3 * PageSize));
            do
                shelf.Step();
            while (!Enumerable.Range(0, PageSize / CardShelf.CardRow.Length).All(row => list.ViewOf(row)!.IsComplete));
            shelf.Step();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Console.Error.WriteLine($"Page {page + 1}: {times[^1]:0} ms, longest frame {shelf.LongestFrame:0} ms");
            shelf.Hide();
            shelf.Step();
        }
        Measure.Report("cold-page", Measure.Median(times), "ms");
        Measure.Report("cold-page-worst", times.Max(), "ms");
        Measure.Report("cold-page-frame", shelf.LongestFrame, "ms");
    }
}
