using System.Runtime.InteropServices;

namespace Fieldmark.Client.Core.Data;

/// <summary>Writes files that are never seen half written.</summary>
static class WholeFile
{
    /// <summary>
    /// Writes beside the file and swaps at the end: whatever happens on the way, there is the old content or the new one.
    /// </summary>
    public static void Write(string fileName, byte[] content)
    {
        var beside = fileName + ".new";
        try
        {
            using (var file = Open(beside, FileMode.Create, FileShare.Read))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            File.Move(beside, fileName, overwrite: true);
            FlushNames(Path.GetDirectoryName(fileName)!);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>
    /// Opens a file to write to it. One that is made is only this user's: some hold keys to what the player is doing, and whoever can read
    /// one can also hold it.
    /// </summary>
    public static FileStream Open(string fileName, FileMode mode, FileShare share)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = share };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(fileName, options);
    }

    /// <summary>Names are kept by the folder. Without this a power cut may leave the old file, or none, for some seconds.</summary>
    static void FlushNames(string folder)
    {
        // Windows looks after them by itself.
        if (OperatingSystem.IsWindows() || Open(folder, 0) is not (>= 0 and var handle))
            return;
        _ = Flush(handle);
        _ = Close(handle);
    }

    [DllImport("libc", EntryPoint = "open")]
    static extern int Open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int flags);

    [DllImport("libc", EntryPoint = "fsync")]
    static extern int Flush(int handle);

    [DllImport("libc", EntryPoint = "close")]
    static extern int Close(int handle);
}
