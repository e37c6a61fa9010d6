namespace Fieldmark.Game.LiveAssets;

/// <summary>Makes pictures from live files, on any thread.</summary>
static class TextureDecoder
{
    static ReadOnlySpan<byte> PngIdentifier => [0x89, 0x50, 0x4e, 0x47];

    public static SKImage Load(string path) => Decode(File.ReadAllBytes(path));

    /// <summary>Throws an <see cref="InvalidDataException"/> when the file is damaged or no picture.</summary>
    public static SKImage Decode(byte[] file) =>
        file.AsSpan().StartsWith(KtxReader.Identifier) ? KtxReader.Decode(file)
        : file.AsSpan().StartsWith(PngIdentifier) ? PictureReader.Decode(file)
        : throw new InvalidDataException("File format not supported.");
}
