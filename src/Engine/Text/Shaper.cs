using System.Globalization;
using System.Text;
using HarfBuzzSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Fieldmark.Engine.Text;

/// <summary>
/// Turns the characters of a text into glyphs. All widths are parts of the text's size, so that it can shrink without being
/// shaped again.
/// </summary>
sealed class Shaper(FontLibrary fonts) : IDisposable
{
    /// <summary>Side of an inline icon's square, as a part of the size of the letters beside it.</summary>
    public const float IconSize = 1.05f;

    const string Ellipsis = "…";

    readonly Buffer _buffer = new();
    string _text = "";
    TextStyle _style = new();
    IReadOnlyList<(int Start, RunStyle Style)> _runs = [];
    float[] _widths = [];
    bool[] _starts = [];

    public List<Glyph> Glyphs { get; } = [];

    /// <summary>The pieces of the text in reading order.</summary>
    public List<Item> Items { get; } = [];

    /// <summary>Width of the cluster that begins at each character; 0 for the others.</summary>
    public ReadOnlySpan<float> Widths => _widths;

    /// <summary>Where a cluster begins: nothing else may be taken apart.</summary>
    public ReadOnlySpan<bool> Starts => _starts;

    public void Begin(string text, TextStyle style, IReadOnlyList<(int Start, RunStyle Style)> runs)
    {
        (_text, _style, _runs) = (text, style, runs);
        Glyphs.Clear();
        Items.Clear();
        if (_widths.Length < text.Length)
            (_widths, _starts) = (new float[text.Length * 2], new bool[text.Length * 2]);
        _widths.AsSpan(0, text.Length).Clear();
        _starts.AsSpan(0, text.Length).Clear();
    }

    /// <summary>Cuts a paragraph where font, style, script or direction change, and shapes each piece.</summary>
    public void Shape(int first, int last, ReadOnlySpan<byte> levels)
    {
        Item? open = null;
        var run = RunAt(first);
        // Where the present Chinese, Japanese or Korean words end, and the one font that has them all.
        var (eastAsianEnd, eastAsianFont) = (first, (FontFile?)null);
        for (var i = first; i < last;)
        {
            while (run + 1 < _runs.Count && _runs[run + 1].Start <= i)
                run++;
            var style = _runs[run].Style;
            var character = Rune.GetRuneAt(_text, i);
            var script = UnicodeFunctions.Default.GetScript(character.Value);
            var isNeutral = script == Script.Common || script == Script.Inherited;
            var level = levels[i - first];

            FontFile? font = null;
            if (style.Icon == null)
            {
                var family = style.Family ?? _style.Family;
                if (IsEastAsian(character, script))
                {
                    if (i >= eastAsianEnd)
                        (eastAsianEnd, eastAsianFont) = FindEastAsian(family, i, run + 1 < _runs.Count ? Math.Min(_runs[run + 1].Start, last) : last);
                    font = eastAsianFont;
                }
                else if (IsInvisible(character))
                    font = open?.Font ?? fonts.First(family);
                else if (script == Script.Inherited || script == Script.Common && level % 2 == 1)
                    font = open?.Font?.Has(character) == true ? open.Font : null;
                font ??= fonts.Find(family, character);
            }

            if (open == null || open.Font != font || open.Style != style || open.Level != level || style.Icon != null
                || !isNeutral && open.Script != null && open.Script != script)
            {
                Finish(open);
                open = new Item { Start = i, Font = font, Style = style, Level = level };
                Items.Add(open);
            }
            i += character.Utf16SequenceLength;
            open.End = i;
            if (!isNeutral)
                open.Script = script;
        }
        Finish(open);
    }

    /// <summary>The glyphs for the part of an item that stands on one line.</summary>
    public Piece Part(Item item, int start, int end)
    {
        if (item.Style.Icon != null)
            return new Piece(item, 0, 0, _widths[item.Start]);
        int first = -1, count = 0;
        var isTorn = false;
        for (var i = item.FirstGlyph; i < item.FirstGlyph + item.GlyphCount; i++)
        {
            var glyph = Glyphs[i];
            isTorn |= glyph.JoinsPrevious && (glyph.Cluster == start && start > item.Start || glyph.Cluster == end);
            if (glyph.Cluster < start || glyph.Cluster >= end)
                continue;
            first = first < 0 ? i : first;
            count++;
        }
        // Letters that were joined across the break look different at the end of a line.
        return isTorn ? Add(item, _text, start, end) : new Piece(item, Math.Max(first, 0), count, WidthOf(first, count));
    }

    /// <summary>An ellipsis that looks like the text at this place.</summary>
    public Piece EllipsisAt(int index, byte level)
    {
        var style = _runs[RunAt(index)].Style with { Icon = null };
        var font = fonts.Find(style.Family ?? _style.Family, Rune.GetRuneAt(Ellipsis, 0));
        return Add(new Item { Font = font, Style = style, Level = level }, Ellipsis, 0, Ellipsis.Length);
    }

    int RunAt(int index)
    {
        var run = 0;
        while (run + 1 < _runs.Count && _runs[run + 1].Start <= index)
            run++;
        return run;
    }

    /// <summary>Joiners and the like guide the shaping; no font needs to have them.</summary>
    static bool IsInvisible(Rune character) =>
        Rune.GetUnicodeCategory(character) == UnicodeCategory.Format || character.Value is >= 0xFE00 and <= 0xFE0F;

    static bool IsEastAsian(Rune character, Script script) =>
        script == Script.Han || script == Script.Hiragana || script == Script.Katakana || script == Script.Hangul
        || character.Value is (>= 0x3000 and <= 0x303F) or (>= 0xFF00 and <= 0xFFEF);

    (int End, FontFile? Font) FindEastAsian(FontFamily family, int start, int limit)
    {
        var characters = new HashSet<Rune>();
        var end = start;
        while (end < limit)
        {
            var character = Rune.GetRuneAt(_text, end);
            if (!IsEastAsian(character, UnicodeFunctions.Default.GetScript(character.Value)))
                break;
            characters.Add(character);
            end += character.Utf16SequenceLength;
        }
        return (end, fonts.FindForAll(family, characters));
    }

    /// <summary>Shapes an item that is complete, and notes the width of each of its clusters.</summary>
    void Finish(Item? item)
    {
        if (item == null)
            return;
        _starts[item.Start] = true;
        if (item.Style.Icon != null)
        {
            _widths[item.Start] = IconSize * item.Style.Scale;
            return;
        }
        (_, item.FirstGlyph, item.GlyphCount, _) = Add(item, _text, item.Start, item.End);
        for (var i = item.FirstGlyph; i < Glyphs.Count; i++)
        {
            _starts[Glyphs[i].Cluster] = true;
            _widths[Glyphs[i].Cluster] += Glyphs[i].Advance;
        }
    }

    /// <summary>Adds the glyphs for a part of a text, seen in its surroundings, since Arabic letters join across colours.</summary>
    Piece Add(Item item, string text, int start, int end)
    {
        var first = Glyphs.Count;
        if (item.Font == null)
            return new Piece(item, first, 0, 0);
        _buffer.ClearContents();
        _buffer.AddUtf16(text.AsSpan(), start, end - start);
        _buffer.Direction = item.Level % 2 == 1 ? Direction.RightToLeft : Direction.LeftToRight;
        if (item.Script is { } script)
            _buffer.Script = script;
        _buffer.Language = item.Script == Script.Cyrillic ? fonts.Cyrillic : fonts.ShapingLanguage;
        _buffer.GuessSegmentProperties();
        item.Font.Shaper.Shape(_buffer);

        var scale = item.Style.Scale * item.Font.Scale / item.Font.UnitsPerEm;
        // Room between joined letters would tear them apart.
        var tracking = item.Level % 2 == 1 ? 0 : _style.Tracking * item.Style.Scale;
        var infos = _buffer.GetGlyphInfoSpan();
        var positions = _buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            var endsCluster = i + 1 == infos.Length || infos[i + 1].Cluster != infos[i].Cluster;
            Glyphs.Add(new Glyph((ushort)infos[i].Codepoint, (int)infos[i].Cluster,
                positions[i].XAdvance * scale + (endsCluster ? tracking : 0), positions[i].XOffset * scale, positions[i].YOffset * scale,
                infos[i].GlyphFlags.HasFlag(GlyphFlags.UnsafeToBreak)));
        }
        return new Piece(item, first, infos.Length, WidthOf(first, infos.Length));
    }

    float WidthOf(int first, int count)
    {
        var width = 0f;
        for (var i = first; i < first + count; i++)
            width += Glyphs[i].Advance;
        return width;
    }

    public void Dispose() => _buffer.Dispose();

    /// <summary>A piece of text of one font, style, script and direction. Odd levels run from right to left.</summary>
    public sealed class Item
    {
        public int Start, End, FirstGlyph, GlyphCount;
        public FontFile? Font;
        public required RunStyle Style;
        public Script? Script;
        public byte Level;
    }

    public readonly record struct Glyph(ushort Id, int Cluster, float Advance, float X, float Y, bool JoinsPrevious);

    /// <summary>The part of an item that stands on one line.</summary>
    public readonly record struct Piece(Item Item, int FirstGlyph, int GlyphCount, float Width);
}
