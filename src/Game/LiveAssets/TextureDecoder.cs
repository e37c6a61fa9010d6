namespace Fieldmark.Game.LiveAssets;

/// <summary>Makes pictures from live files, on any thread.</summary>
static class TextureDecoder
{
    public static SKImage Load(string path) => Decode(File.ReadAllBytes(path));

    public static SKImage Decode(byte[] file) =>
        file.AsSpan().StartsWith((ReadOnlySpan<byte>)[0x89, 0x50, 0x4e, 0x47]) ? PictureReader.Decode(file) : throw new InvalidDataException("File format not supported.");
}
