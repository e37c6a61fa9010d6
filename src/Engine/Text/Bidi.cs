namespace Fieldmark.Engine.Text;

/// <summary>
/// Finds the direction of every character of a paragraph as the Unicode bidirectional algorithm does, without its control
/// characters: those never reach it, so that nobody's name can turn the text around it.
/// </summary>
static class Bidi
{
    const string Brackets = "()[]{}⁅⁆⁽⁾₍₎⌈⌉⌊⌋〈〉❨❩❪❫❬❭❮❯❰❱❲❳❴❵⟦⟧⟨⟩⟪⟫⦅⦆〈〉《》「」『』【】〔〕〖〗〘〙〚〛（）［］｛｝｟｠｢｣";

    /// <summary>
    /// Writes a level for each character: even runs left to right, odd right to left, and higher levels lie inside lower ones.
    /// Answers the paragraph's own level: 1 when most of its letters are written from right to left. (The first letter alone
    /// would turn an English sentence that begins with an Arabic name.)
    /// </summary>
    public static byte Resolve(ReadOnlySpan<char> text, ReadOnlySpan<BidiClass> classes, Span<byte> levels)
    {
        int left = 0, right = 0, arabicNumbers = 0;
        foreach (var c in classes)
        {
            if (c == BidiClass.Left)
                left++;
            else if (c is BidiClass.Right or BidiClass.Arabic)
                right++;
            else if (c == BidiClass.ArabicNumber)
                arabicNumbers++;
        }
        levels.Clear();
        if (right + arabicNumbers == 0)
            return 0;
        var paragraph = (byte)(right > left ? 1 : 0);
        var types = classes.ToArray();
        ResolveWeak(types, paragraph);
        ResolveBrackets(text, classes, types, paragraph);
        ResolveNeutral(types, paragraph);
        for (var i = 0; i < types.Length; i++)
        {
            levels[i] = types[i] switch
            {
                BidiClass.Right => 1,
                BidiClass.Left => (byte)(paragraph * 2),
                _ => 2,
            };
        }
        return paragraph;
    }

    static BidiClass Direction(int level) => level == 0 ? BidiClass.Left : BidiClass.Right;

    static void ResolveWeak(BidiClass[] types, byte paragraph)
    {
        var start = Direction(paragraph);
        var previous = start;
        var strong = start;
        for (var i = 0; i < types.Length; i++)
        {
            if (types[i] is BidiClass.Mark or BidiClass.Invisible)
                types[i] = previous;
            previous = types[i];
            if (types[i] is BidiClass.Left or BidiClass.Right or BidiClass.Arabic)
                strong = types[i];
            else if (types[i] == BidiClass.Number && strong == BidiClass.Arabic)
                types[i] = BidiClass.ArabicNumber;
        }
        for (var i = 0; i < types.Length; i++)
        {
            if (types[i] == BidiClass.Arabic)
                types[i] = BidiClass.Right;
            else if (types[i] is BidiClass.NumberSign or BidiClass.NumberSeparator && i > 0 && i < types.Length - 1
                && types[i - 1] == types[i + 1]
                && (types[i - 1] == BidiClass.Number || types[i - 1] == BidiClass.ArabicNumber && types[i] == BidiClass.NumberSeparator))
                types[i] = types[i - 1];
        }
        for (var i = 0; i < types.Length; i++)
        {
            if (types[i] != BidiClass.NumberEnd)
                continue;
            var end = i;
            while (end < types.Length && types[end] == BidiClass.NumberEnd)
                end++;
            var besideNumber = i > 0 && types[i - 1] == BidiClass.Number || end < types.Length && types[end] == BidiClass.Number;
            types.AsSpan(i, end - i).Fill(besideNumber ? BidiClass.Number : BidiClass.Neutral);
            i = end - 1;
        }
        strong = start;
        for (var i = 0; i < types.Length; i++)
        {
            if (types[i] is BidiClass.Left or BidiClass.Right)
                strong = types[i];
            else if (types[i] == BidiClass.Number && strong == BidiClass.Left)
                types[i] = BidiClass.Left;
            else if (types[i] is BidiClass.NumberSign or BidiClass.NumberSeparator or BidiClass.Space)
                types[i] = BidiClass.Neutral;
        }
    }

    /// <summary>Gives both brackets of a pair the direction of what they enclose, or of what stands before them.</summary>
    static void ResolveBrackets(ReadOnlySpan<char> text, ReadOnlySpan<BidiClass> classes, BidiClass[] types, byte paragraph)
    {
        List<(int Open, int Close)>? pairs = null;
        var open = new Stack<(int Index, char Close)>();
        for (var i = 0; i < text.Length; i++)
        {
            var bracket = types[i] == BidiClass.Neutral ? Brackets.IndexOf(text[i]) : -1;
            if (bracket < 0)
                continue;
            if (bracket % 2 == 0)
            {
                open.Push((i, Brackets[bracket + 1]));
                continue;
            }
            var close = text[i];
            if (!open.Any(o => o.Close == close))
                continue;
            while (open.Peek().Close != close)
                open.Pop();
            (pairs ??= []).Add((open.Pop().Index, i));
        }
        if (pairs == null)
            return;
        pairs.Sort();
        var along = Direction(paragraph);
        foreach (var (start, end) in pairs)
        {
            bool foundAlong = false, foundAgainst = false;
            for (var i = start + 1; i < end; i++)
            {
                if (Strong(types[i]) is { } inside)
                {
                    foundAlong |= inside == along;
                    foundAgainst |= inside != along;
                }
            }
            if (!foundAlong && !foundAgainst)
                continue;
            var direction = along;
            if (!foundAlong)
            {
                var before = along;
                for (var i = start - 1; i >= 0; i--)
                {
                    if (Strong(types[i]) is { } strong)
                    {
                        before = strong;
                        break;
                    }
                }
                direction = before;
            }
            types[start] = types[end] = direction;
            // Marks on a bracket go with it.
            for (var i = end + 1; i < types.Length && classes[i] == BidiClass.Mark; i++)
                types[i] = direction;
        }
    }

    static void ResolveNeutral(BidiClass[] types, byte paragraph)
    {
        for (var i = 0; i < types.Length; i++)
        {
            if (types[i] != BidiClass.Neutral)
                continue;
            var end = i;
            while (end < types.Length && types[end] == BidiClass.Neutral)
                end++;
            var before = i > 0 ? Strong(types[i - 1]) : Direction(paragraph);
            var after = end < types.Length ? Strong(types[end]) : Direction(paragraph);
            types.AsSpan(i, end - i).Fill(before == after ? before!.Value : Direction(paragraph));
            i = end - 1;
        }
    }

    /// <summary>The direction that a resolved character lends to its neighbours; numbers count as right to left.</summary>
    static BidiClass? Strong(BidiClass type) => type switch
    {
        BidiClass.Left => BidiClass.Left,
        BidiClass.Neutral => null,
        _ => BidiClass.Right,
    };
}
