using Fieldmark.Engine;
using SkiaSharp;

namespace Fieldmark.Game.Tests;

/// <summary>Keeps pictures under artifacts/pictures, for whoever wants to look.</summary>
static class Pictures
{
    static readonly string Folder = Directory.CreateDirectory(Path.Join(Content.Folder, "../artifacts/pictures")).FullName;

    public static void Save(SKImage picture, string name)
    {
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        // Another run of the tests may be saving the same picture.
        var beside = Path.Join(Folder, $"{name}.{Environment.ProcessId}");
        File.WriteAllBytes(beside, data.ToArray());
        File.Move(beside, Path.Join(Folder, $"{name}.png"), overwrite: true);
    }
}
