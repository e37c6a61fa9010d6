/*
 * Checks how encoded pictures and shader source are turned into something drawable, with good and
 * with broken input. Png and Bitmap build their files in memory, so no test data lies on disk.
 * Broken pictures must end in InvalidDataException, while a broken shader is logged and still
 * yields a usable effect.
 */
using System.Buffers.Binary;
using Fieldmark.Engine.Drawing;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Engine.Tests.Drawing;

public class PictureTests
{
    static byte[] Png(int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        for (var x = 0; x < width; x++)
            surface.Canvas.DrawPoint(x, x * 7 % height, new SKColor((uint)(0xff000000 + x * 99991)));
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>The head of an uncompressed picture, the shortest way to ask for gigabytes.</summary>
    static byte[] Bitmap(int side)
    {
        var file = new byte[200];
        "BM"u8.CopyTo(file);
        // Pairs of offset and value in the bitmap header: file size, start of the pixels, header
        // size, width, height, and last two 16-bit fields in one number, 1 plane and 32 bits per
        // pixel.
        foreach (var (at, value) in new[] { (2, file.Length), (10, 54), (14, 40), (18, side), (22, side), (26, 1 | 32 << 16) })
            BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(at), value);
        return file;
    }

    [Fact]
    public void A_picture_is_read_whole()
    {
        using var picture = PictureReader.Decode(Png(40, 30));
        using var pixels = picture.PeekPixels();
        Assert.Equal(new SKSizeI(40, 30), picture.Info.Size);
        Assert.Equal(new SKColor(0xff000000 + 5 * 99991), pixels.GetPixelColor(5, 5));
    }

    [Theory]
    [InlineData("empty")]
    [InlineData("text")]
    [InlineData("cut off")]
    [InlineData("announces 60000 x 60000")]
    public void A_broken_picture_is_refused(string fault)
    {
        var file = Png(200, 200);
        // The half file keeps its valid PNG header, so the fault shows only once the pixels are
        // read. An unknown name yields the intact file, which makes the assertion fail instead of
        // passing unnoticed.
        file = fault switch
        {
            "empty" => [],
            "text" => "<html>not found</html>"u8.ToArray(),
            "cut off" => file[..(file.Length / 2)],
            "announces 60000 x 60000" => Bitmap(60000),
            _ => file,
        };
        Assert.Throws<InvalidDataException>(() => PictureReader.Decode(file));
    }

    /// <summary>
    /// half5 is no type of the shader language, so compiling fails.
    /// </summary>
    [Fact]
    public void A_broken_shader_is_named_in_the_log_and_paints_plainly()
    {
        var log = new StringWriter();
        using var effect = Shaders.Compile("foil", "half4 main(float2 at) { return half5(0); }", new EngineLogger(log));
        Assert.Contains("foil", log.ToString());
        using var shader = effect.ToShader();
        Assert.NotNull(shader);
    }
}
