/*
 * Writes a snapshot of the surface as a PNG into artifacts/pictures beside the content folder,
 * creating that folder if needed and replacing an earlier picture of the same name.
 */
using SkiaSharp;

namespace Fieldmark.Engine.Tests;

/// <summary>Keeps what tests have drawn, for somebody to look at.</summary>
static class Pictures
{
    public static void Save(SKSurface surface, string name)
    {
        var folder = Path.Combine(Content.Folder, "..", "artifacts", "pictures");
        Directory.CreateDirectory(folder);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(Path.Combine(folder, name + ".png"));
        data.SaveTo(file);
    }
}
