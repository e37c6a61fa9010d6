/*
 * Turns a source text into the characters to show, plus a list of runs that each say from which
 * character a style applies. Read scans for tags, copies the text between them through Append into
 * one buffer, and calls Mark wherever the style changes, so run starts count shown characters and
 * not source ones. A stack keeps the state from before each open tag, which a closing tag brings
 * back. Buffer, stack, base style and Runs belong to the instance and are reset or overwritten by
 * later reads, so take what you need from Runs before reading again.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Fieldmark.Engine.Text;

/// <summary>
/// Takes a text apart into its characters and the runs that its tags mark. Known tags are <c>b</c>, <c>color</c>, <c>size</c>,
/// <c>style</c>, <c>uppercase</c>, <c>link</c>, <c>sprite</c> (an inline icon) and <c>br</c>. Anything else between
/// pointed brackets is text.
/// </summary>
sealed partial class Markup(FontLibrary fonts)
{
    /// <summary>Stands for an icon among the characters.</summary>
    public const char IconCharacter = '\uFFFC';

    readonly StringBuilder _text = new();
    /// <summary>
    /// Each entry holds the tag's name and the style and capitals that were in force before it
    /// opened.
    /// </summary>
    readonly Stack<(string Tag, RunStyle Style, bool Upper)> _open = new();
    TextStyle _base = new();

    /// <summary>Where each run begins; the first always begins at 0.</summary>
    public List<(int Start, RunStyle Style)> Runs { get; } = [];

    /// <summary>Answers the characters to show and fills <see cref="Runs"/>.</summary>
    public string Read(string source, TextStyle style, bool plain)
    {
        Runs.Clear();
        Runs.Add((0, RunStyle.Plain));
        if (plain || !source.Contains('<'))
            return Clean(source, plain);

        _text.Clear();
        _open.Clear();
        _base = style;
        var run = RunStyle.Plain;
        var upper = false;
        // Source before this index is already handled. An unknown tag leaves it where it is, so
        // the next Append copies that tag along as ordinary text.
        var end = 0;
        for (var match = Tag().Match(source); match.Success; match = match.NextMatch())
        {
            var name = match.Groups["name"].Value.ToLowerInvariant();
            var value = match.Groups["value"].Value;
            if (!IsKnown(name))
            {
                fonts.Report("tag", name, "It is shown as text.");
                continue;
            }
            Append(source[end..match.Index], upper);
            end = match.Index + match.Length;
            if (match.Groups["close"].Length > 0)
            {
                // A closing tag without an open partner vanishes from the text. The check also
                // keeps the loop below from emptying the stack, where Pop would throw.
                if (!_open.Any(o => o.Tag == name))
                    continue;
                // Tags opened inside the closed one end with it: in "<b><size=50%>x</b>y" the y
                // has neither.
                while (_open.Pop() is var closed)
                {
                    (run, upper) = (closed.Style, closed.Upper);
                    if (closed.Tag == name)
                        break;
                }
                Mark(run);
                continue;
            }
            if (name == "br")
            {
                _text.Append('\n');
                continue;
            }
            if (name == "sprite")
            {
                // The icon gets a run of exactly one character, and the style around it resumes
                // right after.
                Mark(run with { Icon = IconName(value) });
                _text.Append(IconCharacter);
                Mark(run);
                continue;
            }
            _open.Push((name, run, upper));
            // RunStyle has no place for capitals, so they travel beside it and are applied when
            // text is appended.
            upper |= name == "uppercase";
            run = Apply(run, name, Unquote(value));
            Mark(run);
        }
        Append(source[end..], upper);
        return _text.ToString();
    }

    static bool IsKnown(string name) => name is "b" or "color" or "size" or "style" or "uppercase" or "link" or "sprite" or "br";

    RunStyle Apply(RunStyle run, string name, string value)
    {
        switch (name)
        {
            case "b":
                var family = run.Family ?? _base.Family;
                // A family without a bolder partner stays as it is, so nested b tags do no harm.
                return run with { Family = family.Bold ?? family };
            case "color":
                return ReadColour(value) is { } colour ? run with { Colour = colour } : Unknown(run, "colour", value);
            case "size":
                // A size replaces the one around it, being relative to the base size, whereas a
                // style's scale multiplies it.
                return ReadScale(value) is { } scale ? run with { Scale = scale } : Unknown(run, "size", value);
            case "style":
                return fonts.Styles.TryGetValue(value, out var style)
                    ? run with { Family = style.Family ?? run.Family, Scale = run.Scale * style.Scale, Colour = style.Colour ?? run.Colour }
                    : Unknown(run, "style", value);
            case "link":
                return run with { Link = value };
            default:
                return run;
        }
    }

    /// <summary>
    /// Read has pushed the tag by now, so its closing tag still finds a partner and is not shown.
    /// </summary>
    RunStyle Unknown(RunStyle run, string kind, string value)
    {
        fonts.Report(kind, value, "The text keeps its own.");
        return run;
    }

    void Mark(RunStyle run)
    {
        // Tags that follow each other without text between them share one start, so the last style
        // wins and starts strictly increase. A tag at the very end can still leave an empty last
        // run.
        if (Runs[^1].Start == _text.Length)
            Runs[^1] = (_text.Length, run);
        else
            Runs.Add((_text.Length, run));
    }

    void Append(string part, bool upper)
    {
        part = Clean(part, false);
        // Capitals depend on the language: Turkish turns i into İ.
        _text.Append(upper ? part.ToUpper(fonts.Culture) : part);
    }

    /// <summary>
    /// Replaces what can't be shown: controls, and the marks that turn the direction of text, with which a name could disturb its
    /// neighbours. A plain text keeps its length, so that a caret in it stands where it does in the source.
    /// </summary>
    static string Clean(string text, bool keepLength)
    {
        // This is the only step that changes the length; Shown swaps one character for one. A
        // plain "a\r\nb" therefore keeps four characters, with two line ends.
        if (!keepLength && text.Contains('\r'))
            text = text.Replace("\r\n", "\n");
        var clean = true;
        for (var i = 0; i < text.Length && clean; i++)
            clean = Shown(text, i) == text[i];
        return clean ? text : string.Create(text.Length, text, static (target, source) =>
        {
            for (var i = 0; i < target.Length; i++)
                target[i] = Shown(source, i);
        });
    }

    /// <summary>
    /// Looks at neighbours in the untouched source: half a surrogate pair without its partner
    /// becomes the replacement character.
    /// </summary>
    static char Shown(string text, int index)
    {
        var c = text[index];
        return c switch
        {
            '\n' => c,
            '\r' or '\u2028' or '\u2029' => '\n',
            < ' ' or (>= '\u007F' and <= '\u009F') => ' ',
            (>= '\u202A' and <= '\u202E') or (>= '\u2066' and <= '\u2069') => '\u200B',
            _ when char.IsHighSurrogate(c) => index + 1 < text.Length && char.IsLowSurrogate(text[index + 1]) ? c : '\uFFFD',
            _ when char.IsLowSurrogate(c) => index > 0 && char.IsHighSurrogate(text[index - 1]) ? c : '\uFFFD',
            _ => c,
        };
    }

    static string Unquote(string value)
    {
        value = value.TrimStart(' ', '=').TrimEnd();
        return value.Length >= 2 && value[0] is '"' or '\'' && value[^1] == value[0] ? value[1..^1] : value;
    }

    /// <summary>Icons are named as in <c>=6</c>, <c>="coin"</c>, <c>name="coin"</c> or <c>="sheet" index=6</c>.</summary>
    static string IconName(string value)
    {
        foreach (var key in (ReadOnlySpan<string>)["name=", "index="])
        {
            var at = value.IndexOf(key, StringComparison.OrdinalIgnoreCase);
            if (at >= 0)
                return Unquote(value[(at + key.Length)..]);
        }
        return Unquote(value);
    }

    float? ReadScale(string value)
    {
        var percent = value.EndsWith('%');
        if (!float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var size) || !float.IsFinite(size))
            return null;
        // With a base size of 40, "50%" gives 0.5, "20" gives 0.5 and "+10" gives 1.25. An empty
        // value has already failed to parse, so there is a first character to look at.
        var scale = percent ? size / 100 : value[0] is '+' or '-' ? 1 + size / _base.Size : size / _base.Size;
        return scale is > 0.05f and < 20 ? scale : null;
    }

    /// <summary>Reads #RGB, #RRGGBB, #RRGGBBAA or the English name of a colour.</summary>
    static SKColor? ReadColour(string value)
    {
        if (!value.StartsWith('#'))
        {
            var named = System.Drawing.Color.FromName(value);
            return named.IsKnownColor && !named.IsSystemColor ? new SKColor((uint)named.ToArgb()) : null;
        }
        // Skia expects alpha first: #11223380 becomes #80112233.
        if (value.Length == 9)
            value = $"#{value[7..]}{value[1..7]}";
        return value.Length is 4 or 7 or 9 && SKColor.TryParse(value, out var colour) ? colour : null;
    }

    /// <summary>
    /// A name needs letters, then a space, an equals sign or the closing bracket, so "&lt;3" stays
    /// text.
    /// </summary>
    [GeneratedRegex("<(?<close>/?)(?<name>[a-zA-Z]+)(?<value>(?:\\s*=|\\s)[^<>]*)?>", RegexOptions.CultureInvariant)]
    private static partial Regex Tag();
}
