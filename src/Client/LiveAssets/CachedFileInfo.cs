using System.Security.Cryptography;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// A copy on this device, which version it is, and the checksum that it had when it was downloaded. Without a path there is no copy.
/// </summary>
public sealed record CachedFileInfo(string? FilePath = null, string? Etag = null, string? Sum = null)
{
    /// <summary>What the disk had no room for. It is gone with the game.</summary>
    public byte[]? Content { get; init; }

    public SKData Open() => Content != null ? SKData.CreateCopy(Content)
        : SKData.Create(FilePath) ?? throw new FileNotFoundException("The file can't be opened.", FilePath);

    public string ReadText()
    {
        using var file = Open();
        using var text = new StreamReader(file.AsStream());
        return text.ReadToEnd();
    }

    /// <summary>Reads the file once. One that came with the game counts as whole.</summary>
    public bool IsWhole()
    {
        if (Sum == null || Content != null)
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
