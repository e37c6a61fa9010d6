namespace Fieldmark.Game.LiveAssets;

/// <summary>Makes pictures from live files, on any thread.</summary>
static class TextureDecoder
{
    static ReadOnlySpan<byte> PngIdentifier => [0x89, 0x50, 0x4e, 0x47];

    /// <param name="halvings">How often to halve its sides.</param>
    public static SKImage Load(string path, int halvings = 0)
    {
        var picture = Decode(File.ReadAllBytes(path));
        if (halvings == 0)
            return picture;
        using (picture)
        {
            var info = picture.Info.WithSize(Math.Max(1, picture.Width >> halvings), Math.Max(1, picture.Height >> halvings));
            using var smaller = new SKBitmap(info);
            using (var pixels = smaller.PeekPixels())
                picture.ScalePixels(pixels, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
            smaller.SetImmutable();
            return SKImage.FromBitmap(smaller);
        }
    }

    /// <summary>Throws an <see cref="InvalidDataException"/> when the file is damaged or no picture.</summary>
    public static SKImage Decode(byte[] file) =>
        file.AsSpan().StartsWith(KtxReader.Identifier) ? KtxReader.Decode(file)
        : file.AsSpan().StartsWith(PngIdentifier) ? PictureReader.Decode(file)
        : throw new InvalidDataException("File format not supported.");
}
