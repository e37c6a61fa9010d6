/*
 * Checks the pictures that LivePictures makes by kind and ID: their size against the format table,
 * their names and entity tags, and that drawing on many threads gives the same bytes. All tests
 * share one immutable sample card and vary it by copies.
 */
using SkiaSharp;
using Xunit;

namespace Fieldmark.Art.Tests;

public class LivePicturesTests
{
    static readonly CardFacts Card = new("CARD_01_00014", "Dario", "Venn", "Averno Tide", FieldPosition.Forward, 1);

    /// <summary>
    /// Read from the enum, so a new kind is tested without a change here.
    /// </summary>
    public static TheoryData<PictureKind> Kinds => [.. Enum.GetValues<PictureKind>()];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_file_has_the_size_that_the_table_promises(PictureKind kind)
    {
        var format = LivePictures.Format(kind);
        Assert.Equal(kind, format.Kind);
        string[] ids = kind switch
        {
            PictureKind.Currency or PictureKind.CurrencyLarge => ["GOLD", "TICKET"],
            PictureKind.Pack => ["PACK_SEASON", "PACK_STAR"],
            _ => ["series-01", "series-02", "series-07", "series-12"],
        };
        var files = ids.Select(id => LivePictures.Png(kind, id, Card)).ToArray();
        using var picture = SKBitmap.Decode(files[0]);
        Assert.Equal((format.Width, format.Height), (picture.Width, picture.Height));
        // The average may lie between half and double the promised bytes: 10,000 would allow 5,000
        // to 20,000.
        Assert.InRange(files.Average(file => file.Length), format.Bytes / 2.0, format.Bytes * 2.0);
    }

    [Fact]
    public void Names_never_meet_and_tags_follow_from_what_is_drawn()
    {
        Assert.Distinct(LivePictures.Formats.Select(format => format.Name("x")));

        var tag = LivePictures.EntityTag(PictureKind.Character, Card.Id, Card);
        // An empty with makes a copy, so the tag has to follow from the card's values.
        Assert.Equal(tag, LivePictures.EntityTag(PictureKind.Character, Card.Id, Card with { }));
        Assert.Distinct(
        [
            tag,
            LivePictures.EntityTag(PictureKind.Character, Card.Id, Card with { Tier = 2 }),
            LivePictures.EntityTag(PictureKind.Character, Card.Id, Card with { Copies = 25 }),
            LivePictures.EntityTag(PictureKind.Character, Card.Id, Card with { HasAbility = true }),
            LivePictures.EntityTag(PictureKind.Pack, Card.Id),
            LivePictures.EntityTag(PictureKind.Ball, Card.Id),
        ]);
    }

    [Fact]
    public void Many_threads_draw_the_same_picture()
    {
        var expected = LivePictures.Png(PictureKind.Character, Card.Id, Card with { Tier = 10 });
        var pictures = new byte[32][];
        // Each run writes to its own slot, so the array needs no lock.
        Parallel.For(0, pictures.Length, i => pictures[i] = LivePictures.Png(PictureKind.Character, Card.Id, Card with { Tier = 10 }));
        Assert.All(pictures, picture => Assert.Equal(expected, picture));
    }
}
