/*
 * Lays out one page of texts from top to bottom, saves it as a picture and then checks a few
 * numbers. Show handles each text: it lays it out, draws a panel as high as the layout, puts the
 * text on it and moves the shared y down for the next. The constructor gives the font library two
 * icons, which the sprite tags in the texts name.
 */
using Fieldmark.Engine.Text;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Engine.Tests.Text;

/// <summary>Draws texts as players see them, for somebody to look at, and checks what a machine can see of it.</summary>
public sealed class TextPictureTests : IDisposable
{
    const string Mixed =
        "<b>Half-time in Łódź</b>: Müller, <color=#FFD447>Дмитро Шевченко</color> and <color=#45B8F0>Νίκος Παπαδόπουλος</color> lead "
        + "<sprite=\"goal\"> 2–1. 日本代表の「中村選手」が、ゴールを決めた。 <b>손흥민 선수</b>가 득점했습니다! 张伟（队长）传球给李娜。 "
        + "قال <color=#FF8A6B>محمد صلاح</color> (رقم 11): «هدف رائع» — 3 <sprite=energy> left. "
        + "<link=\"https://example.org/rules\">Read the rules</link>, <size=130%>bigger</size> or <uppercase>louder</uppercase>.";

    static readonly SKColor Ink = SKColor.Parse("#1d1029"), Panel = SKColor.Parse("#3a2050"), Chalk = SKColor.Parse("#f7f3fa");

    readonly StringWriter _log = new();
    readonly FontLibrary _fonts;

    public TextPictureTests()
    {
        var ball = new SKPathBuilder();
        ball.AddCircle(50, 50, 42);
        var goal = ball.Detach();
        var energy = SKPath.ParseSvgPathData("M60 4 20 56h24l-6 40 42-54H55z");
        // A name that is neither goal nor energy gives null, which sprite=nope in the last text
        // tries out.
        _fonts = new FontLibrary(new EngineLogger(_log))
        {
            Icons = name => name switch
            {
                "goal" => new TextIcon(goal, 100),
                "energy" => new TextIcon(energy, 100, SKColor.Parse("#FFD447")),
                _ => null,
            },
        };
    }

    public void Dispose() => _fonts.Dispose();

    [Fact]
    public void A_paragraph_in_every_script_with_every_kind_of_run()
    {
        using var surface = SKSurface.Create(new SKImageInfo(1080, 1920));
        var canvas = surface.Canvas;
        canvas.Clear(Panel);
        var body = new TextStyle { Size = 42, Colour = Chalk };
        var y = 40f;

        var whole = Show(Mixed, body, new TextFit(1000));
        // The same text with a fifth less height than it took, so that it has to shrink or be cut,
        // and then with three lines at most.
        Show(Mixed, body, new TextFit(1000, whole.Size.Height * 0.8f));
        var cut = Show(Mixed, body, new TextFit(1000) { MaxLines = 3 });
        var title = new TextStyle { Family = FontFamily.Dela, Size = 84, Colour = SKColor.Parse("#FFD447"), LineHeight = 1 };
        Show("Goal! Гол! Γκολ! ゴール", title, new TextFit(1000));
        Show("골! 进球! هدف!", title, new TextFit(1000) { Align = TextAlign.Centre });
        var surname = new TextStyle { Family = FontFamily.ExtraCondensed, Size = 64, Colour = Chalk, LineHeight = 1 };
        Show("PAPADOPOULOS-WÓJCICKA 髙橋 10 <3", surname, new TextFit(1000) { Align = TextAlign.Right });

        // Scripts that we ship no font for, direction marks and garbage: whatever comes out, nothing fails.
        Show(
            "สวัสดี שלום नमस्ते 🙂👍🏽🇩🇪 e\u0301 \u202Eabc \uD800 <unknown>x</unknown> <b>open <color=nothing>y</b></b> <sprite=nope> <",
            body, new TextFit(1000));

        using var picture = surface.Snapshot();
        // Saved before the checks, so that there is a picture to look at when one of them fails.
        Pictures.Save(picture, "text-paragraph");
        Assert.Equal(1, whole.Scale);
        Assert.True(cut.IsCut && cut.LineCount == 3);
        // The library's complaint about a font that can't be used begins with this word, so no
        // text on the page may have caused one.
        Assert.DoesNotContain("Font", _log.ToString());

        TextLayout Show(string text, TextStyle style, TextFit fit)
        {
            var layout = _fonts.Layout(text, style, fit);
            using var frame = new SKPaint { Color = Ink.WithAlpha(110) };
            canvas.DrawRect(40, y, 1000, layout.Size.Height, frame);
            layout.Draw(canvas, 40, y);
            // y belongs to the test itself, so the order of the Show calls is the order on the
            // page, with 24 between two texts.
            y += layout.Size.Height + 24;
            return layout;
        }
    }
}
