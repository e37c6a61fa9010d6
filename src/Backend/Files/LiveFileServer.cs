/*
 * Answers requests for live files by name, and for a JSON list of them with their tags and sizes.
 * The files of all sources are gathered into one lookup, which is kept in Daily as a single value
 * with the finished list. Serve picks the list or a file from it, checks the version asked for,
 * and passes the bytes to Send.
 */
using System.Collections.Frozen;
using System.Text.Json;
using Microsoft.AspNetCore.Http;

namespace Fieldmark.Backend.Files;

/// <summary>Hands out the live files and the list of them.</summary>
sealed class LiveFileServer(IEnumerable<ILiveFileSource> sources, TimeProvider time)
{
    public const string Folder = "/LiveAssets/";
    const string ManifestName = "Manifest.json";

    readonly Daily<(FrozenDictionary<string, LiveFile> Files, byte[] Manifest)> _today = new(time, () =>
    {
        var files = sources.SelectMany(source => source.Files).ToFrozenDictionary(file => file.Name);
        return (files, WriteManifest(files.Values));
    });

    public async Task Serve(HttpContext call)
    {
        var (files, manifest) = _today.Value;
        var name = (string?)call.Request.RouteValues["name"] ?? "";
        if (name == ManifestName)
        {
            await Send(call, "application/json", manifest);
            return;
        }
        if (!files.TryGetValue(name, out var file))
        {
            call.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        // A client asks for the version that its list names, and must not get another one in its place.
        var wanted = call.Request.Headers.IfMatch;
        // Without If-Match any version will do, as with "*". A client that asks for "a" when the
        // file is now "b" gets 412 and no content.
        if (wanted.Count > 0 && !wanted.Contains(file.Etag) && !wanted.Contains("*"))
        {
            call.Response.StatusCode = StatusCodes.Status412PreconditionFailed;
            return;
        }
        call.Response.Headers.ETag = file.Etag;
        await Send(call, name.EndsWith(".json", StringComparison.Ordinal) ? "application/json" : "image/png", await file.Read());
    }

    static async Task Send(HttpContext call, string type, ReadOnlyMemory<byte> content)
    {
        call.Response.ContentType = type;
        // The length is that of the bytes at hand, not the size in the list, which may be an
        // estimate. HEAD gets it too, without the body.
        call.Response.ContentLength = content.Length;
        if (!HttpMethods.IsHead(call.Request.Method))
            await call.Response.BodyWriter.WriteAsync(content, call.RequestAborted);
    }

    static byte[] WriteManifest(IEnumerable<LiveFile> files)
    {
        using var stream = new MemoryStream();
        // Disposing the writer before ToArray flushes what it still buffers; otherwise the list
        // would be cut short.
        using (var json = new Utf8JsonWriter(stream))
        {
            json.WriteStartObject();
            json.WriteStartObject("FileEntries");
            foreach (var file in files)
            {
                json.WriteStartObject(file.Name);
                json.WriteString("Etag", file.Etag);
                json.WriteBoolean("Required", file.Required);
                json.WriteNumber("size", file.Size);
                json.WriteEndObject();
            }
            json.WriteEndObject();
            json.WriteEndObject();
        }
        return stream.ToArray();
    }
}
