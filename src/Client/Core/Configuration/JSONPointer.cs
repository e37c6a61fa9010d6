/*
 * Walks a document one path segment at a time: Get lets PopFront shorten its own copy of the path
 * and passes each segment to GetImmediateChild, until the path is used up or a step finds nothing.
 * A step that finds nothing gives null, but a malformed escape throws.
 */
using System.Globalization;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Configuration;

/// <summary>Finds a value in a JSON document by a path such as "/frontend/collection".</summary>
public static class JSONPointer
{
    public static JToken? Get(JToken? json, string? path)
    {
        while (json != null && PopFront(ref path) is { } segment)
            json = GetImmediateChild(json, segment);
        return json;
    }

    /// <summary>Takes the first segment off the path; a path without one addresses the whole document.</summary>
    public static string? PopFront(ref string? path)
    {
        // Null, "", "/" and a path without a leading slash all end the walk, so Get answers "abc"
        // with the whole document.
        if (path is not ['/', _, ..])
            return null;
        var end = path.IndexOf('/', 1);
        var segment = end < 0 ? path[1..] : path[1..end];
        // "/a/b" gives "a" and leaves "/b", then gives "b" and leaves "/", which ends the loop.
        path = end < 0 ? "/" : path[end..];
        return Unescape(segment);
    }

    /// <summary>
    /// Runs after the path is cut, so "a~1b" can name the member "a/b". A single pass turns "~01"
    /// into "~1", not into a slash.
    /// </summary>
    public static string Unescape(string escaped)
    {
        if (!escaped.Contains('~'))
            return escaped;
        var text = new StringBuilder(escaped.Length);
        for (var i = 0; i < escaped.Length; i++)
        {
            if (escaped[i] != '~')
            {
                text.Append(escaped[i]);
                continue;
            }
            if (++i == escaped.Length)
                throw new ArgumentException("unexpected end of escaped string", nameof(escaped));
            text.Append(escaped[i] switch
            {
                '0' => '~',
                '1' => '/',
                _ => throw new ArgumentException("unexpected escape", nameof(escaped)),
            });
        }
        return text.ToString();
    }

    public static JToken? GetImmediateChild(JToken token, string key) => token switch
    {
        JObject item => item.Property(key, StringComparison.Ordinal)?.Value,
        JArray list when int.TryParse(key, NumberStyles.Integer, CultureInfo.InvariantCulture, out var index) && index >= 0
            && index < list.Count => list[index],
        _ => null,
    };
}
