/*
 * Loads a scene in a bare runtime, lets it run for half a second, saves a PNG and then looks for
 * labels that were cut or shrunk. The language is chosen before the scene is loaded, and the
 * picture is written before the assertions, so a failing case leaves its picture behind too.
 */
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Ui;
using Fieldmark.Game.Ui.Audio;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

/// <summary>Shows every popup in every language, checks that each text has room, and saves the pictures for whoever wants to look.</summary>
public class PopupPictures
{
    static readonly string[] Scenes =
        ["settings", "support-popup", "legal-popup", "account-deletion", "name-change", "name-change-locked", "awards-popup", "nameplates", "frontend"];

    public static TheoryData<string, string> Cases => new MatrixTheoryData<string, string>(Scenes, ["en", "de", "ja"]);

    [Theory]
    [MemberData(nameof(Cases))]
    public void Every_text_has_room(string scene, string language)
    {
        var log = new RecordingLogger();
        using var runtime = new Runtime(log: log);
        runtime.Sounds.Events = SoundSet.Events;
        var texts = runtime.Texts.Initialise();
        // Steps of no length let the texts finish loading without moving the time on.
        while (!texts.IsCompleted)
            runtime.Step(0);
        runtime.Texts.Selected = runtime.Texts.Find(language);
        runtime.Scenes.Load(scene, TestScenes.All[scene]());
        for (var i = 0; i < 30; i++)
            runtime.Step(1 / 60.0);
        using (var picture = runtime.Capture())
        using (var data = picture.Encode(SKEncodedImageFormat.Png, 100))
            File.WriteAllBytes(Path.Join(Directory.CreateDirectory(Path.Join(Content.Folder, "../artifacts/pictures")).FullName, $"{scene}-{language}.png"), data.ToArray());
        Assert.Empty(log.All);
        Assert.Empty(runtime.Scenes.FindAll<Label>().Where(label => label.Object.IsActiveInScene && label is { LocText: not null, Text.Length: > 0 } && IsCramped(label))
            .Select(label => $"{label.Text} ({label.Layout.Scale:0.00})"));
    }

    /// <summary>
    /// A scale of 0.85 is cramped and 0.9 is not. The text may be up to one unit higher than its
    /// object, which leaves room for rounding.
    /// </summary>
    static bool IsCramped(Label label) => label.Layout.IsCut || label.Layout.Scale < 0.9f || label.Layout.Size.Height > label.Object.Height + 1;
}
