using System.Collections.Concurrent;
using System.Collections.Frozen;
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>The game's icons as outlines in a space of 256 x 256, for pictures and widgets alike.</summary>
public static class Icons
{
    public const float Size = 256;

    static readonly FrozenDictionary<string, string> Outlines = Read();
    static readonly ConcurrentDictionary<string, SKPath> Paths = new();

    public static IReadOnlyList<string> Names => Outlines.Keys;

    public static bool Has(string name) => Outlines.ContainsKey(name);

    /// <summary>The outline of an icon, shared by everybody: read it, don't change it. An unknown name gives a question mark.</summary>
    public static SKPath Path(string name, Action<string>? log = null)
    {
        if (Paths.TryGetValue(name, out var path))
            return path;
        if (!Outlines.TryGetValue(name, out var outline))
        {
            log?.Invoke($"There is no icon \"{name}\"");
            return Path("question");
        }
        return Paths.GetOrAdd(name, Outline.Parse(outline));
    }

    /// <summary>Draws an icon of the given size around a point.</summary>
    public static void Draw(SKCanvas canvas, string name, float x, float y, float size, SKColor colour)
    {
        using var brush = new Brush(canvas);
        Draw(brush, name, x, y, size, colour);
    }

    internal static void Draw(Brush brush, string name, float x, float y, float size, SKColor colour)
    {
        using var _ = brush.Placed(x - size / 2, y - size / 2, size / Size);
        brush.Fill(Path(name), colour);
    }

    static FrozenDictionary<string, string> Read()
    {
        using var lines = new StreamReader(typeof(Icons).Assembly.GetManifestResourceStream("icons.txt")!);
        var outlines = new Dictionary<string, string>();
        while (lines.ReadLine() is { } line)
        {
            var tab = line.IndexOf('\t');
            outlines.Add(line[..tab], line[(tab + 1)..]);
        }
        return outlines.ToFrozenDictionary();
    }
}
