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
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            // Some files hold keys to what the player is doing.
            if (!OperatingSystem.IsWindows())
                options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            using (var file = new FileStream(beside, options))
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
