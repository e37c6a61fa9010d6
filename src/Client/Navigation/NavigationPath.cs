using System.Globalization;
using System.Text.RegularExpressions;

namespace Fieldmark.Client.Navigation;

/// <summary>A pattern of addresses such as "/shop/:id", in which a segment with a colon captures whatever stands there.</summary>
public sealed class NavigationPath(string pattern)
{
    readonly Regex _regex =
        new($"^{string.Join("\\/", pattern.Split('/').Select(piece => piece.StartsWith(':') ? $"(?<{piece[1..]}>[^\\/]+)" : piece))}$");

    /// <summary>
    /// Answers whether the path fits, with what was captured, the fragment as "#" and the query. A broken item of the query is left out.
    /// </summary>
    public bool Match(Uri uri, out Parameters? parameters, IGameLogger? logger = null)
    {
        parameters = null;
        var match = _regex.Match(uri.AbsolutePath);
        if (!match.Success)
            return false;

        var found = new Parameters();
        foreach (var group in match.Groups.Cast<Group>().Skip(1))
            found.Add(group.Name, Uri.UnescapeDataString(group.Value));
        if (uri.Fragment.Replace("#", "") is { Length: > 0 } fragment && !string.IsNullOrWhiteSpace(fragment))
            found.Add("#", fragment);
        foreach (var (key, value) in ParseQueryString(uri.Query, logger))
            if (!found.TryAdd(key, Typed(value)))
                logger?.WarningFormat("The query of {0} gives {1} twice.", uri, key);

        if (found.Any())
            parameters = found;
        return true;
    }

    /// <summary>The items of a query in their order. An item without "=" is skipped.</summary>
    public static IEnumerable<(string Key, string Value)> ParseQueryString(string src, IGameLogger? logger = null)
    {
        if (src.StartsWith('?'))
            src = src[1..];
        foreach (var item in src.Split('&', StringSplitOptions.RemoveEmptyEntries))
            if (item.IndexOf('=') is >= 0 and var end)
                yield return (Uri.UnescapeDataString(item[..end]), Uri.UnescapeDataString(item[(end + 1)..]));
            else
                logger?.WarningFormat("Invalid query string {0}: {1} has no value.", src, item);
    }

    static object Typed(string value) =>
        int.TryParse(value, CultureInfo.InvariantCulture, out var whole) ? whole
        : float.TryParse(value, CultureInfo.InvariantCulture, out var number) ? number
        : value;
}
