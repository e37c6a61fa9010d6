using System.Diagnostics;
using System.Reactive.Disposables;

namespace Fieldmark.Client.Core.Data;

/// <summary>
/// Makes games that run at the same time take turns, by files that only one of them can hold. A mutex with a name would lie in memory that
/// is shared through the temporary folder, and when that is full, the system ends the whole game.
/// </summary>
static class MachineLock
{
    const int TakenOnLinux = 11, TakenOnMacOS = 35, TakenOnWindows = unchecked((int)0x80070020);

    /// <summary>
    /// Holds the file until the answer is disposed or this program ends, however it ends. Null while another game holds it. Where no file
    /// can be held, this game is taken for the only one.
    /// </summary>
    public static IDisposable? TryHold(string file)
    {
        try
        {
            return WholeFile.Open(file, FileMode.OpenOrCreate, FileShare.None);
        }
        catch (IOException e) when (e.HResult is TakenOnLinux or TakenOnMacOS or TakenOnWindows)
        {
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return Disposable.Empty;
        }
    }

    /// <summary>
    /// Waits until no other game holds the file. Null when one still does after all this time: it hangs, or waits for its player. Whoever
    /// has the file must not take it once more.
    /// </summary>
    public static IDisposable? Take(string file, TimeSpan patience)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            if (TryHold(file) is { } hold)
                return hold;
            if (Stopwatch.GetElapsedTime(start) > patience)
                return null;
            Thread.Sleep(5);
        }
    }
}
