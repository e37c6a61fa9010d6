namespace Fieldmark.Client.LiveAssets;

/// <summary>A file that can be downloaded, and how often that has failed already.</summary>
readonly record struct DownloadAsset(string Filename, string? ETag, int Size)
{
    public int Failures { get; init; }
}
