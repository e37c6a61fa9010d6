using System.Text;
using SkiaSharp;

namespace Fieldmark.Engine.Text;

/// <summary>Lays texts out: breaks them into lines that fit their room, and puts every letter in its place.</summary>
sealed class Typesetter(FontLibrary fonts) : IDisposable
{
    /// <summary>How much of its size a line of capitals and figures really needs in height.</summary>
    const float LetterHeight = 0.8f;

    readonly Markup _markup = new(fonts);
    readonly Shaper _shaper = new(fonts);
    readonly List<Line> _lines = [];
    readonly List<(int Start, int End, byte Level)> _paragraphs = [];
    readonly List<Shaper.Piece> _pieces = [];

    string _text = "";
    TextStyle _style = new();
    TextFit _fit = TextFit.Free;
    bool[] _breaks = [];

    public TextLayout Set(string source, TextStyle style, TextFit fit, bool plain)
    {
        (_style, _fit) = (style, fit);
        _text = _markup.Read(source, style, plain);
        _shaper.Begin(_text, style, _markup.Runs);
        ReadParagraphs();
        var scale = FindScale(out var fits);
        var isCut = !fits && Cut(scale);
        return Place(scale, isCut, plain);
    }

    void ReadParagraphs()
    {
        var length = _text.Length;
        var lineClasses = new LineClass[length];
        var bidiClasses = new BidiClass[length];
        for (var i = 0; i < length;)
        {
            var character = Rune.GetRuneAt(_text, i);
            var (line, bidi) = CharacterClasses.Of(character);
            for (var end = i + character.Utf16SequenceLength; i < end; i++)
                (lineClasses[i], bidiClasses[i]) = (line, bidi);
        }

        if (_breaks.Length < length)
            _breaks = new bool[length * 2];
        var levels = new byte[length];
        _paragraphs.Clear();
        for (var start = 0; start <= length;)
        {
            var end = _text.IndexOf('\n', start);
            if (end < 0)
                end = length;
            var part = _text.AsSpan(start, end - start);
            LineBreaks.Find(part, lineClasses.AsSpan(start, part.Length), _breaks.AsSpan(start, part.Length));
            var level = Bidi.Resolve(part, bidiClasses.AsSpan(start, part.Length), levels.AsSpan(start, part.Length));
            _paragraphs.Add((start, end, level));
            _shaper.Shape(start, end, levels.AsSpan(start, part.Length));
            start = end + 1;
        }
    }

    /// <summary>Finds the largest scale at which the text fits, or the smallest allowed, and leaves the lines that it then has.</summary>
    float FindScale(out bool fits)
    {
        fits = Fits(1);
        var smallest = Math.Clamp(_fit.SmallestScale, 0.05f, 1);
        if (fits || smallest == 1)
            return 1;
        fits = Fits(smallest);
        if (!fits)
            return smallest;
        float low = smallest, high = 1;
        for (var i = 0; i < 10; i++)
        {
            var middle = (low + high) / 2;
            if (Fits(middle))
                low = middle;
            else
                high = middle;
        }
        return Fits(low) ? low : smallest;
    }

    /// <summary>The width of the room, as a part of the text's size.</summary>
    float WidthAt(float scale) => _fit.Width is { } width ? Math.Max(width, 0) / (_style.Size * scale) + 0.001f : float.PositiveInfinity;

    /// <summary>Breaks the text into lines and tells whether they lie within their room without a broken word.</summary>
    bool Fits(float scale)
    {
        _lines.Clear();
        var room = WidthAt(scale);
        var widths = _shaper.Widths;
        var isWhole = true;
        foreach (var (first, last, level) in _paragraphs)
        {
            int start = first, lastBreak = -1;
            var width = 0f;
            for (var i = first; i < last; i++)
            {
                if (_breaks[i] && i > start)
                    lastBreak = i;
                if (_fit.Wrap && width + widths[i] > room && i > start && _shaper.Starts[i] && _text[i] != ' ')
                {
                    isWhole &= lastBreak >= 0;
                    var end = lastBreak >= 0 ? lastBreak : i;
                    AddLine(start, end, level);
                    (start, lastBreak, width) = (end, -1, 0);
                    i = end - 1;
                    continue;
                }
                width += widths[i];
            }
            AddLine(start, last, level);
        }
        foreach (var line in _lines)
            isWhole &= line.Width <= room;
        if (_fit.Height is { } height && _lines[0].Scale * _style.Size * scale * LetterHeight > height)
            return false;
        return isWhole && _lines.Count <= MostLines(scale);
    }

    void AddLine(int start, int end, byte level)
    {
        while (end > start && _text[end - 1] == ' ')
            end--;
        var width = 0f;
        foreach (var part in _shaper.Widths[start..end])
            width += part;
        var largest = 0f;
        foreach (var item in _shaper.Items)
        {
            if (item.Start < end && item.End > start)
                largest = Math.Max(largest, item.Style.Scale);
        }
        _lines.Add(new Line(start, end, width, largest == 0 ? 1 : largest, level, false));
    }

    /// <summary>How many of the present lines there is room for: always one, even if it stands out a little.</summary>
    int MostLines(float scale)
    {
        var most = _fit.MaxLines > 0 ? _fit.MaxLines : int.MaxValue;
        if (_fit.Height is not { } height)
            return most;
        var lines = 0;
        var used = 0f;
        foreach (var line in _lines)
        {
            used += line.Scale * _style.LineHeight * _style.Size * scale;
            if (lines > 0 && used > height + 0.01f)
                break;
            lines++;
        }
        return Math.Min(most, lines);
    }

    /// <summary>Ends the text with an ellipsis where its room ends, and lines that can't wrap where the width does.</summary>
    bool Cut(float scale)
    {
        var most = MostLines(scale);
        var room = WidthAt(scale);
        var isCut = _lines.Count > most;
        if (isCut)
        {
            _lines.RemoveRange(most, _lines.Count - most);
            var last = _lines[^1];
            _lines[^1] = CutLine(last, _paragraphs.Find(p => p.Start <= last.Start && p.End >= last.End).End, room);
        }
        for (var i = 0; i < _lines.Count; i++)
        {
            if (_lines[i].IsCut || _lines[i].Width <= room)
                continue;
            _lines[i] = CutLine(_lines[i], _lines[i].End, room);
            isCut = true;
        }
        return isCut;
    }

    /// <summary>Fills a line with as much of the text up to <paramref name="last"/> as leaves room for an ellipsis.</summary>
    Line CutLine(Line line, int last, float room)
    {
        room -= _shaper.EllipsisAt(line.Start, line.Level).Width;
        var end = line.Start;
        for (var i = line.Start; i < last && room >= _shaper.Widths[i]; i++)
        {
            room -= _shaper.Widths[i];
            if (i + 1 == last || _shaper.Starts[i + 1])
                end = i + 1;
        }
        while (end > line.Start && _text[end - 1] is ' ' or ',')
            end--;
        return line with { End = end, IsCut = true };
    }

    TextLayout Place(float scale, bool isCut, bool plain)
    {
        var size = _style.Size * scale;
        var capHeight = fonts.First(_style.Family)?.CapHeight ?? 0.7f;
        var carets = plain ? new SKPoint[_text.Length + 1] : [];
        var icons = new List<TextLayout.Icon>();
        var links = new List<TextLayout.Region>();
        using var letters = new LetterCollector();

        _pieces.Clear();
        var widest = 0f;
        for (var i = 0; i < _lines.Count; i++)
        {
            _lines[i] = Order(_lines[i]);
            widest = Math.Max(widest, _lines[i].Width);
        }

        var top = 0f;
        var next = 0;
        foreach (var line in _lines)
        {
            var height = line.Scale * _style.LineHeight * size;
            var middle = top + height / 2;
            // Capitals stand in the middle of their line, whatever room a font claims above and below.
            var baseline = middle + capHeight * line.Scale * size / 2;
            var free = (_fit.Width ?? widest * size) - line.Width * size;
            var x = _fit.Align switch { TextAlign.Left => 0, TextAlign.Centre => free / 2, _ => free };
            SetCaret(line.End, x + (line.Level == 1 ? 0 : line.Width * size));
            SetCaret(line.Start, x + (line.Level == 1 ? line.Width * size : 0));
            for (var end = next + line.Pieces; next < end; next++)
            {
                var (item, firstGlyph, glyphCount, width) = _pieces[next];
                var (start, style) = (x, item.Style);
                if (style.Icon is { } name)
                {
                    var side = Shaper.IconSize * style.Scale * size;
                    icons.Add(MakeIcon(name, style.Colour, x, baseline - (capHeight * style.Scale * size + side) / 2, side));
                }
                for (var i = firstGlyph; i < firstGlyph + glyphCount; i++)
                {
                    var glyph = _shaper.Glyphs[i];
                    // An ellipsis belongs to no character.
                    if (item.End > 0)
                        SetCaret(glyph.Cluster, item.Level % 2 == 1 ? x + glyph.Advance * size : x);
                    letters.Add(glyph.Id, new SKPoint(x + glyph.X * size, baseline - glyph.Y * size));
                    x += glyph.Advance * size;
                }
                if (item.Font != null)
                    letters.EndRun(item.Font, style.Scale * item.Font.Scale * size, style.Colour);
                x = start + width * size;
                if (style.Link is { } link)
                    links.Add(new(new SKRect(start, top, x, top + height), link, style.Colour, baseline + size * 0.1f, size * 0.06f));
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
        foreach (var item in _shaper.Items)
        {
            int start = Math.Max(item.Start, line.Start), end = Math.Min(item.End, line.End);
            if (start < end)
                _pieces.Add(_shaper.Part(item, start, end));
        }
        if (line.IsCut)
            _pieces.Add(_shaper.EllipsisAt(Math.Max(line.Start, line.End - 1), line.Level));
        var pieces = _pieces.Count - first;
        if (pieces == 0)
            return line with { Width = 0 };

        var width = 0f;
        var highest = 0;
        for (var i = first; i < _pieces.Count; i++)
        {
            width += _pieces[i].Width;
            highest = Math.Max(highest, _pieces[i].Item.Level);
        }
        // From the innermost level out, each stretch of at least that level is turned around.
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
        // The room after the last letter would push a centred line to the left.
        var last = _pieces[^1].Item;
        if (last.Level % 2 == 0 && last.Font != null)
            width -= _style.Tracking * last.Style.Scale;
        return line with { Width = width, Pieces = pieces };
    }

    TextLayout.Icon MakeIcon(string name, SKColor? colour, float x, float y, float side)
    {
        var icon = fonts.Icons?.Invoke(name);
        if (icon == null)
        {
            fonts.Report("icon", name, "A frame stands in its place.");
            using var frame = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
            frame.AddRect(SKRect.Create(x + side * 0.2f, y + side * 0.2f, side * 0.6f, side * 0.6f));
            frame.AddRect(SKRect.Create(x + side * 0.3f, y + side * 0.3f, side * 0.4f, side * 0.4f));
            return new(frame.Detach(), colour);
        }
        var scale = side / icon.Square;
        var path = new SKPath(icon.Path);
        path.Transform(SKMatrix.CreateScaleTranslation(scale, scale, x, y));
        return new(path, icon.Colour ?? colour);
    }

    public void Dispose() => _shaper.Dispose();

    readonly record struct Line(int Start, int End, float Width, float Scale, byte Level, bool IsCut, int Pieces = 0);
}
