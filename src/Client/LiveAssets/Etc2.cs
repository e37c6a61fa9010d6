using System.Buffers.Binary;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Unpacks ETC2 pictures. They consist of blocks of 4 x 4 pixels, each packed in the one of five ways that suits it best; within a
/// block, pixels follow each other column by column.
/// </summary>
static class Etc2
{
    /// <summary>How far the brighter and darker pixels of a block lie from its base colour.</summary>
    static ReadOnlySpan<byte> NearSteps => [2, 5, 9, 13, 18, 24, 33, 47];

    static ReadOnlySpan<byte> FarSteps => [8, 17, 29, 42, 60, 80, 106, 183];

    /// <summary>The same for blocks with two base colours anywhere in them.</summary>
    static ReadOnlySpan<byte> Distances => [3, 6, 11, 16, 23, 32, 41, 64];

    /// <summary>The same for opacity: sixteen sets of eight.</summary>
    static ReadOnlySpan<sbyte> AlphaSteps =>
    [
        -3, -6, -9, -15, 2, 5, 8, 14, -3, -7, -10, -13, 2, 6, 9, 12, -2, -5, -8, -13, 1, 4, 7, 12, -2, -4, -6, -13, 1, 3, 5, 12,
        -3, -6, -8, -12, 2, 5, 7, 11, -3, -7, -9, -11, 2, 6, 8, 10, -4, -7, -8, -11, 3, 6, 7, 10, -3, -5, -8, -11, 2, 4, 7, 10,
        -2, -6, -8, -10, 1, 5, 7, 9, -2, -5, -8, -10, 1, 4, 7, 9, -2, -4, -8, -10, 1, 3, 7, 9, -2, -5, -7, -10, 1, 4, 6, 9,
        -3, -4, -7, -10, 2, 3, 6, 9, -1, -2, -3, -10, 0, 1, 2, 9, -4, -6, -8, -9, 3, 5, 7, 8, -3, -5, -7, -9, 2, 4, 6, 8,
    ];

    /// <summary>Writes red, green, blue and opacity of every pixel.</summary>
    /// <param name="hasAlpha">Each block is preceded by one that holds its opacity.</param>
    /// <param name="hasHoles">Each pixel is either there or not.</param>
    public static void Decode(ReadOnlySpan<byte> data, Span<byte> pixels, int width, int height, bool hasAlpha, bool hasHoles)
    {
        Span<byte> block = stackalloc byte[64];
        for (var top = 0; top < height; top += 4)
            for (var left = 0; left < width; left += 4)
            {
                var alpha = data;
                if (hasAlpha)
                    data = data[8..];
                DecodeColours(data, block, hasHoles);
                data = data[8..];
                if (hasAlpha)
                    DecodeAlpha(alpha, block);
                // Blocks at the edges reach beyond the picture.
                var (columns, rows) = (Math.Min(4, width - left), Math.Min(4, height - top));
                for (var y = 0; y < rows; y++)
                    block.Slice(16 * y, 4 * columns).CopyTo(pixels[(4 * ((top + y) * width + left))..]);
            }
    }

    static void DecodeAlpha(ReadOnlySpan<byte> data, Span<byte> block)
    {
        var (middle, factor) = (data[0], data[1] >> 4);
        var set = AlphaSteps.Slice(8 * (data[1] & 15), 8);
        var steps = BinaryPrimitives.ReadUInt64BigEndian(data) << 16;
        for (var i = 0; i < 16; i++, steps <<= 3)
            block[Place(i) + 3] = Clamp(middle + factor * set[(int)(steps >> 61)]);
    }

    static void DecodeColours(ReadOnlySpan<byte> data, Span<byte> block, bool hasHoles)
    {
        var bits = BinaryPrimitives.ReadUInt64BigEndian(data);
        // With holes there is one way less to pack a block, and its mark says whether this one has any.
        var mark = Bits(33, 1) == 1;
        var isOpaque = !hasHoles || mark;
        if (!hasHoles && !mark)
        {
            DecodeHalves(bits, block, Wide4(Bits(60, 4), Bits(52, 4), Bits(44, 4)), Wide4(Bits(56, 4), Bits(48, 4), Bits(40, 4)), true);
            return;
        }
        var (red, green, blue) = (Bits(59, 5), Bits(51, 5), Bits(43, 5));
        var (red2, green2, blue2) = (red + Signed(Bits(56, 3)), green + Signed(Bits(48, 3)), blue + Signed(Bits(40, 3)));
        // A second colour that can't be is how the other ways are told apart.
        if (red2 is < 0 or > 31)
        {
            var (one, two) =
                (Wide4(Bits(59, 2) << 2 | Bits(56, 2), Bits(52, 4), Bits(48, 4)), Wide4(Bits(44, 4), Bits(40, 4), Bits(36, 4)));
            var distance = Distances[Bits(34, 2) << 1 | Bits(32, 1)];
            Paint(bits, block, one, two.Add(distance), two, two.Add(-distance), isOpaque);
        }
        else if (green2 is < 0 or > 31)
        {
            var (red1, green1, blue1) = (Bits(59, 4), Bits(56, 3) << 1 | Bits(52, 1), Bits(51, 1) << 3 | Bits(47, 3));
            (red2, green2, blue2) = (Bits(43, 4), Bits(39, 4), Bits(35, 4));
            var isFirstLarger = (red1 << 8 | green1 << 4 | blue1) >= (red2 << 8 | green2 << 4 | blue2);
            var distance = Distances[Bits(34, 1) << 2 | Bits(32, 1) << 1 | (isFirstLarger ? 1 : 0)];
            var (one, two) = (Wide4(red1, green1, blue1), Wide4(red2, green2, blue2));
            Paint(bits, block, one.Add(distance), one.Add(-distance), two.Add(distance), two.Add(-distance), isOpaque);
        }
        else if (blue2 is < 0 or > 31)
            DecodeGradient(bits, block);
        else
            DecodeHalves(bits, block, Wide5(red, green, blue), Wide5(red2, green2, blue2), isOpaque);

        int Bits(int from, int count) => (int)(bits >> from) & ((1 << count) - 1);
    }

    /// <summary>Two halves, side by side or one above the other, each in shades of one colour.</summary>
    static void DecodeHalves(ulong bits, Span<byte> block, Colour one, Colour two, bool isOpaque)
    {
        var areStacked = (bits >> 32 & 1) == 1;
        var (set1, set2) = ((int)(bits >> 37) & 7, (int)(bits >> 34) & 7);
        for (var i = 0; i < 16; i++)
        {
            var isFirst = areStacked ? (i & 3) < 2 : i < 8;
            var set = isFirst ? set1 : set2;
            var step = Step(bits, i);
            var shift = (step & 1) == 1 ? FarSteps[set] : isOpaque ? NearSteps[set] : 0;
            Put(block, i, (isFirst ? one : two).Add(step < 2 ? shift : -shift), isOpaque || step != 2);
        }
    }

    /// <summary>Each pixel is one of four colours.</summary>
    static void Paint(ulong bits, Span<byte> block, Colour first, Colour second, Colour third, Colour fourth, bool isOpaque)
    {
        for (var i = 0; i < 16; i++)
        {
            var step = Step(bits, i);
            Put(block, i, step switch { 0 => first, 1 => second, 2 => third, _ => fourth }, isOpaque || step != 2);
        }
    }

    /// <summary>Three corners, and everything between them.</summary>
    static void DecodeGradient(ulong bits, Span<byte> block)
    {
        var origin = new Colour(
            Wide6(Bits(57, 6)), Wide7(Bits(56, 1) << 6 | Bits(49, 6)), Wide6(Bits(48, 1) << 5 | Bits(43, 2) << 3 | Bits(39, 3)));
        var right = new Colour(Wide6(Bits(34, 5) << 1 | Bits(32, 1)), Wide7(Bits(25, 7)), Wide6(Bits(19, 6)));
        var below = new Colour(Wide6(Bits(13, 6)), Wide7(Bits(6, 7)), Wide6(Bits(0, 6)));
        for (var i = 0; i < 16; i++)
        {
            var (x, y) = (i >> 2, i & 3);
            Put(block, i, new(
                Mix(origin.Red, right.Red, below.Red), Mix(origin.Green, right.Green, below.Green),
                Mix(origin.Blue, right.Blue, below.Blue)), true);

            int Mix(int o, int h, int v) => (x * (h - o) + y * (v - o) + 4 * o + 2) >> 2;
        }

        int Bits(int from, int count) => (int)(bits >> from) & ((1 << count) - 1);
        static int Wide6(int value) => value << 2 | value >> 4;
        static int Wide7(int value) => value << 1 | value >> 6;
    }

    /// <summary>Which of its four choices a pixel has taken.</summary>
    static int Step(ulong bits, int pixel) => (int)(bits >> (15 + pixel) & 2 | bits >> pixel & 1);

    static int Place(int pixel) => 16 * (pixel & 3) + 4 * (pixel >> 2);

    static void Put(Span<byte> block, int pixel, Colour colour, bool isThere)
    {
        var place = block.Slice(Place(pixel), 4);
        if (!isThere)
        {
            place.Clear();
            return;
        }
        (place[0], place[1], place[2], place[3]) = (Clamp(colour.Red), Clamp(colour.Green), Clamp(colour.Blue), 255);
    }

    static byte Clamp(int value) => (byte)Math.Clamp(value, 0, 255);

    static int Signed(int threeBits) => threeBits < 4 ? threeBits : threeBits - 8;

    static Colour Wide4(int red, int green, int blue) => new(red * 17, green * 17, blue * 17);

    static Colour Wide5(int red, int green, int blue) => new(red << 3 | red >> 2, green << 3 | green >> 2, blue << 3 | blue >> 2);

    readonly record struct Colour(int Red, int Green, int Blue)
    {
        public Colour Add(int shift) => new(Red + shift, Green + shift, Blue + shift);
    }
}
