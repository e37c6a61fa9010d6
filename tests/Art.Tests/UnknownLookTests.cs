/*
 * Draws footballers, cards, live pictures and icons with values that no table knows, and checks
 * that something plain appears. Drawing goes to bitmaps in memory, and each test is content if no
 * call throws, unless it also looks at pixels, outlines or log lines. The tests share one log
 * list, which most drawing calls get as their callback; the number of lines in it matters as much
 * as their words.
 */
using SkiaSharp;
using Xunit;

namespace Fieldmark.Art.Tests;

/// <summary>
/// Data from a newer server may name things that this version cannot draw: a player then sees something plain, not an error.
/// </summary>
public class UnknownLookTests
{
    /// <summary>
    /// xUnit makes a new instance for each test, so the list starts empty; a test that checks two
    /// calls in turn must clear it in between.
    /// </summary>
    readonly List<string> _log = [];

    [Fact]
    public void Unknown_values_give_a_plain_footballer_and_one_line()
    {
        // Each value lies outside its range or enum. Motion is the same as in the plain
        // footballer, so it cannot cause a difference.
        var strange = new Footballer
        {
            Kit = Club.All[0].Kit with { Pattern = (KitPattern)99 },
            Pose = (Pose)77, Hair = (Hair)(-1), Beard = (Beard)12, Skin = 40, HairColour = -3, Build = float.NaN, Number = 1234,
                Motion = int.MinValue,
        };
        var plain = new Footballer { Kit = Club.All[0].Kit, Pose = Pose.Proud, Skin = 2, Motion = int.MinValue };
        // Both drawings write to the same log. The single line below therefore shows that the
        // plain one logs nothing and that all the odd values of the other share one line.
        Assert.Equal(Draw(plain), Draw(strange));
        var line = Assert.Single(_log);
        Assert.Contains("pose 77", line);
        Assert.Contains("skin 40", line);
    }

    [Fact]
    public void Unknown_clubs_and_cards_are_drawn_and_named()
    {
        var card = new CardFacts("CARD", "", "", "Nowhere Rovers", (FieldPosition)9, -4, -1);
        CardPicture.Draw(Canvas(), card, _log.Add);
        Assert.Contains("Nowhere Rovers", Assert.Single(_log));

        _log.Clear();
        LivePictures.Draw(Canvas(), PictureKind.Character, "CARD_404", log: _log.Add);
        Assert.Contains("CARD_404", Assert.Single(_log));
    }

    [Fact]
    public void Every_picture_can_be_drawn_for_an_id_with_a_large_number()
    {
        // Arithmetic on a number close to int.MaxValue can overflow and turn negative, and a
        // negative remainder would be a bad index. Nothing is compared here: the test fails only
        // if a drawing throws.
        foreach (var kind in Enum.GetValues<PictureKind>().Except([PictureKind.Character, PictureKind.Portrait]))
            foreach (var number in (int[])[1_500_000_000, int.MaxValue])
                LivePictures.Draw(Canvas(), kind, $"new-{number}");
    }

    [Fact]
    public void Every_icon_has_an_outline_inside_its_square()
    {
        Assert.All(Icons.Names, name =>
        {
            var bounds = Icons.Path(name).TightBounds;
            // One unit of overhang is allowed on each side. The width also catches an empty path,
            // whose bounds are zero.
            Assert.True(
                bounds is { Left: >= -1, Top: >= -1, Right: <= Icons.Size + 1, Bottom: <= Icons.Size + 1, Width: > 20 },
                $"{name} {bounds}");
        });
        // Same asks for the very object, so an unknown name gives the shared question mark and not
        // a copy of it.
        Assert.Same(Icons.Path("question"), Icons.Path("no-such-icon", _log.Add));
        Assert.Contains("no-such-icon", Assert.Single(_log));
        Assert.All(Club.All, club => Assert.True(club.Crest.Charge is null || Icons.Has(club.Crest.Charge), club.Name));
        Assert.All(Enumerable.Range(0, 200).Select(i => Club.Make($"Club {i}")), club =>
            Assert.True(club.Crest.Charge is null || Icons.Has(club.Crest.Charge), club.Crest.Charge));
    }

    SKColor[] Draw(Footballer footballer)
    {
        using var bitmap = new SKBitmap(200, 200);
        using var canvas = new SKCanvas(bitmap);
        // The move comes before the scale, so it counts in pixels and puts the origin in the
        // middle. At 0.2 the 100 pixels on each side then show 500 units.
        canvas.Translate(100, 100);
        canvas.Scale(0.2f);
        footballer.Draw(canvas, _log.Add);
        return bitmap.Pixels;
    }

    static SKCanvas Canvas() => new(new SKBitmap(630, 880));
}
