/*
 * Turns one pattern into the text a player sees, in a single pass from left to right that writes
 * into one builder. Each placeholder is cut out up to its matching brace, its value is looked up
 * among the arguments, and then either one of its choices is filled in turn by the same method or
 * the value is formatted and appended. Values that are texts themselves go back through Texts, so
 * one text can contain another. No state is kept between calls.
 */
using System.Globalization;
using System.Text;
using Fieldmark.Engine.Text;

namespace Fieldmark.Engine.Localisation;

/// <summary>
/// Fills the placeholders of a text: <c>{0}</c> and <c>{Name}</c> show a value, <c>{Price:N2}</c> in a given form, and
/// <c>{Count:{Count} card|{Count} cards}</c> chooses: the first for true, 1 and any text, else the second. A third, where
/// there is one, is for a value that is absent. Doubled braces are braces.
/// </summary>
static class TextPattern
{
    public static string Fill(
        string pattern, ReadOnlySpan<object?> arguments, CultureInfo culture, Texts texts, Action<string> reportMissing)
    {
        var result = new StringBuilder();
        Fill(result, pattern, arguments, culture, texts, reportMissing);
        return result.ToString();
    }

    /// <summary>
    /// Calls itself for a chosen branch, with the same arguments and builder, so placeholders
    /// inside a branch work as they do outside. Appended values are not scanned again, so braces in
    /// them stay as they are.
    /// </summary>
    static void Fill(
        StringBuilder result, ReadOnlySpan<char> pattern, ReadOnlySpan<object?> arguments, CultureInfo culture, Texts texts,
        Action<string> reportMissing)
    {
        for (var i = 0; i < pattern.Length; i++)
        {
            var c = pattern[i];
            // Skips the first of two equal braces and lets the second be appended below. An
            // opening brace without a partner is also appended as it stands.
            if (c is '{' or '}' && i + 1 < pattern.Length && pattern[i + 1] == c)
                i++;
            else if (c == '{' && Find(pattern[(i + 1)..], '}') is >= 0 and var length)
            {
                var inside = pattern.Slice(i + 1, length);
                // Lands on the closing brace, which the loop then steps over: for "{0}" at 0 the
                // length is 1 and i becomes 2.
                i += length + 1;
                var colon = inside.IndexOf(':');
                var name = (colon < 0 ? inside : inside[..colon]).Trim().ToString();
                var rest = colon < 0 ? default : inside[(colon + 1)..];
                if (!TryGet(name, arguments, out var value))
                {
                    reportMissing(name);
                    result.Append('{').Append(name).Append('}');
                }
                else if (Find(rest, '|') >= 0)
                    Fill(result, Choose(rest, value), arguments, culture, texts, reportMissing);
                else
                    result.Append(Show(value, rest.ToString(), culture, texts));
                continue;
            }
            result.Append(c);
        }
    }

    /// <summary>Where this character stands outside inner braces.</summary>
    static int Find(ReadOnlySpan<char> text, char wanted)
    {
        var depth = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (depth == 0 && text[i] == wanted)
                return i;
            // Inner braces hide what they enclose, so in "{A:x|y}|z" only the second bar separates
            // choices.
            depth += text[i] switch { '{' => 1, '}' => -1, _ => 0 };
        }
        return -1;
    }

    static ReadOnlySpan<char> Choose(ReadOnlySpan<char> choices, object? value)
    {
        // Strings are caught before IConvertible, because converting one such as "abc" to a number
        // would throw.
        var index = value switch
        {
            null => 2,
            bool flag => flag ? 0 : 1,
            string text => text.Length > 0 ? 0 : 1,
            IConvertible number => number.ToDouble(CultureInfo.InvariantCulture) == 1 ? 0 : 1,
            _ => 0,
        };
        // Stops early when choices run out, so null with "a|b" drops "a" and settles on "b".
        for (; index > 0 && Find(choices, '|') is >= 0 and var end; index--)
            choices = choices[(end + 1)..];
        return Find(choices, '|') is >= 0 and var last ? choices[..last] : choices;
    }

    static bool TryGet(string name, ReadOnlySpan<object?> arguments, out object? value)
    {
        value = null;
        // Only plain digits count as a position, so an index is never negative, and a number is
        // never looked up as a name.
        if (int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var index))
        {
            if (index >= arguments.Length)
                return false;
            value = arguments[index];
            return true;
        }
        foreach (var argument in arguments)
        {
            if (argument is not IEnumerable<KeyValuePair<string, object?>> named)
                continue;
            foreach (var (key, found) in named)
            {
                if (key != name)
                    continue;
                // The first match wins, and a null found here still counts as present.
                value = found;
                return true;
            }
        }
        return false;
    }

    // What players and servers named must not bring markup into our texts.
    static string Show(object? value, string format, CultureInfo culture, Texts texts) => value switch
    {
        null => "",
        string text => text.EscapeMarkup(),
        LocalizedString text => texts.Get(text),
        LocTextData text => texts.Get(text.LocString ?? default, text.Arguments),
        int count when format.Length == 0 => Counts.InThousands(count),
        long count when format.Length == 0 => Counts.InThousands(count),
        IFormattable formattable => formattable.ToString(format.Length > 0 ? format : null, culture),
        _ => (value.ToString() ?? "").EscapeMarkup(),
    };
}
