namespace Fieldmark.Backend.Files;

/// <summary>
/// Files that can be made again take only room that nobody needs, and give it back. Otherwise they would fill a small disk, and nothing that
/// matters could be saved.
/// </summary>
sealed class SpareRoom(string folder, LocalBackendOptions options)
{
    /// <summary>What is left to everybody else, and how much more there has to be before a file is added.</summary>
    const long LeftFree = 200_000_000, Margin = 50_000_000;

    public bool HasRoom => Free >= LeftFree + Margin;

    long Free => options.FreeSpace(options.Folder);

    public static long FreeAt(string folder)
    {
        // Whoever has moved it away wants to put it back, and finds no other in its place.
        if (!Directory.Exists(folder))
            return 0;
        try
        {
            return new DriveInfo(OperatingSystem.IsWindows() ? Path.GetPathRoot(folder)! : folder).AvailableFreeSpace;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return long.MaxValue;
        }
    }

    /// <summary>Removes the newest files first: what players own has been made before the rest.</summary>
    public void GiveBack()
    {
        var missing = LeftFree - Free;
        if (missing <= 0 || !Directory.Exists(folder))
            return;
        foreach (var file in new DirectoryInfo(folder).GetFiles().OrderByDescending(file => file.LastWriteTimeUtc))
        {
            if (missing <= 0)
                return;
            missing -= file.Length;
            file.Delete();
        }
    }
}
