/*
 * Feeds the picture decoder and the shape importer with good, broken and randomly damaged files.
 * Good ones are compared with known pixels or corners, and broken ones must end in the exception
 * meant for them. Ktx builds small picture files in memory, Decode and Pixels take them to
 * comparable colours, and Damage spoils files for the random test. That test tolerates only the
 * exceptions that mean a refusal; anything else fails it and leaves the file behind.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using System.Text;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Engine;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.LiveAssets;

public sealed class DecoderTests
{
    /// <summary>
    /// Set this variable to a number of seconds for a longer search than the usual half second.
    /// </summary>
    const string FuzzSeconds = "FIELDMARK_FUZZ_SECONDS";

    static readonly string Pictures = Path.Join(Content.Folder, "../tests/Game.Tests/LiveAssets/Pictures");

    /// <summary>Gradients, hard edges, noise, and every kind of opacity, packed by one public tool and unpacked by another.</summary>
    [Theory]
    [InlineData("etc2-rgb")]
    [InlineData("etc2-rgba")]
    [InlineData("etc2-holes")]
    public void Unpacks_compressed_pictures_as_others_do(string name)
    {
        using var picture = TextureDecoder.Load(new(Path.Join(Pictures, $"{name}.ktx")));
        using var expected = TextureDecoder.Load(new(Path.Join(Pictures, $"{name}.png")));

        Assert.Equal(Pixels(expected), Pixels(picture));
    }

    [Fact]
    public void Reads_plain_pixels_with_padded_rows()
    {
        // Each row is one pixel of three bytes, filled up to four. The 99s are that filling; a
        // reader that took rows as tightly packed would mix them into the second pixel.
        using var picture = Decode(Ktx(0x1907, 1, 2, [255, 0, 0, 99, 0, 0, 255, 99]));

        Assert.Equal([SKColors.Red, SKColors.Blue], Pixels(picture));
    }

    /// <summary>
    /// Among these are a width of 0, a file one byte short, and sizes whose product doesn't fit an
    /// int: 65536 times 65536 is 2 to the power of 32, which would wrap round to 0 and seem to need
    /// no data.
    /// </summary>
    [Theory]
    [InlineData(0x93b0, 4, 4, 16)]
    [InlineData(0x9274, 0, 4, 16)]
    [InlineData(0x9274, 8, 8, 31)]
    [InlineData(0x9278, 65536, 65536, 64)]
    [InlineData(0x1908, 4, int.MaxValue, 64)]
    public void Refuses_what_can_not_be_a_picture(int format, int width, int height, int size) =>
        Assert.Throws<InvalidDataException>(() => Decode(Ktx(format, width, height, new byte[size])));

    /// <summary>Such a file is small, but its pixels would take 200 MB.</summary>
    [Fact]
    public void Refuses_pictures_that_would_fill_the_memory()
    {
        // With one byte for each pixel this bitmap takes only 50 MB here; the 200 MB would come
        // from unpacking it to four.
        using var large = new SKBitmap(new SKImageInfo(10_000, 5_000, SKColorType.Gray8));
        using var png = large.Encode(SKEncodedImageFormat.Png, 100);

        Assert.Throws<InvalidDataException>(() => Decode(png.ToArray()));
    }

    [Fact]
    public void Cuts_faces_into_triangles_with_corners_of_their_own()
    {
        var mesh = ObjImporter.ParseFile("""
            # a house's gable, and half a square
            mtllib house.mtl
            v  1 0 0
            v 2 0 0
            v 3 1.5 0
            v 2 2 0
            v 1 1 0
            vt 0.25 0.75
            vn 0 0 1
            g gable
            f 1/1/1 2 3//1 4 5
            f 1 2 4
            """, flipX: true);

        // The face with five corners is cut as a fan around its first: 0 1 2, 0 2 3, 0 3 4. The
        // second face starts at 5 although it uses the same points, so there are 5 + 3 = 8
        // vertices.
        Assert.Equal([0, 1, 2, 0, 2, 3, 0, 3, 4, 5, 6, 7], mesh.Triangles);
        Assert.Equal(8, mesh.Vertices.Length);
        // flipX turns the sign of x, so the third point goes from 3 to -3.
        Assert.Equal(new Vector3(-3, 1.5f, 0), mesh.Vertices[2]);
        // Corners that name no texture point or normal get zeros, which keeps these lists in step
        // with the vertices.
        Assert.Equal([new(0.25f, 0.75f), Vector2.Zero], mesh.UV[..2]);
        Assert.Equal([Vector3.UnitZ, Vector3.Zero, Vector3.UnitZ], mesh.Normals[..3]);
    }

    /// <summary>
    /// In turn: a coordinate missing, one that is no number, a corner beyond the last point, a
    /// negative index, a texture point that doesn't exist, and a corner without a point.
    /// </summary>
    [Theory]
    [InlineData("v 1 2")]
    [InlineData("v 1 2 x")]
    [InlineData("v 0 0 0\nf 1 2 1")]
    [InlineData("v 0 0 0\nf 1 -1 1")]
    [InlineData("v 0 0 0\nf 1/1 1 1")]
    [InlineData("f /1/1 1 1")]
    public void Refuses_broken_shapes(string text) => Assert.Throws<FormatException>(() => ObjImporter.ParseFile(text, false));

    /// <summary>
    /// Damages good files at random, for a moment, or for as long as the environment says. Whatever comes out must be an answer or a
    /// refusal; the file that made trouble is kept in the folder for temporary files.
    /// </summary>
    [Fact]
    public void Damaged_files_are_shown_or_refused_and_nothing_else()
    {
        // Read with the invariant culture, so 0.5 means a half on machines that write a comma too.
        var seconds = double.Parse(Environment.GetEnvironmentVariable(FuzzSeconds) ?? "0.5", CultureInfo.InvariantCulture);
        byte[][] originals =
        [
            .. Directory.GetFiles(Pictures).Select(File.ReadAllBytes),
            Ktx(0x1907, 5, 5, new byte[80]),
            "v 1 2 3\nvt 0 1\nvn 0 0 1\nf 1/1/1 1//1 1/1 1\n"u8.ToArray(),
        ];
        // Differs from run to run, so the kept file, not the seed, is what repeats a failure.
        var seed = Environment.TickCount;
        var start = Stopwatch.GetTimestamp();
        Parallel.For(0, Environment.ProcessorCount / 2, worker =>
        {
            var random = new Random(seed + worker);
            // The process and worker are part of the name, so neither parallel workers nor
            // parallel runs overwrite each other's file.
            var path = Path.Join(Path.GetTempPath(), $"fieldmark-fuzz-{Environment.ProcessId}-{worker}");
            while (Stopwatch.GetElapsedTime(start).TotalSeconds < seconds)
            {
                var file = Damage(originals[random.Next(originals.Length)], random);
                // A crash in native code leaves no other trace.
                File.WriteAllBytes(path, file);
                try
                {
                    // Damage leaves the first four bytes alone, so the first one still tells
                    // shapes from pictures.
                    if (file.Length > 0 && file[0] is (byte)'v')
                        ObjImporter.ParseFile(Encoding.UTF8.GetString(file), true);
                    else
                        Decode(file).Dispose();
                }
                catch (Exception e) when (e is InvalidDataException or FormatException or OverflowException)
                {
                    // Refused.
                }
            }
            // Reached only when no unexpected exception came; otherwise the last file stays for
            // inspection.
            File.Delete(path);
        });
    }

    static SKImage Decode(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        return TextureDecoder.Decode(data);
    }

    /// <summary>
    /// Makes one to seven changes, each a random byte, a flipped bit, an extreme value, a cut or a
    /// doubled stretch of up to 63 bytes. Nothing before position 4 is touched, and it stops early
    /// when cuts leave no more than four bytes.
    /// </summary>
    static byte[] Damage(byte[] original, Random random)
    {
        var file = original.ToList();
        for (var changes = random.Next(1, 8); changes > 0 && file.Count > 4; changes--)
        {
            // Most of what matters stands at the beginning.
            var at = random.Next(4, random.Next(2) == 0 ? Math.Min(100, file.Count) : file.Count);
            switch (random.Next(5))
            {
                case 0: file[at] = (byte)random.Next(256); break;
                case 1: file[at] ^= (byte)(1 << random.Next(8)); break;
                case 2: file[at] = random.Next(2) == 0 ? (byte)0 : (byte)255; break;
                case 3: file.RemoveRange(at, random.Next(file.Count - at)); break;
                default: file.InsertRange(at, file.GetRange(at, random.Next(Math.Min(64, file.Count - at)))); break;
            }
        }
        return [.. file];
    }

    /// <summary>
    /// The data follows a header of 68 bytes, whose last four hold the data's length. Neither sizes
    /// nor length are checked against each other, which lets the tests above build files that
    /// contradict themselves.
    /// </summary>
    static byte[] Ktx(int format, int width, int height, byte[] data)
    {
        var file = new byte[68 + data.Length];
        ((ReadOnlySpan<byte>)[0xab, 0x4b, 0x54, 0x58, 0x20, 0x31, 0x31, 0xbb, 0x0d, 0x0a, 0x1a, 0x0a]).CopyTo(file);
        foreach (var (offset, value) in new[]
        {
            (12, 0x04030201), (28, format), (36, width), (40, height), (52, 1), (56, 1), (64, data.Length),
        })
            BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(offset), value);
        data.CopyTo(file, 68);
        return file;
    }

    /// <summary>
    /// Both pictures become SKColor values in the same order, so files of different formats can be
    /// compared.
    /// </summary>
    static SKColor[] Pixels(SKImage picture)
    {
        using var bitmap = SKBitmap.FromImage(picture);
        return bitmap.Pixels;
    }
}
