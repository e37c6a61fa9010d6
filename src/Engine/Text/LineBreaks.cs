using static Fieldmark.Engine.Text.LineClass;

namespace Fieldmark.Engine.Text;

/// <summary>
/// Finds where a line may end, by the rules of the Unicode line breaking algorithm: after spaces and hyphens, between ideographs,
/// but never before a closing bracket, a small kana or a full stop, nor after an opening bracket.
/// </summary>
static class LineBreaks
{
    /// <summary>Sets <paramref name="breaks"/>[i] where a line may end just before character i.</summary>
    public static void Find(ReadOnlySpan<char> text, ReadOnlySpan<LineClass> classes, Span<bool> breaks)
    {
        breaks.Clear();
        if (text.IsEmpty)
            return;
        // The last character that is neither a space nor a mark, and whether spaces followed it.
        var before = classes[0] is Mark or EmojiJoiner ? Letter : classes[0];
        var spaces = before == Space;
        var flags = before == Flag ? 1 : 0;
        for (var i = 1; i < text.Length; i++)
        {
            if (char.IsLowSurrogate(text[i]) && char.IsHighSurrogate(text[i - 1]))
                continue;
            var next = classes[i];
            if (next is Mark or EmojiJoiner)
            {
                if (!spaces && before != ZeroWidthSpace)
                    continue;
                next = Letter;
            }
            // Between figures this is a score or a span, and stays whole like one with a hyphen.
            if (text[i] == '–')
                next = Hyphen;
            if (next == Space)
            {
                spaces = true;
                continue;
            }
            var joined = classes[i - 1] == EmojiJoiner
                || (spaces ? StaysAfterSpaces(before, next) : Stays(before, next, text[i], flags));
            breaks[i] = !joined;
            flags = next == Flag ? flags + 1 : 0;
            before = next;
            spaces = false;
        }
    }

    static bool StaysAfterSpaces(LineClass before, LineClass next) =>
        before != ZeroWidthSpace && (next is ZeroWidthSpace or Joiner or CloseSign or CloseBracket or Exclamation or Separator or Slash
            || before == Open
            || before == Quote && next == Open
            || before is CloseSign or CloseBracket && next == NoStart
            || before == Dash && next == Dash);

    static bool Stays(LineClass before, LineClass next, char character, int flags)
    {
        if (before == ZeroWidthSpace)
            return next == ZeroWidthSpace;
        if (StaysAfterSpaces(before, next) || before is Joiner or Glue or Quote or Before)
            return true;
        if (next is Quote or After or Hyphen or NoStart or Leader || next == Glue && before is not (After or Hyphen))
            return true;
        return (before, next) switch
        {
            (Letter, Letter or Number or Prefix or Postfix) => true,
            (Separator, Letter or Number) => true,
            (Number, Letter or Number or Prefix or Postfix) => true,
            (Hyphen or Slash, Number) => true,
            (Prefix, Ideograph or EmojiBase or EmojiModifier or Letter or Number or Open) => true,
            (Postfix, Letter or Number or Open) => true,
            (Ideograph or EmojiBase or EmojiModifier, Postfix) => true,
            (CloseSign or CloseBracket, Prefix or Postfix) => true,
            // Only the narrow brackets of alphabets: "goal(s)".
            (Letter or Number, Open) => character < 0x2E80,
            (CloseBracket, Letter or Number) => true,
            (EmojiBase, EmojiModifier) => true,
            (Flag, Flag) => flags % 2 == 1,
            (Jamo, Jamo) => true,
            _ => false,
        };
    }
}
