using System.Security.Cryptography;
using System.Text;

namespace Fieldmark.Protocol;

/// <summary>
/// What a deck is known by, since the protocol numbers none. An edited deck travels with the versions that it may replace, so that
/// one which has waited for long doesn't undo what another device has done since.
/// </summary>
public static class DeckVersion
{
    /// <summary>Holds those versions, with a space in between. A deck that comes without replaces any.</summary>
    public const string Header = "zqv-deck-from";

    /// <summary>The order of the cards means nothing.</summary>
    public static string Of(IEnumerable<string> cardIds) => Convert.ToHexStringLower(
        SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', cardIds.Order(StringComparer.Ordinal)))).AsSpan(0, 8));
}
