/*
 * Turns a source string into a finished TextLayout in a fixed sequence: read the markup, find
 * directions and possible breaks, shape, fit, place. Each step works on what the one before left
 * in the fields, so the order can't change and an instance can serve only one call at a time.
 * Fitting tries several scales by dividing the room instead of shaping again, and leaves its last
 * attempt in the list of lines for placing to use. The glyph list only grows during a call:
 * ellipses and pieces reshaped at a line break are appended, so glyph indices noted earlier stay
 * valid.
 */
using System.Globalization;
using System.Text;
using HarfBuzzSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Fieldmark.Engine.Text;

/// <summary>
/// Lays texts out: reads the markup, shapes runs of one font, direction and script, breaks lines, and puts every letter in its
/// place. It measures in parts of the text's size until it draws, so that shrinking needs no new shaping.
/// </summary>
sealed class Typesetter(FontLibrary fonts) : IDisposable
{
    /// <summary>The gap in large numbers. In some fonts it would tear them apart, and in others hardly be seen.</summary>
    const char NarrowGap = '\u202f';

    /// <summary>
    /// Bounds for the advance of the gap, as parts of the size: a font whose gap is 0.05 wide gets
    /// 0.13, one with 0.25 gets 0.2.
    /// </summary>
    const float LeastGap = 0.13f, MostGap = 0.2f;

    const char Ellipsis = '…';

    /// <summary>Side of an inline icon's square, as a part of the size of the letters beside it.</summary>
    const float IconSize = 1.05f;

    readonly Markup _markup = new(fonts);
    readonly Buffer _buffer = new();
    readonly List<Glyph> _glyphs = [];
    readonly List<Item> _items = [];
    /// <summary>
    /// Holds the result of the latest call of Fits, whatever scale that tried.
    /// </summary>
    readonly List<Line> _lines = [];
    /// <summary>
    /// End leaves out the line feed, and Level is the direction of the paragraph as a whole.
    /// </summary>
    readonly List<(int Start, int End, byte Level)> _paragraphs = [];
    /// <summary>
    /// The pieces of one line lie side by side, in the order in which they are seen, and the lines
    /// follow each other.
    /// </summary>
    readonly List<Piece> _pieces = [];

    string _text = "";
    TextStyle _style = new();
    /// <summary>
    /// These arrays are indexed by UTF-16 position in the whole text, not in a paragraph. They may
    /// be longer than the text and then hold leftovers behind its end.
    /// </summary>
    byte[] _levels = [];
    /// <summary>
    /// True where a line may begin, so the break lies before that character.
    /// </summary>
    bool[] _breaks = [];
    // Width of what begins at a character: 0 for the further characters of a cluster.
    float[] _widths = [];
    /// <summary>
    /// True where a cluster or an item begins. A ligature such as "fi" is one cluster: its second
    /// letter has width 0 and no start, so no line is broken there.
    /// </summary>
    bool[] _starts = [];

    public TextLayout Set(string source, TextStyle style, TextFit fit, bool plain)
    {
        _style = style;
        _text = _markup.Read(source, style, plain);
        _glyphs.Clear();
        _items.Clear();
        FindDirectionsAndBreaks();
        Shape();
        var (scale, isCut) = Fit(fit);
        return Place(fit, scale, isCut, plain);
    }

    void FindDirectionsAndBreaks()
    {
        var length = _text.Length;
        // The arrays are replaced together, so they share one length. Doubling covers length + 1
        // for a text of one character or more, and 64 covers the empty text.
        if (_levels.Length < length + 1)
        {
            var room = Math.Max(64, length * 2);
            (_levels, _breaks, _widths, _starts) = (new byte[room], new bool[room], new float[room], new bool[room]);
        }
        // Shaping adds to the widths and only ever sets starts to true, so what an earlier text
        // left here would be counted again.
        _widths.AsSpan(0, length).Clear();
        _starts.AsSpan(0, length).Clear();

        var lineClasses = new LineClass[length];
        var bidiClasses = new BidiClass[length];
        for (var i = 0; i < length;)
        {
            var character = CharacterAt(i);
            var (line, bidi) = CharacterClasses.Of(character);
            // Both halves of a surrogate pair get the class of their character, which keeps these
            // arrays in step with the positions in the text.
            for (var end = i + character.Utf16SequenceLength; i < end; i++)
                (lineClasses[i], bidiClasses[i]) = (line, bidi);
        }

        _paragraphs.Clear();
        // Running up to and including the length gives an empty text one paragraph, and "a\n" two:
        // 0 to 1, and the empty 2 to 2. Later steps rely on there being at least one.
        for (var start = 0; start <= length;)
        {
            var end = _text.IndexOf('\n', start);
            if (end < 0)
                end = length;
            var part = _text.AsSpan(start, end - start);
            LineBreaks.Find(part, lineClasses.AsSpan(start, part.Length), _breaks.AsSpan(start, part.Length));
            var level = Bidi.Resolve(part, bidiClasses.AsSpan(start, part.Length), _levels.AsSpan(start, part.Length));
            _paragraphs.Add((start, end, level));
            start = end + 1;
        }
    }

    /// <summary>
    /// The index must be where a character begins, since GetRuneAt throws inside a surrogate pair.
    /// That is why the loops step by Utf16SequenceLength.
    /// </summary>
    Rune CharacterAt(int index) => Rune.GetRuneAt(_text, index);

    /// <summary>Cuts the text where font, style, script or direction change, and shapes each piece.</summary>
    void Shape()
    {
        // Positions only rise from paragraph to paragraph, so the run is carried on and never
        // searched for again. The runs must be ordered by their start, with at least one present.
        var run = 0;
        var runs = _markup.Runs;
        foreach (var (first, last, _) in _paragraphs)
        {
            // A new paragraph starts without an open item, so no item reaches across a line feed.
            Item? open = null;
            var eastAsianEnd = first;
            FontFile? eastAsianFont = null;
            for (var i = first; i < last;)
            {
                while (run + 1 < runs.Count && runs[run + 1].Start <= i)
                    run++;
                var style = runs[run].Style;
                var character = CharacterAt(i);
                var end = i + character.Utf16SequenceLength;
                var script = UnicodeFunctions.Default.GetScript(character.Value);
                var family = style.Family ?? _style.Family;
                // The first case that matches wins. A combining mark, or a shared character such
                // as a space in right-to-left text, stays in the open font if that has it, because
                // a change of font would end the item and shape the two apart.
                FontFile? font;
                if (style.Icon != null)
                    font = null;
                else if (IsEastAsian(character, script))
                {
                    // One search serves the whole stretch, so that its characters don't come from
                    // a mixture of fonts. It ends at the next run, which may ask for another
                    // family.
                    if (i >= eastAsianEnd)
                        (eastAsianEnd, eastAsianFont) =
                            FindEastAsian(family, i, run + 1 < runs.Count ? Math.Min(runs[run + 1].Start, last) : last);
                    // When no single font has the whole stretch, each character finds its own.
                    font = eastAsianFont ?? fonts.Find(family, character);
                }
                // A font that lacks the gap makes one of its space. Looking for it in all others would open many megabytes of them.
                else if (IsInvisible(character) || character.Value == NarrowGap)
                    font = open?.Font ?? fonts.First(family);
                else if (open?.Font != null && (script == Script.Inherited || script == Script.Common && _levels[i] % 2 == 1)
                    && open.Font.Has(character))
                    font = open.Font;
                else
                    font = fonts.Find(family, character);

                var neutral = script == Script.Common || script == Script.Inherited;
                // Styles are records and compare by value, so neighbouring runs that look the same
                // share an item. Characters without a script of their own join either side: in
                // "(Ж" the bracket opens an item without a script, and the letter then makes it
                // Cyrillic. An icon never shares its item.
                if (open != null && open.Font == font && open.Style == style && open.Level == _levels[i] && style.Icon == null
                    && (neutral || open.Script == null || open.Script == script))
                {
                    open.End = end;
                    open.Script ??= neutral ? null : script;
                }
                else
                {
                    // An item can be shaped only when it is closed, as its end and perhaps its
                    // script are unknown until then.
                    if (open != null)
                        Shape(open);
                    open = new Item
                    {
                        Start = i, End = end, Font = font, Style = style, Level = _levels[i], Script = neutral ? null : script,
                    };
                    _items.Add(open);
                }
                i = end;
            }
            if (open != null)
                Shape(open);
        }
    }

    /// <summary>Joiners and the like guide the shaping; no font needs to have them.</summary>
    static bool IsInvisible(Rune character) =>
        Rune.GetUnicodeCategory(character) == UnicodeCategory.Format || character.Value is >= 0xFE00 and <= 0xFE0F;

    /// <summary>
    /// The ranges add punctuation and full-width forms, many of which count as Common: the full
    /// stop U+3002 thus takes the font of the words around it.
    /// </summary>
    static bool IsEastAsian(Rune character, Script script) =>
        script == Script.Han || script == Script.Hiragana || script == Script.Katakana || script == Script.Hangul
        || character.Value is (>= 0x3000 and <= 0x303F) or (>= 0xFF00 and <= 0xFFEF);

    /// <summary>Answers where the Chinese, Japanese or Korean text from here on ends, and the one font that has all of it.</summary>
    (int End, FontFile? Font) FindEastAsian(FontFamily family, int start, int limit)
    {
        // A set, so that a repeated character is looked for once.
        var characters = new HashSet<Rune>();
        var i = start;
        while (i < limit)
        {
            var character = CharacterAt(i);
            if (!IsEastAsian(character, UnicodeFunctions.Default.GetScript(character.Value)))
                break;
            characters.Add(character);
            i += character.Utf16SequenceLength;
        }
        return (i, fonts.FindForAll(family, characters));
    }

    /// <summary>Shapes an item and notes the width of each of its clusters.</summary>
    void Shape(Item item)
    {
        item.FirstGlyph = _glyphs.Count;
        if (item.Style.Icon != null)
            _widths[item.Start] = IconSize * item.Style.Scale;
        else
        {
            Shape(item, _text, item.Start, item.End);
            // Widths are summed because a cluster can have several glyphs, such as a letter and
            // its mark.
            for (var i = item.FirstGlyph; i < _glyphs.Count; i++)
                _widths[_glyphs[i].Cluster] += _glyphs[i].Advance;
        }
        item.GlyphCount = _glyphs.Count - item.FirstGlyph;
        // Marked apart from the glyphs, since an icon or an item without a font has none and a
        // line may still begin there.
        _starts[item.Start] = true;
        for (var i = item.FirstGlyph; i < _glyphs.Count; i++)
            _starts[_glyphs[i].Cluster] = true;
    }

    /// <summary>Adds the glyphs for a part of a text, seen in its surroundings, since Arabic letters join across colours.</summary>
    void Shape(Item item, string text, int start, int end)
    {
        // Without a font nothing is added, and these characters take no width.
        if (item.Font == null)
            return;
        _buffer.ClearContents();
        // Passing the whole text with a range lets HarfBuzz see the neighbours, and makes the
        // clusters count from the start of the text, as the arrays here do.
        _buffer.AddUtf16(text.AsSpan(), start, end - start);
        _buffer.Direction = item.Level % 2 == 1 ? Direction.RightToLeft : Direction.LeftToRight;
        if (item.Script is { } script)
            _buffer.Script = script;
        _buffer.Language = item.Script == HarfBuzzSharp.Script.Cyrillic ? fonts.Cyrillic : fonts.ShapingLanguage;
        // Fills in only what is still unset, which is the script of an item that has nothing but
        // neutral characters. The direction must be set before, or it would be guessed too.
        _buffer.GuessSegmentProperties();
        item.Font.Shaper.Shape(_buffer);

        // From font units to parts of the text's size: an advance of 500 at 1000 units per em, in
        // a run of scale 0.5 and a font of scale 1, becomes 0.25.
        var scale = item.Style.Scale * item.Font.Scale / item.Font.UnitsPerEm;
        var infos = _buffer.GetGlyphInfoSpan();
        var positions = _buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            var advance = positions[i].XAdvance * scale;
            if (text[(int)infos[i].Cluster] == NarrowGap)
                advance = Math.Clamp(advance, LeastGap * item.Style.Scale, MostGap * item.Style.Scale);
            // The flag says that a break before this glyph's cluster would change the shapes
            // beside it; Part acts on it.
            _glyphs.Add(new Glyph(
                (ushort)infos[i].Codepoint, (int)infos[i].Cluster, advance, positions[i].XOffset * scale, positions[i].YOffset * scale,
                infos[i].GlyphFlags.HasFlag(GlyphFlags.UnsafeToBreak)));
        }
    }

    /// <summary>Finds the largest scale at which the text fits; at the smallest allowed one it is cut if it has to be.</summary>
    (float Scale, bool IsCut) Fit(TextFit fit)
    {
        if (Fits(fit, 1))
            return (1, false);
        var smallest = Math.Clamp(fit.SmallestScale, 0.05f, 1);
        if (smallest < 1 && Fits(fit, smallest))
        {
            float low = smallest, high = 1;
            // Ten halvings narrow the range from 0.8 to 1 down to about 0.0002. The lower bound is
            // at each step a scale that was seen to fit.
            for (var i = 0; i < 10; i++)
            {
                var middle = (low + high) / 2;
                if (Fits(fit, middle))
                    low = middle;
                else
                    high = middle;
            }
            // The last attempt may have been one that failed, so the lines are broken once more at
            // the scale that is returned.
            Fits(fit, low);
            return (low, false);
        }
        Fits(fit, smallest);
        return (smallest, Cut(fit, smallest));
    }

    /// <summary>
    /// The width in parts of the scaled size, to be compared with the unscaled widths: 720 at size
    /// 36 is 20, and at scale 0.8 it is 25. The small extra lets a line that fills its room exactly
    /// pass in spite of rounding.
    /// </summary>
    float Limit(TextFit fit, float scale) =>
        fit.Width is { } width ? Math.Max(width, 0) / (_style.Size * scale) + 0.001f : float.PositiveInfinity;

    /// <summary>Breaks the text into lines and tells whether they lie within their room without a broken word.</summary>
    bool Fits(TextFit fit, float scale)
    {
        _lines.Clear();
        var limit = Limit(fit, scale);
        var whole = true;
        foreach (var (first, last, level) in _paragraphs)
        {
            // The latest place after the line's start where it may break; -1 while there is none.
            int start = first, possible = -1;
            var width = 0f;
            for (var i = first; i < last; i++)
            {
                if (_breaks[i] && i > start)
                    possible = i;
                // A space may pass the edge, since AddLine drops it from the line's end. Asking
                // for i > start keeps at least one cluster on each line, so the loop always moves
                // on.
                if (fit.Wrap && width + _widths[i] > limit && i > start && _starts[i] && _text[i] != ' ')
                {
                    if (possible < 0)
                        whole = false;
                    // Without a possible break the word itself is split here, which counts as not
                    // fitting and makes Fit try a smaller scale first.
                    var end = possible < 0 ? i : possible;
                    AddLine(start, end, level);
                    (start, possible, width) = (end, -1, 0);
                    // Goes back to the break so that what follows it is measured again for the new
                    // line. With "aaa bbb", letters of width 1 and a limit of 5, the second b is
                    // too much; the line ends at 4 and measuring resumes at the first b.
                    i = end - 1;
                    continue;
                }
                width += _widths[i];
            }
            // Also reached for an empty paragraph, which gives a blank line its height.
            AddLine(start, last, level);
        }
        // Catches lines that could not be broken: those without wrapping, and a single cluster
        // wider than the room.
        foreach (var line in _lines)
            whole &= line.Width <= limit;
        return whole && _lines.Count <= MostLines(fit, scale);
    }

    void AddLine(int start, int end, byte level)
    {
        // Spaces at the end neither count in the width nor shift a centred or right-aligned line,
        // so End can lie before the start of the next line.
        while (end > start && _text[end - 1] == ' ')
            end--;
        var width = 0f;
        for (var i = start; i < end; i++)
            width += _widths[i];
        _lines.Add(new Line(start, end, width, LargestIn(start, end), level, false));
    }

    /// <summary>
    /// The largest run decides the height of its line: one run of scale 1.5 makes it half as high
    /// again. A line without items counts as 1.
    /// </summary>
    float LargestIn(int start, int end)
    {
        var largest = 0f;
        foreach (var item in _items)
        {
            if (item.Start < end && item.End > start)
                largest = Math.Max(largest, item.Style.Scale);
        }
        return largest == 0 ? 1 : largest;
    }

    /// <summary>
    /// How many of the present lines may stay. At size 36 and line height 1.15 a line takes 41.4,
    /// so a height of 100 holds two (82.8) and not a third (124.2).
    /// </summary>
    int MostLines(TextFit fit, float scale)
    {
        var most = fit.MaxLines > 0 ? fit.MaxLines : int.MaxValue;
        if (fit.Height is not { } height)
            return most;
        var lines = 0;
        var used = 0f;
        foreach (var line in _lines)
        {
            used += line.Scale * _style.LineHeight * _style.Size * scale;
            // A single line may stand out of its box a little, as capitals and figures still fit in.
            if (lines > 0 && used > height + 0.01f)
                break;
            lines++;
        }
        return Math.Min(most, lines);
    }

    /// <summary>Ends the text with an ellipsis where its room ends.</summary>
    bool Cut(TextFit fit, float scale)
    {
        var most = MostLines(fit, scale);
        var limit = Limit(fit, scale);
        var isCut = _lines.Count > most;
        if (isCut)
            _lines.RemoveRange(most, _lines.Count - most);
        for (var i = 0; i < _lines.Count; i++)
        {
            // The last line that stays gets an ellipsis even if it is narrow enough, because text
            // was dropped after it.
            var goesOn = isCut && i == _lines.Count - 1;
            if (!goesOn && _lines[i].Width <= limit)
                continue;
            _lines[i] = CutLine(_lines[i], goesOn, limit);
            isCut = true;
        }
        return isCut;
    }

    Line CutLine(Line line, bool goesOn, float limit)
    {
        var last = line.End;
        // When text was dropped, the line may take more than it had after wrapping, up to its
        // paragraph's end, so that part of the next word can fill the room before the ellipsis.
        if (goesOn)
        {
            foreach (var paragraph in _paragraphs)
            {
                if (paragraph.Start <= line.Start && paragraph.End >= line.End)
                    last = paragraph.End;
            }
        }
        var room = limit - EllipsisWidth(StyleAt(line.Start));
        var width = 0f;
        var end = line.Start;
        for (var i = line.Start; i <= last; i++)
        {
            // The end moves only to where a cluster begins, so none is split. With letters of 0.5,
            // a limit of 3 and an ellipsis of 1, the room is 2 and four letters stay. If not even
            // one fits, only the ellipsis is left.
            if (i == last || _starts[i])
                end = i;
            if (i == last || width + _widths[i] > room)
                break;
            width += _widths[i];
        }
        while (end > line.Start && _text[end - 1] is ' ' or ',')
            end--;
        // Width still has the old measure here; Order replaces it and counts the ellipsis in.
        return line with { End = end, IsCut = true };
    }

    RunStyle StyleAt(int index)
    {
        var runs = _markup.Runs;
        var run = 0;
        while (run + 1 < runs.Count && runs[run + 1].Start <= index)
            run++;
        return runs[run].Style;
    }

    float EllipsisWidth(RunStyle style)
    {
        var item = ShapeEllipsis(style, 0);
        return WidthOf(item.FirstGlyph, item.GlyphCount);
    }

    Item ShapeEllipsis(RunStyle style, byte level)
    {
        // With its icon kept, the style would make Place draw that picture again instead of the
        // ellipsis. A link is kept, so the ellipsis belongs to it.
        style = style with { Icon = null };
        var font = fonts.Find(style.Family ?? _style.Family, new Rune(Ellipsis));
        // Start and End stay 0, by which Place knows that no character stands behind this item. It
        // is not put into the list of items, so no line picks it up as text.
        var item = new Item { Font = font, Style = style, Level = level, FirstGlyph = _glyphs.Count };
        Shape(item, Ellipsis.ToString(), 0, 1);
        item.GlyphCount = _glyphs.Count - item.FirstGlyph;
        return item;
    }

    TextLayout Place(TextFit fit, float scale, bool isCut, bool plain)
    {
        var size = _style.Size * scale;
        var capHeight = fonts.First(_style.Family)?.CapHeight ?? 0.7f;
        // One more than the characters, for the caret behind the last one.
        var carets = plain ? new SKPoint[_text.Length + 1] : [];
        var icons = new List<TextLayout.Icon>();
        var links = new List<TextLayout.Region>();
        using var letters = new LetterCollector();

        _pieces.Clear();
        var widest = 0f;
        for (var i = 0; i < _lines.Count; i++)
        {
            // Lines are ordered and measured before any is placed, since without a given width the
            // widest one sets the alignment.
            _lines[i] = Order(_lines[i]);
            widest = Math.Max(widest, _lines[i].Width);
        }

        var top = 0f;
        var next = 0;
        foreach (var line in _lines)
        {
            var height = line.Scale * _style.LineHeight * size;
            // Puts the capitals in the middle: with a height of 41.4 and capitals of 25.2 the
            // baseline is at 33.3, which leaves 8.1 above and below them.
            var baseline = top + (height + capHeight * line.Scale * size) / 2;
            var middle = top + height / 2;
            var free = (fit.Width ?? widest * size) - line.Width * size;
            var x = fit.Align switch { TextAlign.Left => 0, TextAlign.Centre => free / 2, _ => free };
            // The start is set after the end, so it wins on an empty line where both are the same
            // index. Both come before the glyphs, whose own carets replace them.
            SetCaret(line.End, x + (line.Level == 1 ? 0 : line.Width * size));
            SetCaret(line.Start, x + (line.Level == 1 ? line.Width * size : 0));
            for (var end = next + line.Pieces; next < end; next++)
            {
                var piece = _pieces[next];
                var item = piece.Item;
                var start = x;
                var colour = item.Style.Colour;
                if (item.Style.Icon is { } name)
                {
                    icons.Add(
                        MakeIcon(name, colour, x, baseline - capHeight * item.Style.Scale * size / 2, IconSize * item.Style.Scale * size));
                    x += piece.Width * size;
                }
                else if (item.Font != null)
                {
                    for (var i = piece.FirstGlyph; i < piece.FirstGlyph + piece.GlyphCount; i++)
                    {
                        // HarfBuzz gives glyphs from left to right even for right-to-left text, so
                        // x only grows, and the caret before such a letter is at its right edge.
                        var glyph = _glyphs[i];
                        // An ellipsis stands for no character.
                        if (item.End > 0)
                            SetCaret(glyph.Cluster, item.Level % 2 == 1 ? x + glyph.Advance * size : x);
                        // Glyph offsets point upwards while the canvas counts downwards, hence the
                        // minus.
                        letters.Add(glyph.Id, new SKPoint(x + glyph.X * size, baseline - glyph.Y * size));
                        x += glyph.Advance * size;
                    }
                    letters.EndRun(item.Font, item.Style.Scale * item.Font.Scale * size, colour);
                }
                // Each piece has its own region as high as the line, so a link that wraps or
                // changes style has several with the same id.
                if (item.Style.Link is { } link)
                    links.Add(new(new SKRect(start, top, x, top + height), link, colour, baseline + size * 0.1f, size * 0.06f));
            }
            top += height;

            void SetCaret(int index, float at)
            {
                if (plain)
                    carets[index] = new SKPoint(at, middle);
            }
        }
        // Characters that share a cluster, and spaces at the end of a line, have the caret of the one before.
        for (var i = 1; i < carets.Length; i++)
        {
            // A caret that was set lies half a line down, so a point of 0, 0 means that none was.
            // Going forwards lets one caret fill a whole row of gaps.
            if (carets[i] == default)
                carets[i] = carets[i - 1];
        }
        return new TextLayout(fonts, _style)
        {
            Size = new SKSize(widest * size, top),
            LineCount = _lines.Count,
            Scale = scale,
            IsCut = isCut,
            Parts = letters.Build(),
            Icons = [.. icons],
            Links = [.. links],
            Carets = carets,
        };
    }

    /// <summary>Adds the pieces of a line in the order in which they are seen, and measures them.</summary>
    Line Order(Line line)
    {
        var first = _pieces.Count;
        foreach (var item in _items)
        {
            int start = Math.Max(item.Start, line.Start), end = Math.Min(item.End, line.End);
            if (start < end)
                _pieces.Add(Part(item, start, end));
        }
        if (line.IsCut)
        {
            // It takes the look of the last character kept but the direction of the paragraph, so
            // that it ends up at the left in right-to-left text.
            var ellipsis = ShapeEllipsis(StyleAt(Math.Max(line.Start, line.End - 1)), line.Level);
            _pieces.Add(new Piece(ellipsis, ellipsis.FirstGlyph, ellipsis.GlyphCount, WidthOf(ellipsis.FirstGlyph, ellipsis.GlyphCount)));
        }
        var count = _pieces.Count - first;
        if (count == 0)
            return line with { Width = 0, Pieces = 0 };

        var width = 0f;
        var highest = 0;
        for (var i = first; i < _pieces.Count; i++)
        {
            width += _pieces[i].Width;
            highest = Math.Max(highest, _pieces[i].Item.Level);
        }
        // The reordering rule of the Unicode bidirectional algorithm: from the highest level down
        // to 1, each stretch of at least that level is turned round. Pieces A B C D with levels 0
        // 1 2 1 become A D C B. Glyphs inside a piece are in visual order already.
        for (var level = highest; level > 0; level--)
        {
            for (var i = first; i < _pieces.Count; i++)
            {
                var end = i;
                while (end < _pieces.Count && _pieces[end].Item.Level >= level)
                    end++;
                if (end > i + 1)
                    _pieces.Reverse(i, end - i);
                i = Math.Max(i, end);
            }
        }
        return line with { Width = width, Pieces = count };
    }

    Piece Part(Item item, int start, int end)
    {
        if (item.Style.Icon != null)
            return new Piece(item, 0, 0, _widths[item.Start]);
        int first = -1, count = 0;
        var safe = true;
        for (var i = item.FirstGlyph; i < item.FirstGlyph + item.GlyphCount; i++)
        {
            var glyph = _glyphs[i];
            // Only a cut inside the item matters, not its own ends. If an item from 0 to 10 is cut
            // at 5 and the glyph at 5 is flagged, both halves are shaped anew.
            safe &= !glyph.JoinsPrevious || (glyph.Cluster != start || start == item.Start) && (glyph.Cluster != end || end == item.End);
            if (glyph.Cluster < start || glyph.Cluster >= end)
                continue;
            first = first < 0 ? i : first;
            count++;
        }
        if (!safe)
        {
            // Letters that were joined across the break look different at the end of a line.
            first = _glyphs.Count;
            Shape(item, _text, start, end);
            count = _glyphs.Count - first;
        }
        // Without glyphs first is still -1, which is no valid index; the count of 0 then gives a
        // width of 0.
        return new Piece(item, Math.Max(first, 0), count, WidthOf(first, count));
    }

    float WidthOf(int first, int count)
    {
        var width = 0f;
        for (var i = first; i < first + count; i++)
            width += _glyphs[i].Advance;
        return width;
    }

    TextLayout.Icon MakeIcon(string name, SKColor? colour, float x, float middle, float side)
    {
        var icon = fonts.Icons?.Invoke(name);
        if (icon == null)
        {
            fonts.Report("icon", name, "A frame stands in its place.");
            var inner = side * 0.6f;
            using var frame = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
            // The even-odd fill makes the inner square a hole: a side of 10 gives a frame 6 wide
            // with an edge of 1.
            frame.AddRect(SKRect.Create(x + side * 0.2f, middle - inner / 2, inner, inner));
            frame.AddRect(SKRect.Create(x + side * 0.3f, middle - inner / 3, inner * 2 / 3, inner * 2 / 3));
            return new(frame.Detach(), colour);
        }
        var scale = side / icon.Square;
        // Transform changes a path in place, so it works on a copy and leaves the icon's own
        // outline as it was for its next use.
        var path = new SKPath(icon.Path);
        path.Transform(SKMatrix.CreateScaleTranslation(scale, scale, x, middle - side / 2));
        return new(path, icon.Colour ?? colour);
    }

    /// <summary>
    /// Frees HarfBuzz's native memory. The font library was handed in and is left alone.
    /// </summary>
    public void Dispose() => _buffer.Dispose();

    /// <summary>A piece of text of one font, style, script and direction.</summary>
    sealed class Item
    {
        /// <summary>
        /// Start and End are positions in the text, with End exclusive; the other two give the
        /// item's range in the glyph list, without pieces that were reshaped later.
        /// </summary>
        public int Start, End, FirstGlyph, GlyphCount;
        public FontFile? Font;
        public required RunStyle Style;
        public Script? Script;
        public byte Level;
    }

    readonly record struct Glyph(ushort Id, int Cluster, float Advance, float X, float Y, bool JoinsPrevious);

    /// <summary>
    /// Width is in parts of the text's size, Scale is that of the largest run, and Pieces is 0
    /// until Order has counted them.
    /// </summary>
    readonly record struct Line(int Start, int End, float Width, float Scale, byte Level, bool IsCut, int Pieces = 0);

    readonly record struct Piece(Item Item, int FirstGlyph, int GlyphCount, float Width);
}
