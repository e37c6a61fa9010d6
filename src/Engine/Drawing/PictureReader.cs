namespace Fieldmark.Engine.Drawing;

/// <summary>Reads pictures that come from servers, and so may be anything.</summary>
public static class PictureReader
{
    /// <summary>What every graphics card takes. A few bytes can announce a picture that would fill the memory.</summary>
    public const int LongestSide = 4096;

    /// <summary>
    /// Decodes a picture at once, which any thread may do. Throws an <see cref="InvalidDataException"/> that says what is wrong.
    /// </summary>
    public static SKImage Decode(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        return Decode(data);
    }

    /// <inheritdoc cref="Decode(byte[])"/>
    public static SKImage Decode(SKData file)
    {
        using var codec = SKCodec.Create(file) ?? throw new InvalidDataException("this is no picture");
        var info = codec.Info.WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Premul);
        if (info.Width > LongestSide || info.Height > LongestSide)
            throw new InvalidDataException($"{info.Width} x {info.Height} is too large");
        using var bitmap = new SKBitmap(info);
        var result = codec.GetPixels(info, bitmap.GetPixels());
        if (result != SKCodecResult.Success)
            throw new InvalidDataException($"the file is damaged ({result})");
        // An immutable picture shares its pixels instead of copying them.
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }
}
