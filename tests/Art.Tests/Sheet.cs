/*
 * Places drawings from left to right, starts a new row when one is full, and writes the PNG on
 * Dispose. Without a using there is no file, and a sheet of the same name is overwritten.
 */
using SkiaSharp;

namespace Fieldmark.Art.Tests;

/// <summary>A page of drawings side by side, saved under artifacts/pictures for people to look at.</summary>
sealed class Sheet : IDisposable
{
    const int Gap = 16;
    readonly SKSurface _surface;
    readonly string _name;
    readonly int _width;
    int _x = Gap, _y = Gap, _rowHeight;

    public Sheet(string name, int width, int height)
    {
        _name = name;
        _width = width;
        _surface = SKSurface.Create(new SKImageInfo(width, height)) ?? throw new InvalidOperationException("No surface");
        _surface.Canvas.Clear(Inks.Ground);
    }

    public SKCanvas Canvas => _surface.Canvas;

    /// <summary>Draws into the next free cell; the drawing's own space is scaled to the cell.</summary>
    public void Add(int cellWidth, int cellHeight, float spaceWidth, Action<SKCanvas> draw)
    {
        // On a sheet 2276 wide with cells of 210, ten fit: then _x is 2276 and the next one wraps.
        // The new row starts below the tallest cell of the last.
        if (_x + cellWidth > _width)
            (_x, _y, _rowHeight) = (Gap, _y + _rowHeight + Gap, 0);
        var count = Canvas.Save();
        Canvas.Translate(_x, _y);
        Canvas.ClipRect(new SKRect(0, 0, cellWidth, cellHeight));
        Canvas.Scale(cellWidth / spaceWidth);
        draw(Canvas);
        // Also undoes any Save that the drawing left open, so the next cell starts clean.
        Canvas.RestoreToCount(count);
        _x += cellWidth + Gap;
        _rowHeight = Math.Max(_rowHeight, cellHeight);
    }

    /// <summary>The repository's folder.</summary>
    public static string Root { get; } = FindRoot();

    static string FindRoot()
    {
        var folder = AppContext.BaseDirectory;
        // Climbs from the test's output folder to the one with the solution file. Above the
        // drive's root GetDirectoryName gives null, which ends the search with an error.
        while (!File.Exists(Path.Combine(folder, "Fieldmark.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new InvalidOperationException("The repository's root was not found");
        return folder;
    }

    public void Dispose()
    {
        var folder = Path.Combine(Root, "artifacts", "pictures");
        Directory.CreateDirectory(folder);
        using var image = _surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 90);
        using var file = File.Create(Path.Combine(folder, _name + ".png"));
        png.SaveTo(file);
        _surface.Dispose();
    }
}
