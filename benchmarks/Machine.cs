using System.Globalization;

namespace Fieldmark.Bench;

/// <summary>Sees to it that figures mean something: one benchmark at a time, on a machine that has nothing else to do.</summary>
static class Machine
{
    /// <summary>Waits until no other benchmark runs on this machine, from whichever copy of the sources.</summary>
    public static IDisposable TakeTurn()
    {
        var path = Path.Combine(Path.GetTempPath(), "fieldmark-bench.lock");
        for (var waited = false; ; waited = true)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException)
            {
                if (!waited)
                    Console.Error.WriteLine("Waiting for another benchmark to end.");
                Thread.Sleep(500);
            }
        }
    }

    public static void WarnWhenBusy()
    {
        if (!File.Exists("/proc/stat"))
            return;
        var (busy, total) = Read();
        Thread.Sleep(300);
        var (busyLater, totalLater) = Read();
        var share = (double)(busyLater - busy) / Math.Max(totalLater - total, 1);
        if (share > 0.1)
            Console.Error.WriteLine($"Warning: this machine is {share:P0} busy with something else; times will be too long.");

        static (long Busy, long Total) Read()
        {
            var ticks = File.ReadLines("/proc/stat").First().Split(' ', StringSplitOptions.RemoveEmptyEntries)[1..]
                .Select(ticks => long.Parse(ticks, CultureInfo.InvariantCulture)).ToArray();
            var total = ticks[..8].Sum();
            return (total - ticks[3] - ticks[4], total);
        }
    }
}
