using System.Globalization;
using System.Text;
using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>The player's name.</summary>
sealed class ProfileCalls(PlayerStore players) : ProfileService.ProfileServiceBase
{
    const int LongestName = 20;

    public override Task<Empty> SetDisplayName(SetDisplayNameRequest request, ServerCallContext call)
    {
        var name = request.DisplayName.Trim();
        // First, since some of the others can't even be normalised.
        if (!name.EnumerateRunes().All(IsAllowed))
            throw new Refusal(ErrorCodes.NameCharacters);
        name = name.Normalize();
        if (new StringInfo(name).LengthInTextElements is 0 or > LongestName || name.Length > 4 * LongestName)
            throw new Refusal(ErrorCodes.NameLength);
        return players.Change(call, player => player with { Name = name });
    }

    // Every script, but nothing that another player's screen could take for markup or that hides in the text.
    static bool IsAllowed(Rune rune) => Rune.IsLetterOrDigit(rune) || rune.Value is ' ' or '-' or '_' or '.' or '\'' or '!'
        || Rune.GetUnicodeCategory(rune) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
}
