using System.Security.Cryptography;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// A copy on this device, which version it is, and the checksum that it had when it was downloaded. Without a path there is no copy.
/// </summary>
public sealed record CachedFileInfo(string? FilePath = null, string? Etag = null, string? Sum = null)
{
    /// <summary>Reads the file once. One that came with the game counts as whole.</summary>
    public bool IsWhole()
    {
        if (Sum == null)
            return true;
        try
        {
            using var file = File.OpenRead(FilePath!);
            return SumOf(file) == Sum;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public static string SumOf(Stream content) => Convert.ToHexStringLower(SHA256.HashData(content));
}
