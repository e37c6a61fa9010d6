/*
 * Offers the card data and the manager dialogues as live files, each written to memory in full so
 * that tag and size come from the very bytes that Read hands out.
 */
using System.Security.Cryptography;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Files;

/// <summary>The data files of the world. No screen works without them, so they are required.</summary>
sealed class WorldFiles(GameWorld world) : ILiveFileSource
{
    public IEnumerable<LiveFile> Files
    {
        get
        {
            yield return File(CardDataFile.Name, stream => CardDataFile.Write(stream, world.Cards.Values));
            yield return File(ManagerDialogues.FileName, ManagerDialogues.Write);
        }
    }

    static LiveFile File(string name, Action<Stream> write)
    {
        using var stream = new MemoryStream();
        write(stream);
        var content = stream.ToArray();
        // The tag is the first 12 bytes of the hash as 24 hex digits, inside the quotes that an
        // entity tag needs.
        return new(
            name, '"' + Convert.ToHexStringLower(SHA256.HashData(content).AsSpan(0, 12)) + '"', content.Length, true, () => new(content));
    }
}
