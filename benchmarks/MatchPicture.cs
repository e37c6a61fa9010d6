/*
 * Draws a match-like frame from images and text layouts that the constructor prepares once, so
 * that a frame costs drawing calls only. Draw paints from back to front: ground, pitch, list,
 * hand, panels; a changed order would change what covers what. The helpers share two paints, and
 * Fill leaves its paint white for the images that follow. Dispose releases images, paints and the
 * font library that was handed in.
 */
using System.Numerics;
using Fieldmark.Art;
using Fieldmark.Client.Kit;
using Fieldmark.Engine.Text;
using Fieldmark.Game.Match.Pitch;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>
/// Something like a match on the screen: 22 cards on the pitch, a hand, two panels, and 120 tiles that scroll behind a clip. This is
/// what it is made of, and how bare drawing calls put it on a canvas; <see cref="MatchScene"/> shows the same through the engine.
/// </summary>
sealed class MatchPicture : IDisposable
{
    public const int PitchCards = 22, Tiles = 120, TileColumns = 6;
    /// <summary>
    /// A step is the tile plus a gap of 16. Six columns take 6 * 166 - 16 = 980 of the list's width
    /// of 996.
    /// </summary>
    public const float TileWidth = 150, TileHeight = 250, TileStepX = 166, TileStepY = 266;
    public static readonly SKRect List = SKRect.Create(42, 1180, 996, 380);

    public static readonly TextStyle Number = Letters.Dela(50), Small = Letters.Figures(40), Name = Letters.Dela(44);

    readonly FontLibrary _fonts;
    readonly SKPaint _fill = new() { IsAntialias = true };
    readonly SKPaint _stroke = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 8 };
    /// <summary>
    /// Mipmaps matter because card images 315 wide are shrunk to 150 in the list.
    /// </summary>
    readonly SKSamplingOptions _sampling = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>
    /// Takes over the font library: Dispose disposes it, so the caller must not use it afterwards.
    /// </summary>
    public MatchPicture(FontLibrary fonts)
    {
        _fonts = fonts;
        for (var i = 0; i < PitchCards; i++)
        {
            var card = new CardFacts(
                $"CARD_01_{i:00000}", "Ama", $"Name{i}", Club.All[i % Club.All.Count].Name, (FieldPosition)(1 + i % 4), 1 + i % 9);
            Portraits.Add(Draw(240, 252, 1, canvas => Portrait.DrawOnPitch(canvas, card)));
            // Half scale fits a drawing of 630 by 880 units into 315 by 440 pixels. The 22 images
            // also serve the tiles and the hand.
            Cards.Add(Draw(315, 440, 0.5f, canvas => CardPicture.Draw(canvas, card)));
        }
        // Index and digit agree, so Numbers[7] shows 7.
        for (var i = 0; i < 10; i++)
            Numbers.Add(fonts.Layout($"{i}", Number, new TextFit(96, 62) { Align = TextAlign.Centre }, true));
        Names = [fonts.Layout("Osric_77", Name, new TextFit(400, 60), true), fonts.Layout("Mirela_K", Name, new TextFit(400, 60), true)];
        for (var i = 0; i < Tiles; i++)
            Counts.Add(fonts.Layout($"x{i % 12}", Small, new TextFit(TileWidth, 40) { Align = TextAlign.Centre }, true));
    }

    public List<SKImage> Portraits { get; } = [];
    public List<SKImage> Cards { get; } = [];
    public List<TextLayout> Numbers { get; } = [];
    public List<TextLayout> Counts { get; } = [];
    public TextLayout[] Names { get; }

    /// <summary>Upper left corner of a card on the pitch.</summary>
    public static Vector2 PlaceOf(int card) => new(330 + card % 5 * 246, 300 + card / 5 * 262);

    /// <summary>
    /// Card 2 is the middle, upright at (540, 1590). Card 0 lies at (148, 1626), since 9 * 4 = 36
    /// lowers it, and is turned by -7.2 degrees.
    /// </summary>
    public static (Vector2 Centre, float Angle) HandPlaceOf(int card) =>
        (new Vector2(540 + (card - 2) * 196, 1590 + 9 * (card - 2) * (card - 2)), 3.6f * (card - 2));

    /// <summary>Bare calls. The cards on the pitch move a little and the list scrolls with the time.</summary>
    public void Draw(SKCanvas canvas, float scroll, float lift)
    {
        canvas.Clear(SKColors.Black);
        // Paired with the last Restore, which brings back the caller's matrix after DrawPitch has
        // replaced it.
        canvas.Save();
        Fill(canvas, new SKRect(0, 0, 1080, 1920), Palette.Ground, 0);
        DrawPitch(canvas, lift);
        DrawList(canvas, scroll);
        for (var i = 0; i < 5; i++)
            DrawHandCard(canvas, i);
        DrawPanel(canvas, 0, Palette.Sky, 0);
        DrawPanel(canvas, 1788, Palette.Flare, 1);
        canvas.Restore();
    }

    void DrawPitch(SKCanvas canvas, float lift)
    {
        var view = PitchView.Look(PitchView.Midfield);
        canvas.SetMatrix((SKMatrix44)view);
        for (var i = 0; i < 14; i++)
            Fill(canvas, SKRect.Create(0, i * 150, 1800, 150), i % 2 == 0 ? Palette.Turf : Palette.TurfDark, 0);
        for (var i = 0; i < PitchCards; i++)
        {
            var place = PlaceOf(i);
            // The left factor applies first: the card moves to its place, 16 + lift above the
            // ground, and is then seen through the view. SetMatrix replaces the previous card's
            // matrix instead of adding to it.
            canvas.SetMatrix((SKMatrix44)(Matrix4x4.CreateTranslation(place.X, place.Y, 16 + lift) * view));
            canvas.DrawImage(Portraits[i], new SKRect(0, 0, 240, 252), _sampling, _fill);
            Fill(canvas, new SKRect(8, 168, 232, 244), Palette.Ink, 22);
            Fill(canvas, SKRect.Create(14, 174, 104, 64), Palette.Chalk, 18);
            // 206 is the middle of both plates, as 168 + 76 / 2 and 174 + 64 / 2 show; taking off
            // half the text height centres the digit.
            Numbers[i % 10].Draw(canvas, 16, 206 - Numbers[i % 10].Size.Height / 2, Palette.Ink);
            Numbers[i * 7 % 10].Draw(canvas, 126, 206 - Numbers[i * 7 % 10].Size.Height / 2, Palette.Chalk);
            Fill(canvas, SKRect.Create(194, 12, 38, 38), Palette.Lamp, 19);
            Fill(canvas, SKRect.Create(194, 56, 38, 38), Palette.Go, 19);
            // The first eleven cards belong to one side, the rest to the other.
            _stroke.Color = i < 11 ? Palette.Sky : Palette.Flare;
            canvas.DrawRoundRect(new SKRect(4, 4, 236, 248), 26, 26, _stroke);
        }
        // Without this, list, hand and panels would be drawn in the last card's perspective.
        canvas.ResetMatrix();
    }

    void DrawList(SKCanvas canvas, float scroll)
    {
        canvas.Save();
        canvas.ClipRect(List, antialias: true);
        for (var i = 0; i < Tiles; i++)
        {
            // Whole-number division gives the row: tile 13 is in row 2, column 1, so it starts at
            // y = 1180 + 532 - scroll and x = 42 + 166 = 208.
            var y = List.Top + i / TileColumns * TileStepY - scroll;
            // Skips tiles wholly outside the list. Unscrolled, row 2 starts at 1712, below the
            // lower edge at 1560, so only 12 of the 120 are drawn.
            if (y > List.Bottom || y + TileHeight < List.Top)
                continue;
            var x = List.Left + i % TileColumns * TileStepX;
            canvas.DrawImage(Cards[i % PitchCards], SKRect.Create(x, y, TileWidth, 210), _sampling, _fill);
            Fill(canvas, SKRect.Create(x + 35, y + 212, 80, 38), Palette.Ink, 19);
            Counts[i].Draw(canvas, x, y + 231 - Counts[i].Size.Height / 2);
        }
        // Ends the clip, which would otherwise cut off the hand and the panels.
        canvas.Restore();
    }

    void DrawHandCard(SKCanvas canvas, int card)
    {
        var (centre, angle) = HandPlaceOf(card);
        canvas.Save();
        canvas.Translate(centre.X, centre.Y);
        canvas.RotateDegrees(angle);
        // Half of 256 by 358, so the card turns about its centre and not about its corner. The
        // numbers below turn with it.
        canvas.Translate(-128, -179);
        canvas.DrawImage(Cards[card], SKRect.Create(256, 358), _sampling, _fill);
        for (var i = 0; i < 4; i++)
            Numbers[(card + i) % 10].Draw(canvas, -14, 20 + i * 60, Palette.Chalk);
        canvas.Restore();
    }

    void DrawPanel(SKCanvas canvas, float y, SKColor side, int player)
    {
        Fill(canvas, SKRect.Create(0, y, 1080, 132), Palette.Ink, 0);
        Fill(canvas, SKRect.Create(0, y, 150, 132), side, 0);
        // Player 0 shows the digits 1 and 4, player 1 the digits 2 and 5, centred at half of the
        // panel's height of 132.
        Numbers[player + 1].Draw(canvas, 27, y + 66 - Numbers[player + 1].Size.Height / 2, Palette.Ink);
        Names[player].Draw(canvas, 176, y + 40 - Names[player].Size.Height / 2);
        Fill(canvas, SKRect.Create(900, y + 12, 160, 108), Palette.Lamp, 54);
        Numbers[player + 4].Draw(canvas, 932, y + 66 - Numbers[player + 4].Size.Height / 2, Palette.Ink);
    }

    void Fill(SKCanvas canvas, SKRect rect, SKColor colour, float radius)
    {
        _fill.Color = colour;
        if (radius > 0)
            canvas.DrawRoundRect(rect, radius, radius, _fill);
        else
            canvas.DrawRect(rect, _fill);
        // Images are drawn with this paint too and take on its opacity, so a translucent colour
        // must not stay behind.
        _fill.Color = SKColors.White;
    }

    static SKImage Draw(int width, int height, float scale, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        surface.Canvas.Scale(scale);
        draw(surface.Canvas);
        // The image outlives the surface, which is disposed here; it belongs to the lists that
        // Dispose goes through.
        return surface.Snapshot();
    }

    public void Dispose()
    {
        foreach (var image in Portraits.Concat(Cards))
            image.Dispose();
        _fill.Dispose();
        _stroke.Dispose();
        _fonts.Dispose();
    }
}
