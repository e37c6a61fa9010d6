using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Fieldmark.Client.Core.Utilities;

/// <summary>Text helpers for searches, markup and names.</summary>
public static partial class StringUtils
{
    [GeneratedRegex(@"\s+")]
    private static partial Regex Whitespace();

    [GeneratedRegex("<[^<]*>")]
    private static partial Regex Tag();

    [return: NotNullIfNotNull(nameof(str))]
    public static string? RemoveWhitespace(this string? str) => str == null ? null : Whitespace().Replace(str, "");

    [return: NotNullIfNotNull(nameof(str))]
    public static string? RemoveRichText(this string? str) => str == null ? null : Tag().Replace(str, "");

    /// <summary>Removes every markup tag except those whose names start with one of the given ones.</summary>
    [return: NotNullIfNotNull(nameof(str))]
    public static string? RemoveRichTextIgnoreTags(this string? str, params string[]? ignoreTags) =>
        str == null || ignoreTags is not { Length: > 0 }
            ? str.RemoveRichText()
            : Regex.Replace(str, $"(?!{string.Join('|', ignoreTags.Select(tag => $"<\\/?{tag}[^<]*>"))})<[^<]*>", "");

    /// <summary>Whether the text starts with the value when accents don't count.</summary>
    public static bool StartsWithIgnoreDiacritics(
        this string str, string value, CompareOptions extraCompareOptions = CompareOptions.None) =>
        CultureInfo.InvariantCulture.CompareInfo.IsPrefix(
            str.NormalizeSpaceCombiningDiacritics(),
            value.NormalizeSpaceCombiningDiacritics(),
            extraCompareOptions | CompareOptions.IgnoreNonSpace);

    /// <summary>Upper case, with the one letter spelt out that doesn't come apart into a letter and an accent.</summary>
    public static string NormalizeSpaceCombiningDiacritics(this string str) => str.ToUpperInvariant().Replace("Æ", "AE");

    public static string ToTitleCase(this string str) =>
        CultureInfo.CurrentCulture.TextInfo.ToTitleCase(str.ToLower(CultureInfo.CurrentCulture));
}
