/*
 * Derives 600 cards from their index alone, so each run judges the same ones. The first test
 * renders every card several times in Faults, compares the pictures pixel by pixel and lists what
 * is wrong; if anything is, it also saves a sheet of the faulty cards. The others check which
 * figures show a ball in a duel, and that a surname keeps clear of the card's edges. Render and
 * Parts supply the pixels for this.
 */
using System.Collections.Concurrent;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Art.Tests;

/// <summary>Six hundred cards are drawn and measured: what goes wrong in one of a hundred would otherwise reach a player first.</summary>
public class GeneratedCardsTests
{
    // A third of the full size shows every fault and takes a ninth of the time.
    const int Width = 210, Height = 294;

    static readonly string[] FirstNames = ["Dario", "Ama", "Tobi", "Ines", "Kaito", "Noor", "Luka", "Sefa", "Milo", "Rui", "Yara",
        "Odo", "Marisol", "Bram", "Wanjiru"];
    static readonly string[] Surnames = ["Venn", "Quillard", "Marrash", "Valcour", "Oh", "Kallaranta", "Tressider-Marlowby",
        "Estivar", "Wierzbołska", "Ng", "Müller", "Þórsdóttir"];

    /// <summary>
    /// Card 181, for example, is CARD_01_00181, Ama Quillardz, tier 2: 181 % 12 is 1 for surname
    /// and tier, and 181 % 26 is 25, which adds the z. The query is lazy, so each use builds the
    /// cards anew.
    /// </summary>
    static IEnumerable<CardFacts> Cards => Enumerable.Range(0, 600).Select(i => new CardFacts(
        $"CARD_{i % 3:00}_{i:00000}", FirstNames[i % FirstNames.Length],
        Surnames[i % Surnames.Length] + (i >= 180 ? (char)('a' + i % 26) : ""),
        Club.All[i * 7 % Club.All.Count].Name, (FieldPosition)(1 + i / 3 % 4), 1 + i % 12,
        Copies: i % 11 == 0 ? 25 : i % 13 == 0 ? 1 : 0, HasAbility: i % 2 == 0));

    [Fact]
    public void Every_card_shows_a_whole_footballer_with_a_face_and_a_shirt_that_stands_out()
    {
        // Many threads add to it at once and in no fixed order, hence the bag here and the sorting
        // by ID below.
        var faults = new ConcurrentBag<(CardFacts Card, string Fault)>();
        Parallel.ForEach(Cards, card =>
        {
            foreach (var fault in Faults(card))
                faults.Add((card, fault));
        });

        var sorted = faults.OrderBy(fault => fault.Card.Id).ToArray();
        if (sorted.Length > 0)
        {
            // Ten columns and six rows hold the sixty cards that Take lets through. A card with
            // several faults is drawn once.
            using var sheet = new Sheet("sheet-faults", 16 + 10 * (Width + 16), 16 + 6 * (Height + 16));
            foreach (var (card, _) in sorted.DistinctBy(fault => fault.Card).Take(60))
                sheet.Add(Width, Height, CardLayout.Width, canvas => CardPicture.Draw(canvas, card));
        }
        Assert.True(
            sorted.Length == 0,
            string.Join('\n', sorted.Select(fault =>
                $"{fault.Card.Id} {fault.Card.Footballer.Pose} tier {fault.Card.Tier} {fault.Card.Club}: {fault.Fault}")));
    }

    [Fact]
    public void In_a_duel_the_attacker_has_the_ball_in_sight_and_of_the_others_only_a_goalkeeper()
    {
        Assert.All(Cards, card =>
        {
            Assert.True(ShowsBall(card, attacks: true), $"{card.Id} attacks without a ball");
            Assert.Equal(card.Position == FieldPosition.Goalkeeper, ShowsBall(card, attacks: false));
        });

        static bool ShowsBall(CardFacts card, bool attacks)
        {
            var footballer = Casting.InDuel(card, attacks);
            // The pattern covers the four poses together, and the ball is needed with any of them.
            return footballer.Ball != null && footballer.Pose is Pose.Strike or Pose.Volley or Pose.Header or Pose.Save;
        }
    }

    [Theory]
    [InlineData("Ng")]
    [InlineData("Valcour")]
    [InlineData("Þórsdóttir")]
    [InlineData("Tressider-Marlowby-Estivar")]
    public void A_name_in_gold_stays_inside_the_frame(string surname)
    {
        // Both pictures get the same card and null for the footballer, so the pixels that differ
        // are those of the surname.
        var card = Cards.First(card => card.IsPoster) with { Surname = surname };
        var named = Render(card, null);
        var nameless = Render(card with { Surname = "" }, null);
        var changed = Enumerable.Range(0, named.Length).Where(i => named[i] != nameless[i]).ToArray();
        // Without this, a name that is barely drawn could pass the checks of the margins.
        Assert.True(changed.Length > 300, "the name is hardly seen");
        // The index modulo Width is the column, divided by Width the row. Columns 7 to 202 are
        // allowed, which leaves seven free on either side, and rows 177 to 286.
        Assert.InRange(changed.Min(i => i % Width), 7, Width);
        Assert.InRange(changed.Max(i => i % Width), 0, Width - 8);
        Assert.InRange(changed.Min(i => i / Width), Height * 0.6, Height);
        Assert.InRange(changed.Max(i => i / Width), 0, Height - 8);
    }

    static IEnumerable<string> Faults(CardFacts card)
    {
        // Two pictures that differ in nothing but the dyes show how much is seen of what was dyed.
        var look = card.Footballer;
        // The real picture is for judging contrast, the ground shows where the footballer doesn't
        // cover, and the two dyed ones tell which part of him a pixel belongs to.
        var picture = Render(card, look);
        var ground = Render(card, null);
        var one = Render(card, Dyed(look, SKColors.Cyan, SKColors.Yellow, openMouth: true));
        var other = Render(card, Dyed(look, SKColors.Magenta, SKColors.Blue, openMouth: false));
        int mouth = 0, forehead = 0, area = 0, edge = 0, lost = 0;
        // The margin of 4 keeps the neighbours, which lie 3 pixels away, inside the picture.
        for (var y = 4; y < Height - 4; y++)
            for (var x = 4; x < Width - 4; x++)
            {
                var here = y * Width + x;
                var (a, b) = (one[here], other[here]);
                if (a == b)
                    continue;
                // Yellow against blue is the headband. It must be asked for first, since its red
                // and green fall together, which the mouth's test would accept too. On the shirt,
                // cyan against magenta, red rises while green falls, so that product is negative.
                if (a.Red - b.Red > 100 && b.Blue - a.Blue > 100)
                    forehead++;
                else if ((a.Red - b.Red) * (a.Green - b.Green) > 400)
                    mouth++;
                else if (b.Red - a.Red > 100 && a.Green - b.Green > 100)
                {
                    area++;
                    foreach (var beside in (ReadOnlySpan<int>)[here - 3, here + 3, here - 3 * Width, here + 3 * Width])
                    {
                        // A neighbour that differs from the ground belongs to the footballer, so
                        // only the outline counts. One pixel may count for up to four neighbours.
                        if (picture[beside] != ground[beside])
                            continue;
                        edge++;
                        if (Inks.Distance(picture[here], picture[beside]) < 0.09f)
                            lost++;
                    }
                }
            }
        if (mouth < 25 || forehead < 65)
            yield return $"of the face only {mouth} pixels of the mouth and {forehead} of the forehead are seen";
        if (area < 1800)
            yield return $"only {area} pixels of the shirt are seen";
        // Without an edge both sides are 0 and the message with its division isn't reached. With
        // an edge of 200, 31 lost are too many and are reported as 15 %.
        if (lost > edge * 0.15)
            yield return $"{100 * lost / edge} % of the shirt's edge cannot be told from the ground";

        // The ball goes first, since one in the air would count as a piece of its own.
        var parts = Parts(look with { Ball = null });
        if (parts != 1)
            yield return $"the footballer is in {parts} pieces";
    }

    /// <summary>
    /// A plain pattern lets the dye cover what another pattern would give a second colour.
    /// </summary>
    static Footballer Dyed(Footballer look, SKColor shirt, SKColor headband, bool openMouth) =>
        look with { Kit = look.Kit with { Shirt = shirt, Pattern = KitPattern.Plain }, Headband = headband, OpenMouth = openMouth };

    static SKColor[] Render(CardFacts card, Footballer? footballer)
    {
        using var bitmap = new SKBitmap(Width, Height);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Scale(Width / CardLayout.Width);
            CardPicture.Draw(canvas, card, footballer);
        }
        return bitmap.Pixels;
    }

    /// <summary>How many separate pieces a footballer without a ball is drawn in.</summary>
    static int Parts(Footballer footballer)
    {
        // With the origin in the middle and a scale of 0.25, the picture shows 480 units to each
        // side of it.
        const int size = 240;
        using var bitmap = new SKBitmap(size, size);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Translate(size / 2, size / 2);
            canvas.Scale(0.25f);
            footballer.Draw(canvas);
        }
        // Faint pixels are left out, so that soft edges don't join pieces that are apart.
        var solid = bitmap.Pixels.Select(pixel => pixel.Alpha > 100).ToArray();
        var parts = 0;
        var open = new Stack<int>();
        for (var start = 0; start < solid.Length; start++)
        {
            if (!solid[start])
                continue;
            var pixels = 0;
            open.Push(start);
            // A pixel is cleared as soon as it is pushed, here and below, so none is counted twice
            // and the search ends.
            solid[start] = false;
            while (open.TryPop(out var at))
            {
                pixels++;
                foreach (var next in (ReadOnlySpan<int>)[at - 1, at + 1, at - size, at + size])
                {
                    if (next < 0 || next >= solid.Length || !solid[next])
                        continue;
                    solid[next] = false;
                    open.Push(next);
                }
            }
            if (pixels > 12) // a stud of a boot may stand alone
                parts++;
        }
        return parts;
    }
}
