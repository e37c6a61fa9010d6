using Fieldmark.Engine;

namespace Fieldmark.Client.Core.Data;

/// <summary>Keeps files that can't be read, in case somebody can.</summary>
static class DamagedFile
{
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
