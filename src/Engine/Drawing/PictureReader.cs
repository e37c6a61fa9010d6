namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Reads pictures from files and servers. Both can be wrong, so a broken one costs a log line and a plain area, never the game.
/// </summary>
public static class PictureReader
{
    /// <summary>What every graphics card takes. A few bytes can announce a picture that would fill the memory.</summary>
    public const int LongestSide = 4096;

    static readonly Lazy<SKImage> Plain = new(() =>
    {
        using var surface = SKSurface.Create(new SKImageInfo(4, 4));
        surface.Canvas.Clear(new SKColor(0xff51306b));
        return surface.Snapshot();
    });

    /// <summary>Stands in for what can't be shown. Shared by all, so never dispose it.</summary>
    public static SKImage Placeholder => Plain.Value;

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

    /// <summary>Reads a file of the game's own; a missing or broken one is logged by name and shown as the placeholder.</summary>
    public static SKImage Load(string path, IGameLogger log)
    {
        try
        {
            return Decode(File.ReadAllBytes(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            log.Error($"The picture {Path.GetFileName(path)} can't be shown: {e.Message}");
            return Placeholder;
        }
    }
}
