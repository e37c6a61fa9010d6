using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>The kinds of pictures that the client downloads, named like the client's live assets.</summary>
public enum PictureKind
{
    Avatar, Banner, Ball, CardBack, Character, StoreItem, Pack, Currency, Pass, PassLarge, CurrencyLarge, BundleVisual, PassImage,
    StoreBanner, Portrait,
}

/// <summary>How the pictures of one kind are served.</summary>
/// <param name="NameFormat">The file's name under the live assets; {0} is the picture's id.</param>
/// <param name="Bytes">What such a file has on average: enough to sort downloads by, without drawing anything.</param>
public sealed record PictureFormat(PictureKind Kind, string NameFormat, int Width, int Height, int Bytes)
{
    public string Name(string id) => string.Format(CultureInfo.InvariantCulture, NameFormat, id);
}

/// <summary>
/// The one table of what pictures exist, how their files are named and how large they are. The client builds its locations from it,
/// the backend its manifest; both follow from ids and facts alone, so nothing has to be drawn for them.
/// </summary>
public static class LivePictures
{
    /// <summary>Goes up whenever a drawing changes, so that every client fetches the new pictures.</summary>
    public const int Version = 8;

    public static IReadOnlyList<PictureFormat> Formats { get; } =
    [
        new(PictureKind.Avatar, "avatars/{0}.png", 324, 324, 26_000),
        new(PictureKind.Banner, "banners/{0}.png", 1000, 200, 12_000),
        new(PictureKind.Ball, "balls/{0}.png", 300, 300, 24_000),
        new(PictureKind.CardBack, "backs/{0}.png", 630, 880, 80_000),
        new(PictureKind.Character, "cards/{0}.png", 630, 880, 115_000),
        new(PictureKind.StoreItem, "offers/{0}.png", 300, 300, 12_000),
        new(PictureKind.Pack, "packs/{0}.png", 480, 600, 57_000),
        new(PictureKind.Currency, "money/{0}.png", 256, 256, 14_000),
        new(PictureKind.Pass, "passes/{0}-small.png", 150, 150, 14_000),
        new(PictureKind.PassLarge, "passes/{0}-large.png", 480, 480, 52_000),
        new(PictureKind.CurrencyLarge, "money/{0}-large.png", 480, 480, 39_000),
        new(PictureKind.BundleVisual, "bundles/{0}.png", 480, 480, 77_000),
        new(PictureKind.PassImage, "passes/{0}.png", 1016, 572, 85_000),
        new(PictureKind.StoreBanner, "banners/store/{0}.png", 1016, 240, 38_000),
        new(PictureKind.Portrait, "portraits/{0}.png", 480, 480, 30_000),
    ];

    public static PictureFormat Format(PictureKind kind) => Formats[(int)kind];

    /// <summary>The entity tag of a picture, quoted as HTTP wants it. A card's follows from its facts, every other from its id.</summary>
    public static string EntityTag(PictureKind kind, string id, CardFacts? card = null)
    {
        var format = Format(kind);
        var facts = string.Create(CultureInfo.InvariantCulture, $"{Version}\n{kind}\n{format.Width}x{format.Height}\n{id}");
        // What is printed around a footballer doesn't change himself.
        if (kind == PictureKind.Portrait)
            card = card! with { Copies = 0, HasAbility = false, Season = 0, Wave = null };
        if (card is not null)
            facts += string.Create(CultureInfo.InvariantCulture,
                $"\n{card.Id}\n{card.FirstName}\n{card.Surname}\n{card.Club}\n{(int)card.Position}\n{card.Tier}\n{card.Copies}\n{card.HasAbility}"
                + $"\n{card.Season}\n{card.Wave?.Paper}");
        return $"\"{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(facts)).AsSpan(0, 12))}\"";
    }

    /// <summary>Draws a picture and packs it as PNG. The log gets a line for each thing that was unknown and drawn plain.</summary>
    public static byte[] Png(PictureKind kind, string id, CardFacts? card = null, Action<string>? log = null)
    {
        var format = Format(kind);
        using var bitmap = new SKBitmap(format.Width, format.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(bitmap))
            Draw(canvas, kind, id, card, log);
        using var pixels = bitmap.PeekPixels();
        // Most of the time goes into packing. Flat colours pack well even so, and nobody waits for the last tenth.
        using var png = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Up, 1));
        return png?.ToArray() ?? throw new InvalidOperationException($"The picture {kind} {id} could not be packed");
    }

    /// <summary>Draws a picture of the size that its format gives.</summary>
    public static void Draw(SKCanvas canvas, PictureKind kind, string id, CardFacts? card = null, Action<string>? log = null)
    {
        var format = Format(kind);
        var count = canvas.Save();
        void Space(float width) => canvas.Scale(format.Width / width);
        switch (kind)
        {
            case PictureKind.Character:
                if (card is null)
                    log?.Invoke($"There is no card \"{id}\"; its back is shown");
                Space(CardLayout.Width);
                if (card is null)
                    CardBack.Plain.Draw(canvas);
                else
                    CardPicture.Draw(canvas, card, log);
                break;
            case PictureKind.Portrait:
                Space(Portrait.InPlaySize);
                Portrait.DrawInPlay(canvas, card!, log);
                break;
            case PictureKind.Avatar:
                Space(Portrait.AvatarSize);
                Portrait.DrawAvatar(canvas, id);
                break;
            case PictureKind.Banner:
                Space(Poster.BannerWidth);
                Poster.DrawBanner(canvas, id);
                break;
            case PictureKind.Ball:
                canvas.Translate(format.Width / 2f, format.Height / 2f);
                BallDesign.Of(id).Draw(canvas, format.Width / 2f - 2);
                break;
            case PictureKind.CardBack:
                Space(CardLayout.Width);
                CardBack.Of(id).Draw(canvas);
                break;
            case PictureKind.Pack:
                Space(Pack.Width);
                Pack.Of(id).Draw(canvas);
                break;
            case PictureKind.Currency:
                Space(100);
                Money.Draw(canvas, id);
                break;
            case PictureKind.CurrencyLarge:
                Space(100);
                Money.DrawPile(canvas, id);
                break;
            case PictureKind.Pass or PictureKind.PassLarge:
                Space(Parcel.Size);
                Parcel.DrawPass(canvas, id);
                break;
            case PictureKind.PassImage:
                Space(Poster.PassWidth);
                Poster.DrawPass(canvas, id);
                break;
            case PictureKind.StoreBanner:
                Poster.DrawStoreBanner(canvas, id);
                break;
            case PictureKind.BundleVisual:
                Space(Parcel.Size);
                Parcel.DrawBundle(canvas, id);
                break;
            default:
                Space(Parcel.Size);
                Parcel.DrawOffer(canvas, id);
                break;
        }
        canvas.RestoreToCount(count);
    }
}
