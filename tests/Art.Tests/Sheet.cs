using SkiaSharp;

namespace Fieldmark.Art.Tests;

/// <summary>A page of drawings side by side, saved under artifacts/pictures for people to look at.</summary>
sealed class Sheet : IDisposable
{
    private const int Gap = 16;
    private readonly SKSurface surface;
    private readonly string name;
    private readonly int width;
    private int x = Gap, y = Gap, rowHeight;

    public Sheet(string name, int width, int height)
    {
        this.name = name;
        this.width = width;
        surface = SKSurface.Create(new SKImageInfo(width, height)) ?? throw new InvalidOperationException("No surface");
        surface.Canvas.Clear(Inks.Ground);
    }

    public SKCanvas Canvas => surface.Canvas;

    /// <summary>Draws into the next free cell; the drawing's own space is scaled to the cell.</summary>
    public void Add(int cellWidth, int cellHeight, float spaceWidth, Action<SKCanvas> draw)
    {
        if (x + cellWidth > width)
            (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
        var count = Canvas.Save();
        Canvas.Translate(x, y);
        Canvas.ClipRect(new SKRect(0, 0, cellWidth, cellHeight));
        Canvas.Scale(cellWidth / spaceWidth);
        draw(Canvas);
        Canvas.RestoreToCount(count);
        x += cellWidth + Gap;
        rowHeight = Math.Max(rowHeight, cellHeight);
    }

    /// <summary>The repository's folder.</summary>
    public static string Root { get; } = FindRoot();

    private static string FindRoot()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Fieldmark.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new InvalidOperationException("The repository's root was not found");
        return folder;
    }

    public void Dispose()
    {
        var folder = Path.Combine(Root, "artifacts", "pictures");
        Directory.CreateDirectory(folder);
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 90);
        using var file = File.Create(Path.Combine(folder, name + ".png"));
        png.SaveTo(file);
        surface.Dispose();
    }
}
