/*
 * Draws and packs 60 cards of each tier, takes the median of a tier, and reports the greatest
 * median of each kind of work. The two figures may thus come from different tiers. All drawing
 * goes to one bitmap, so that making it is not in the times.
 */
using System.Diagnostics;
using Fieldmark.Art;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>How long one core takes for a card's picture at its full size, in the tier that takes longest.</summary>
static class CardPictureBench
{
    [Benchmark("card-picture", "card-picture-png")]
    public static void Run()
    {
        using var bitmap = new SKBitmap((int)CardLayout.Width, (int)CardLayout.Height);
        using var canvas = new SKCanvas(bitmap);
        double draw = 0, pack = 0;
        for (var tier = 1; tier <= CardFacts.FirstSpecialTier + 2; tier++)
        {
            // Cards differ within a tier too: one in five has 25 copies, and clubs, positions and
            // seasons go round.
            var cards = Enumerable.Range(0, 60).Select(i => new CardFacts(
                $"CARD_{tier}_{i}", "Toni", $"Bench{i}", Club.All[i % Club.All.Count].Name, (FieldPosition)(1 + i % 4), tier,
                Copies: i % 5 == 0 ? 25 : 0, Season: 1 + i % 3)).ToArray();
            draw = Math.Max(draw, Median(cards, card => CardPicture.Draw(canvas, card)));
            pack = Math.Max(pack, Median(cards, card => LivePictures.Png(PictureKind.Character, card.Id, card)));
        }
        Measure.Report("card-picture", draw, "ms");
        Measure.Report("card-picture-png", pack, "ms");
    }

    /// <summary>
    /// The sequence is lazy, so the work runs while Measure.Median reads it.
    /// </summary>
    static double Median(CardFacts[] cards, Action<CardFacts> work) => Measure.Median(cards.Select(card =>
    {
        var start = Stopwatch.GetTimestamp();
        work(card);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }));
}
