using System.Buffers.Binary;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Reads pictures from KTX 1 files: plain pixels, or blocks that graphics cards of phones unpack themselves. Here the largest picture is
/// unpacked at once, and the smaller copies that follow it in the file are left to the engine.
/// </summary>
static class KtxReader
{
    const int HeaderSize = 64;

    enum Format : uint
    {
        Rgb = 0x1907,
        Rgba = 0x1908,
        Etc2Rgb = 0x9274,
        Etc2Rgb1BitAlpha = 0x9276,
        Etc2Rgba = 0x9278,
    }

    public static ReadOnlySpan<byte> Identifier => [0xab, 0x4b, 0x54, 0x58];

    /// <summary>Throws an <see cref="InvalidDataException"/> when the file is damaged or holds what can't be shown.</summary>
    public static SKImage Decode(ReadOnlySpan<byte> file)
    {
        if (file.Length < HeaderSize)
            throw new InvalidDataException("The file is too short.");
        var (format, width, height) = ((Format)Field(file, 28), Field(file, 36), Field(file, 40));
        if (Field(file, 12) != 0x04030201 || !Enum.IsDefined(format))
            throw new InvalidDataException("File format not supported.");
        if (width is 0 or > PictureReader.LongestSide || height is 0 or > PictureReader.LongestSide)
            throw new InvalidDataException($"{width} x {height} is no size for a picture.");
        var start = HeaderSize + (long)Field(file, 60) + 4;
        if (start > file.Length)
            throw new InvalidDataException("The file ends before the picture begins.");
        return Decode(file[(int)start..], format, (int)width, (int)height);
    }

    static uint Field(ReadOnlySpan<byte> file, int offset) => BinaryPrimitives.ReadUInt32LittleEndian(file[offset..]);

    static SKImage Decode(ReadOnlySpan<byte> data, Format format, int width, int height)
    {
        // Rows of plain pixels begin at multiples of four bytes.
        var size = format switch
        {
            Format.Rgb => (3 * width + 3) / 4 * 4 * height,
            Format.Rgba => 4 * width * height,
            _ => (width + 3) / 4 * ((height + 3) / 4) * (format == Format.Etc2Rgba ? 16 : 8),
        };
        if (data.Length < size)
            throw new InvalidDataException("The file ends within the picture.");
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var straight = new SKBitmap(info);
        var pixels = straight.GetPixelSpan();
        switch (format)
        {
            case Format.Rgba:
                data[..size].CopyTo(pixels);
                break;
            case Format.Rgb:
                for (var y = 0; y < height; y++)
                    for (var x = 0; x < width; x++)
                    {
                        data.Slice(y * (size / height) + 3 * x, 3).CopyTo(pixels[(4 * (y * width + x))..]);
                        pixels[4 * (y * width + x) + 3] = 255;
                    }
                break;
            default:
                Etc2.Decode(data, pixels, width, height, format == Format.Etc2Rgba, format == Format.Etc2Rgb1BitAlpha);
                break;
        }
        // Pictures are drawn from colours that are multiplied with their opacity.
        using var bitmap = new SKBitmap(info.WithAlphaType(SKAlphaType.Premul));
        using (var from = straight.PeekPixels())
            from.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes);
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }
}
