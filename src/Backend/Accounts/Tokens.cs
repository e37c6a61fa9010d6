using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Grpc.Core;

namespace Fieldmark.Backend.Accounts;

/// <summary>What a token may be used for; one kind never passes for another.</summary>
public enum TokenUse { Access, Refresh, Receipt, Estimate, Checkout }

/// <summary>
/// What a token says. <see cref="Item"/> is the product, quote or order that it is for, and <see cref="Id"/> names the token where it
/// counts once.
/// </summary>
public sealed record Claims(
    string Player, TokenUse Use, DateTimeOffset IssuedAt, DateTimeOffset ExpiresAt, string Item = "", string Id = "");

/// <summary>Makes and checks signed tokens: JWT with HMAC-SHA256, and nothing else.</summary>
public sealed class Tokens(byte[] key, TimeProvider time, TimeSpan accessLifetime)
{
    public const string Header = "zqv-auth";

    const int LongestToken = 4096;

    // Comparing the whole header leaves a forged token no say in how it is checked.
    static readonly string Start = Base64Url.EncodeToString("""{"alg":"HS256","typ":"JWT"}"""u8) + ".";

    /// <summary>No two are equal, not even of the same second: a new token tells the client to open its streams anew.</summary>
    public string Access(string player) => Sign(player, TokenUse.Access, accessLifetime, id: Guid.NewGuid().ToString("N"));

    /// <summary>Opens the account for as long as it exists.</summary>
    public string Refresh(string player) => Sign(player, TokenUse.Refresh, TimeSpan.FromDays(3650));

    public string Receipt(string player, string product) =>
        Sign(player, TokenUse.Receipt, TimeSpan.FromDays(3650), product, Guid.NewGuid().ToString("N"));

    /// <summary>Proves that the player was shown this quote.</summary>
    public string Estimate(string player, string quote) =>
        Sign(player, TokenUse.Estimate, TimeSpan.FromDays(1), quote, Guid.NewGuid().ToString("N"));

    /// <summary>Opens the checkout page of one order, in a browser where nobody is signed in.</summary>
    public string Checkout(string player, string order, DateTimeOffset until) =>
        Sign(player, TokenUse.Checkout, until - time.GetUtcNow(), order);

    /// <summary>The claims of a token that was signed here for this use, expired or not; null for any other text.</summary>
    public Claims? Read(string token, TokenUse use)
    {
        if (token.Length > LongestToken || !token.StartsWith(Start, StringComparison.Ordinal))
            return null;
        var end = token.LastIndexOf('.');
        if (end < Start.Length)
            return null;
        var body = token.AsSpan(Start.Length, end - Start.Length);
        Span<byte> signature = stackalloc byte[HMACSHA256.HashSizeInBytes];
        if (!Base64Url.IsValid(token.AsSpan(end + 1), out var length) || length != signature.Length || !Base64Url.IsValid(body))
            return null;
        Base64Url.DecodeFromChars(token.AsSpan(end + 1), signature);
        if (!CryptographicOperations.FixedTimeEquals(signature, Signature(token.AsSpan(0, end))))
            return null;

        using var json = JsonDocument.Parse(Base64Url.DecodeFromChars(body));
        var claims = json.RootElement;
        return claims.GetProperty("use").GetString() != use.ToString()
            ? null
            : new Claims(claims.GetProperty("sub").GetString()!, use, Time("iat"), Time("exp"), Text("item"), Text("jti"));

        DateTimeOffset Time(string name) => DateTimeOffset.FromUnixTimeSeconds(claims.GetProperty(name).GetInt64());
        string Text(string name) => claims.TryGetProperty(name, out var value) ? value.GetString()! : "";
    }

    /// <summary>The id of the player who makes a call with these headers.</summary>
    public string PlayerOf(Metadata headers)
    {
        if (headers.GetValue(Header) is not { } token || Read(token, TokenUse.Access) is not { } claims)
            throw new Refusal(ErrorCodes.TokenInvalid, StatusCode.Unauthenticated);
        return IsExpired(claims) ? throw new Refusal(ErrorCodes.TokenExpired, StatusCode.Unauthenticated) : claims.Player;
    }

    public bool IsExpired(Claims claims) => claims.ExpiresAt <= time.GetUtcNow();

    string Sign(string player, TokenUse use, TimeSpan lifetime, string item = "", string id = "")
    {
        var now = time.GetUtcNow();
        using var body = new MemoryStream();
        using (var json = new Utf8JsonWriter(body))
        {
            json.WriteStartObject();
            json.WriteString("sub", player);
            json.WriteString("use", use.ToString());
            json.WriteNumber("iat", now.ToUnixTimeSeconds());
            json.WriteNumber("exp", (now + lifetime).ToUnixTimeSeconds());
            if (item != "")
                json.WriteString("item", item);
            if (id != "")
                json.WriteString("jti", id);
            json.WriteEndObject();
        }
        var signed = Start + Base64Url.EncodeToString(body.GetBuffer().AsSpan(0, (int)body.Length));
        return signed + "." + Base64Url.EncodeToString(Signature(signed));
    }

    byte[] Signature(ReadOnlySpan<char> text)
    {
        Span<byte> bytes = stackalloc byte[LongestToken];
        return HMACSHA256.HashData(key, bytes[..Encoding.ASCII.GetBytes(text, bytes)]);
    }
}
