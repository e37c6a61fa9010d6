using System.Security.Cryptography;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Files;

/// <summary>The data files of the world. No screen works without them, so they are required.</summary>
internal sealed class WorldFiles(GameWorld world) : ILiveFileSource
{
    public IEnumerable<LiveFile> Files
    {
        get
        {
            using var cards = new MemoryStream();
            CardDataFile.Write(cards, world.Cards.Values);
            yield return Data(CardDataFile.Name, cards.ToArray());
        }
    }

    private static LiveFile Data(string name, byte[] content) =>
        new(name, '"' + Convert.ToHexStringLower(SHA256.HashData(content).AsSpan(0, 12)) + '"', content.Length, true, () => new(content));
}
