using System.Buffers.Text;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Network;

/// <summary>What an access token says. Only the backend can tell whether it is genuine.</summary>
/// <param name="Subject">The player's id.</param>
public sealed record JwtToken(DateTime IssuedAt, DateTime ValidTo, string? Subject)
{
    /// <summary>Reads the middle one of the token's three parts; fails for anything that is no token.</summary>
    public static JwtToken Parse(string token)
    {
        if (token.Split('.') is not [_, var payload, _])
            throw new FormatException("This is no access token.");
        var claims = JObject.Parse(Encoding.UTF8.GetString(Base64Url.DecodeFromChars(payload)));
        return new(Time("iat"), Time("exp"), claims.Value<string>("sub"));

        DateTime Time(string claim) => DateTime.UnixEpoch.AddSeconds(claims.Value<double>(claim));
    }
}
