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

    public override async Task<Empty> SetDisplayName(SetDisplayNameRequest request, ServerCallContext call)
    {
        // Both apostrophes are taken, and one is kept: two names that differ in them alone would look the same.
        var name = request.DisplayName.Trim().Replace('’', '\'');
        // First, since some of the others can't even be normalised.
        if (!name.EnumerateRunes().All(IsAllowed))
            throw new Refusal(ErrorCodes.NameCharacters);
        name = name.Normalize();
        if (new StringInfo(name).LengthInTextElements is 0 or > LongestName || name.Length > 4 * LongestName)
            throw new Refusal(ErrorCodes.NameLength);
        var answer = await players.Act(call, player => player with { Name = name });
        await players.TellOpponents(call.Player());
        return answer;
    }

    // Every script, but nothing that another player's screen could take for markup or that hides in the text.
    static bool IsAllowed(Rune rune) => !IsUnseen(rune) && (
        Rune.IsLetterOrDigit(rune) || rune.Value is ' ' or '-' or '_' or '.' or '\'' or '!'
        || Rune.GetUnicodeCategory(rune) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark);

    /// <summary>The letters and marks that are ignored when a text is drawn: with them one player could look like another.</summary>
    static bool IsUnseen(Rune rune) => rune.Value is 0x34F or 0x115F or 0x1160 or 0x17B4 or 0x17B5 or (>= 0x180B and <= 0x180F) or 0x2D7F
        or 0x3164 or (>= 0xFE00 and <= 0xFE0F) or 0xFFA0 or 0x1107F or 0x16FE4 or (>= 0xE0000 and <= 0xE0FFF);
}
