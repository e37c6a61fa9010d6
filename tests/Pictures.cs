using Fieldmark.Engine;
using SkiaSharp;

namespace Fieldmark;

/// <summary>Keeps what tests have drawn under artifacts/pictures, for somebody to look at.</summary>
static class Pictures
{
    public static void Save(SKImage picture, string name)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Content.Folder, "..", "artifacts", "pictures")).FullName;
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        // Several runs may save the same picture at the same time.
        var unfinished = Path.Combine(folder, $"{name}.{Guid.NewGuid():N}");
        File.WriteAllBytes(unfinished, data.ToArray());
        File.Move(unfinished, Path.Combine(folder, $"{name}.png"), overwrite: true);
    }
}
