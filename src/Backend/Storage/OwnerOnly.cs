namespace Fieldmark.Backend.Storage;

/// <summary>
/// What a backend keeps opens every account, and is no business of other people on its machine. Windows gives each user's files to him
/// alone by itself.
/// </summary>
static class OwnerOnly
{
    const UnixFileMode File = UnixFileMode.UserRead | UnixFileMode.UserWrite, Folder = File | UnixFileMode.UserExecute;

    /// <summary>A folder that was there keeps its rights: somebody may have shared it for a reason.</summary>
    public static void MakeFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, Folder);
    }

    /// <summary>Opens a file that only its owner can read, also when it was made with other rights.</summary>
    public static FileStream Open(string path, FileShare share)
    {
        var options = new FileStreamOptions
        {
            Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = share, BufferSize = 0,
        };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = File;
        var file = new FileStream(path, options);
        try
        {
            if (!OperatingSystem.IsWindows())
                System.IO.File.SetUnixFileMode(file.SafeFileHandle, File);
        }
        catch (UnauthorizedAccessException)
        {
            // It is somebody else's, who lets this user write to it.
        }
        return file;
    }

    /// <summary>Makes sure of a file that somebody else opens. What SQLite puts beside a database has the database's rights.</summary>
    public static void Prepare(string path)
    {
        try
        {
            Open(path, FileShare.ReadWrite | FileShare.Delete).Dispose();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Whoever opens it next says so in his own way, or can do without it.
        }
    }
}
