namespace Fieldmark.Client.LiveAssets;

/// <summary>Makes pictures from live files, on any thread.</summary>
static class TextureDecoder
{
    static ReadOnlySpan<byte> PngIdentifier => [0x89, 0x50, 0x4e, 0x47];

    /// <param name="halvings">How often to halve its sides.</param>
    public static SKImage Load(CachedFileInfo file, int halvings = 0)
    {
        // Without a detour through managed memory, where so many large files would keep the garbage collector busy.
        using var content = file.Open();
        var picture = Decode(content);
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
    public static SKImage Decode(SKData file) =>
        file.AsSpan().StartsWith(KtxReader.Identifier) ? KtxReader.Decode(file.AsSpan())
        : file.AsSpan().StartsWith(PngIdentifier) ? PictureReader.Decode(file)
        : throw new InvalidDataException("File format not supported.");
}
