namespace Fieldmark.Backend.Files;

/// <summary>
/// A file that clients keep a copy of. The tag changes with the content and is known without it; so is the size, of which
/// an estimate will do. Required files are fetched before the game starts.
/// </summary>
public sealed record LiveFile(string Name, string Etag, int Size, bool Required, Func<ValueTask<ReadOnlyMemory<byte>>> Read);

/// <summary>Where live files come from.</summary>
public interface ILiveFileSource
{
    IEnumerable<LiveFile> Files { get; }
}
