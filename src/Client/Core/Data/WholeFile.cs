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
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }
}
