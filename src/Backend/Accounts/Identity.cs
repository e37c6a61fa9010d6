using System.Buffers.Text;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Fieldmark.Backend.Files;
using Fieldmark.Backend.Storage;
using Microsoft.AspNetCore.Http;

namespace Fieldmark.Backend.Accounts;

/// <summary>
/// By this a client knows the backend again when its address has changed, before it shows what opens an account. It is a key of which
/// only the public half is told: whoever asks has a question signed, so that no other backend can pass for this one. The signature says
/// where this one is, or another could have its questions answered here.
/// </summary>
sealed class Identity(Database database, Ports ports)
{
    public const string Path = LiveFileServer.Folder + "Identity.json";

    const int LongestQuestion = 100;

    public async Task Answer(HttpContext call)
    {
        if ((string?)call.Request.Query["question"] is not { Length: > 0 and <= LongestQuestion } question)
        {
            call.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }
        var address = call.Connection.LocalIpAddress!;
        var place = $"{new IPEndPoint(address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address, ports.Grpc)}:{ports.Files}";
        using var key = ECDsa.Create();
        key.ImportPkcs8PrivateKey(await database.Do(Key), out _);
        await call.Response.WriteAsJsonAsync(new Dictionary<string, string>
        {
            ["Key"] = Base64Url.EncodeToString(key.ExportSubjectPublicKeyInfo()),
            ["Place"] = place,
            ["Signature"] = Base64Url.EncodeToString(
                key.SignData(Encoding.UTF8.GetBytes($"identity:{question}:{place}"), HashAlgorithmName.SHA256)),
        });
    }

    static byte[] Key(Database database)
    {
        if (database.Query("select value from keys where name = 'identity'", row => (byte[])row[0]) is [var known])
            return known;
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var made = key.ExportPkcs8PrivateKey();
        database.Execute("insert into keys (name, value) values ('identity', @0)", made);
        return made;
    }
}
