namespace Fieldmark.Client.Core.Data;

/// <summary>Keeps files that can't be read, in case somebody can.</summary>
static class DamagedFile
{
    const int InputOutputError = 5;

    /// <summary>Whether this user, or the disk, doesn't give it out. One that another program is writing will be readable again.</summary>
    public static bool IsUnreadable(string path)
    {
        try
        {
            File.ReadAllBytes(path);
            return false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return e is UnauthorizedAccessException || e.HResult == InputOutputError || IsLinkToNothing(path);
        }
    }

    static bool IsLinkToNothing(string path)
    {
        try
        {
            return new FileInfo(path) is { LinkTarget: not null } link
                && link.ResolveLinkTarget(returnFinalTarget: true) is not { Exists: true };
        }
        catch (IOException)
        {
            // It leads back to itself.
            return true;
        }
    }

    public static void SetAside(string path, IGameLogger logger)
    {
        try
        {
            File.Move(path, $"{path}.damaged", overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            logger.Error($"{path} can't be set aside: {e.Message}");
        }
    }
}
