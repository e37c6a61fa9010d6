/*
 * Checks what FontLibrary makes of a text: the order of its letters, its line breaks, how it
 * shrinks or is cut to a TextFit, and its links, markup, ink and memory. The tests lay a text out
 * and measure the layout, often by its size or by where CaretAt puts the caret, from which Lines
 * tells the lines. Font libraries write to _log, where some tests look for complaints about fonts
 * and tags.
 */
using System.Text;
using Fieldmark.Engine.Text;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Engine.Tests.Text;

public sealed class TextLayoutTests : IDisposable
{
    static readonly TextStyle Style = new() { Size = 40 };

    readonly StringWriter _log = new();
    readonly FontLibrary _fonts;

    public TextLayoutTests() => _fonts = new FontLibrary(new EngineLogger(_log));

    public void Dispose() => _fonts.Dispose();

    /// <summary>
    /// Rebuilds what is seen from the carets alone, by sorting letters and digits by the X of the
    /// caret before them. The unit added or taken away moves that point into the letter, so that
    /// two letters whose carets share a border still sort rightly. The places of spaces and signs
    /// aren't checked.
    /// </summary>
    [Theory]
    [InlineData("player אבג won", "player גבא won")]
    [InlineData("vs אבג (12) now", "vs 12 גבא now")]
    [InlineData("אבג 3:2 דהו", "והד 32 גבא")]
    [InlineData("ab (אב) cd (גד 5)", "ab בא cd 5 דג")]
    [InlineData("אב -5% גד", "דג 5 בא")]
    [InlineData("קול 1, מדהים 2", "2 םיהדמ 1 לוק")]
    // A direction override in a name must not turn what follows it.
    [InlineData("ab\u202Ecd", "abcd")]
    public void Letters_are_seen_in_the_order_in_which_they_are_read(string text, string seen)
    {
        var layout = _fonts.Layout(text, Style, plain: true);

        // The caret before a letter that is read from the right stands at its right edge.
        var order = Enumerable.Range(0, text.Length).Where(i => char.IsLetterOrDigit(text[i]))
            .OrderBy(i => layout.CaretAt(i).X + (text[i] is >= 'א' and <= 'ת' ? -1 : 1));

        Assert.Equal(seen.Replace(" ", ""), string.Concat(order.Select(i => text[i])));
    }

    [Theory]
    [InlineData("「中村選手」が、ゴールを決めた。（本当っ！）すごいシュートだ…と「監督」は言った。", "」、。）っーュ！…", "「（")]
    [InlineData("She scored (twice), in 2–1 and 10:30, for $5.00 or 100% of “Łódź”, well-played!", "),–:.%”!", "(“$–")]
    public void Lines_never_begin_or_end_with_what_belongs_to_the_other_side(string text, string notFirst, string notLast)
    {
        var widths = Enumerable.Range(0, 80).Select(i => 260f + i * 9);
        // At a SmallestScale of 1 the text can't shrink, so each width from 260 to 971 has to be
        // met by breaking lines.
        foreach (var lines in widths.Select(w => Lines(text, new TextFit(w) { SmallestScale = 1 })))
        {
            Assert.Equal(text, string.Concat(lines));
            Assert.All(lines.Skip(1), l => Assert.DoesNotContain(l[0], notFirst));
            // A space stays at the end of the line that it closes, so it is taken off to reach the
            // last visible sign. The next check needs it left on: "scored " may end a line, "scor"
            // may not.
            Assert.All(lines.SkipLast(1), l => Assert.DoesNotContain(l.TrimEnd()[^1], notLast));
            Assert.All(lines.SkipLast(1), l => Assert.False(char.IsAsciiLetterOrDigit(l[^1]), $"A word was broken after \"{l}\"."));
        }
    }

    [Fact]
    public void A_text_shrinks_a_little_and_then_ends_early()
    {
        const string text = "Championship play-off";
        var natural = _fonts.Layout(text, Style).Size;
        var line = new TextFit(natural.Width) { Wrap = false };

        var whole = _fonts.Layout(text, Style, line);
        var shrunk = _fonts.Layout(text, Style, line with { Width = natural.Width * 0.9f });
        // Half the width would need a scale of 0.5, but shrinking stops at 0.8 and the rest is
        // cut. Were the text 400 wide, 360 of room would give a scale of about 0.9, and 200 would
        // give 0.8 with 160 to 200 filled.
        var cut = _fonts.Layout(text, Style, line with { Width = natural.Width * 0.5f });
        var filled = _fonts.Layout(text, Style with { Size = 400 }, line with { SmallestScale = 0.05f });

        Assert.Equal((1, false), (whole.Scale, whole.IsCut));
        Assert.InRange(shrunk.Scale, 0.88f, 0.9f);
        Assert.False(shrunk.IsCut);
        Assert.Equal((0.8f, true), (cut.Scale, cut.IsCut));
        Assert.InRange(cut.Size.Width, natural.Width * 0.4f, natural.Width * 0.5f);
        Assert.InRange(filled.Size.Width, natural.Width * 0.95f, natural.Width);
    }

    [Fact]
    public void Wrapped_lines_keep_within_their_room_and_their_number()
    {
        const string text = "Draw two cards. Then discard one of them, or give your midfielder two energy until the end of the phase.";
        foreach (var width in Enumerable.Range(3, 20).Select(i => i * 50f))
        {
            var layout = _fonts.Layout(text, Style, new TextFit(width, 150));

            Assert.InRange(layout.Size.Width, 1, width + 0.1f);
            Assert.InRange(layout.Size.Height, 1, 150.1f);
            // The text is laid out again at 32, which is 40 at a scale of 0.8, without a limit in
            // height. Four such lines are expected to go into 150 and five not, so a cut must come
            // exactly when there are more than four.
            Assert.Equal(layout.IsCut, Lines(text, new TextFit(width) { SmallestScale = 1 }, Style with { Size = 32 }).Count > 4);
        }
    }

    [Fact]
    public void A_link_is_found_under_the_pointer()
    {
        var layout = _fonts.Layout(
            "See <link=\"https://example.org/?a=b&name=c\">the whole list of winners</link> now", Style, new TextFit(300));
        var found = new HashSet<string?>();
        for (var y = 1f; y < layout.Size.Height; y += 10)
        {
            for (var x = 1f; x < 300; x += 5)
                found.Add(layout.LinkAt(x, y));
        }

        Assert.Equal([null, "https://example.org/?a=b&name=c"], found);
        Assert.Null(layout.LinkAt(1, 1));
        Assert.Null(layout.LinkAt(-5, 900));
    }

    [Fact]
    public void The_gap_in_a_large_number_is_narrow_in_every_font()
    {
        Assert.All([FontFamily.Dela, FontFamily.ExtraCondensed, FontFamily.Condensed, FontFamily.CondensedBold], family =>
        {
            float Width(string text) => _fonts.Layout(text, Style with { Family = family }, plain: true).Size.Width;
            // The gap is what the narrow space adds to the five digits: at size 40 at least 4.8
            // units, and at most half a zero.
            Assert.InRange(Width("18\u202f000") - Width("18000"), 0.12f * Style.Size, Width("0") * 0.5f);
        });
    }

    [Fact]
    public void The_gap_in_a_large_number_opens_no_font_of_another_script()
    {
        var folder = Directory.CreateTempSubdirectory("fonts-");
        // Only fonts without "noto" in their path are copied. If the gap needed one of the others,
        // the library would name it as missing and the log would not stay empty.
        foreach (var file in Directory.EnumerateFiles(Content.Path("fonts")).Where(file => !file.Contains("noto")))
            File.Copy(file, Path.Join(folder.FullName, Path.GetFileName(file)));
        using (var fonts = new FontLibrary(new EngineLogger(_log), folder.FullName))
            fonts.Layout("18\u202f000", Style with { Family = FontFamily.ExtraCondensed });
        folder.Delete(recursive: true);

        Assert.Empty(_log.ToString());
    }

    [Fact]
    public void Markup_counts_only_where_it_is_meant()
    {
        Assert.Equal(Width("ABC"), Width("<uppercase>a<color=#ff0000>b</color></uppercase><b></b><color=red>C</color>"), 0.01f);
        Assert.Equal(Width("ab") * 2, Width("<size=200%>ab</size>"), 0.01f);
        // An unknown tag and a lone < are shown as they are written, so both ways of reading must
        // come out equally wide. This call also causes the log line that is looked for below.
        Assert.Equal(Width("1 < 2 <i>"), Width("1 < 2 <i>", plain: true), 0.01f);
        Assert.True(Width("<b>a</b>", plain: true) > Width("<b>a</b>") * 3);
        Assert.Equal(2, _fonts.Layout("a<br>b", Style).LineCount);
        Assert.Contains("Unknown tag \"i\"", _log.ToString());

        float Width(string text, bool plain = false) => _fonts.Layout(text, Style, plain: plain).Size.Width;
    }

    [Theory]
    [InlineData(30, 0.5f)]
    [InlineData(42, 0.5f)]
    [InlineData(64, 0.5f)]
    [InlineData(30, 1)]
    [InlineData(42, 2)]
    public void A_word_has_as_much_ink_in_dark_letters_as_in_bright_ones(float size, float scale)
    {
        var bright = InkOf(SKColors.White, SKColors.Black);
        Assert.All([0x00, 0x1d, 0x60, 0xa0, 0xd0], grey => Assert.InRange(
            InkOf(new SKColor((byte)grey, (byte)grey, (byte)grey), grey < 0x80 ? SKColors.White : SKColors.Black) / bright, 0.95, 1.05));

        double InkOf(SKColor ink, SKColor ground)
        {
            using var bitmap = new SKBitmap(400, 200);
            using var canvas = new SKCanvas(bitmap);
            canvas.Clear(ground);
            canvas.Scale(scale);
            _fonts.Layout("Season", Style with { Size = size }).Draw(canvas, 8, 8, ink);
            // Adds up how far each pixel has gone from ground to ink. For black on white a pixel
            // of 51 counts (51 - 255) / (0 - 255) = 0.8, and so does one of 204 for white on
            // black. Greys have equal channels, so green is enough.
            return bitmap.Pixels.Sum(pixel => (pixel.Green - ground.Green) / (double)(ink.Green - ground.Green));
        }
    }

    [Fact]
    public void An_unchanged_text_costs_no_memory()
    {
        using var surface = SKSurface.Create(new SKImageInfo(300, 300));
        var canvas = surface.Canvas;
        var fit = new TextFit(250) { Align = TextAlign.Centre };
        void Frame()
        {
            var layout = _fonts.Layout("<b>12</b> : <link=a>34</link> 日本", Style, fit);
            layout.Draw(canvas, 10, layout.Size.Height, SKColors.Red);
        }
        // Fifty frames may allocate before the count begins; the hundred after it may not, though
        // each asks for the layout again.
        for (var i = 0; i < 50; i++)
            Frame();

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Frame();

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Missing_and_broken_fonts_are_named_and_replaced()
    {
        var folder = Directory.CreateTempSubdirectory();
        File.WriteAllText(Path.Combine(folder.FullName, "dela-gothic-one.ttf"), "not a font");
        // The folder holds nothing but a broken file here, and a text must still get a height. The
        // next library finds one real font, which has to stand in for Dela.
        using (var fonts = new FontLibrary(new EngineLogger(_log), folder.FullName))
            Assert.True(fonts.Layout("nothing at all", Style).Size.Height > 0);
        File.Copy(Content.Path("fonts", "noto-sans-sc-700.ttf"), Path.Combine(folder.FullName, "noto-sans-sc-700.ttf"));
        using (var fonts = new FontLibrary(new EngineLogger(_log), folder.FullName))
            Assert.True(fonts.Layout("Goal", Style with { Family = FontFamily.Dela }).Size.Width > 50);
        folder.Delete(true);

        Assert.Contains("Font \"dela-gothic-one\" can't be used.", _log.ToString());
        Assert.Contains("Font \"sofia-sans-condensed-700-latin\" can't be used.", _log.ToString());
    }

    [Fact]
    public void Whatever_players_and_servers_write_can_be_shown()
    {
        string[] pieces =
        [
            "<", ">", "</", "<b>", "</b>", "<size=", "<size=-3>", "<size=1e30%>", "<size=>", "<color=#12>", "<sprite>", "<sprite name=>",
            "<link>", "</link>",
            "<uppercase>", "<br/>", "=", "\"", "\n", "\r\n", "\t", "\0", " ", "\u200D", "\u0301", "\uD83D", "\uDE00", "👩‍👩‍👧", "ß",
            "مرحبا", "(", "]", "12", "日本、",
            "word", "\u202E", "\u2028", "ﷺ", "\uFFFC", "…",
        ];
        using var surface = SKSurface.Create(new SKImageInfo(50, 50));
        var random = new Random(7);
        for (var i = 0; i < 3000; i++)
        {
            var text = string.Concat(Enumerable.Range(0, random.Next(12)).Select(_ => pieces[random.Next(pieces.Length)]));
            // One time in three there is no limit; else the room may be as small as 0. With no
            // pieces the text is empty, and even then its height must be above 0.
            var fit = new TextFit(random.Next(3) == 0 ? null : random.Next(200), random.Next(3) == 0 ? null : random.Next(120))
            {
                MaxLines = random.Next(3),
                Wrap = random.Next(3) > 0,
                Align = (TextAlign)random.Next(3),
            };
            var layout = _fonts.Layout(text, Style, fit, random.Next(2) == 0);
            layout.Draw(surface.Canvas, 0, 0);
            layout.CaretAt(layout.IndexAt(random.Next(100), random.Next(100)));

            Assert.True(float.IsFinite(layout.Size.Width) && layout.Size.Height > 0, text);
        }
    }

    /// <summary>The text's lines as they are seen, told from where the caret stands.</summary>
    List<string> Lines(string text, TextFit fit, TextStyle? style = null)
    {
        // Laid out as plain, so that each index means the same letter in the text and in the
        // layout. A new line starts whenever the caret's Y changes; -1 makes the first letter open
        // the first line, and an empty text gives no lines.
        var layout = _fonts.Layout(text, style ?? Style, fit, plain: true);
        var lines = new List<StringBuilder>();
        var last = -1f;
        for (var i = 0; i < text.Length; i++)
        {
            var y = layout.CaretAt(i).Y;
            if (y != last)
                lines.Add(new StringBuilder());
            last = y;
            lines[^1].Append(text[i]);
        }
        return [.. lines.Select(l => l.ToString())];
    }
}
