using System.Reactive.Disposables;
using System.Security.Cryptography;
using System.Text;

namespace Fieldmark.Client.Core.Data;

/// <summary>Makes games that run at the same time take turns.</summary>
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
            return new FileStream(file, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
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
    /// Waits until no other game holds the lock of this name. Dispose the answer on the same thread. A machine without room for a lock gives
    /// none: two games seldom save at the same moment, and one that never saves loses everything.
    /// </summary>
    public static IDisposable Take(string name)
    {
        var id = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(name)), 0, 8);
        Mutex mutex;
        try
        {
            // Games that were started from different terminals count as different sessions.
            mutex = new($"Fieldmark.{id}", new NamedWaitHandleOptions { CurrentUserOnly = true, CurrentSessionOnly = false });
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return Disposable.Empty;
        }
        try
        {
            mutex.WaitOne();
        }
        catch (AbandonedMutexException)
        {
            // The other game was killed. It is ours all the same.
        }
        return Disposable.Create(() =>
        {
            mutex.ReleaseMutex();
            mutex.Dispose();
        });
    }
}
