/*
 * Runs the scenes of TestScenes for a while and looks at the outcome as a whole: nothing logged,
 * and a picture that isn't blank. A second test draws one scene in several runtimes on threads of
 * their own and expects equal pictures, which state shared between runtimes could spoil.
 */
using Fieldmark.Engine;
using Fieldmark.Game.App;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Opens every scene that shows something to try, and saves its picture for whoever wants to look.</summary>
public class TestSceneTests
{
    public static TheoryData<string> Names => [.. TestScenes.All.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Scenes_open_without_a_complaint(string name)
    {
        var log = new RecordingLogger();
        using var runtime = SpeakingRuntime.Start(log);
        runtime.Scenes.Load(name, TestScenes.All[name]());
        for (var i = 0; i < 90; i++)
            runtime.Step(1 / 60.0);
        using var picture = runtime.Capture();
        using var pixels = SKBitmap.FromImage(picture);
        // Saved ahead of the checks, so that a scene that fails them leaves its picture too.
        Pictures.Save(picture, name);
        Assert.Empty(log.All);
        // Asks for three colours at least, and stops counting at the third.
        Assert.True(pixels.Pixels.Distinct().Take(3).Count() > 2, "The picture is empty.");
    }

    [Fact]
    public void Games_run_side_by_side()
    {
        var pictures = new byte[4][];
        var threads = pictures.Select((_, i) => new Thread(() =>
        {
            using var runtime = new Runtime(log: new RecordingLogger());
            runtime.Scenes.Load("kit", TestScenes.All["kit-popup"]());
            for (var frame = 0; frame < 20; frame++)
            {
                runtime.Step(1 / 60.0);
                using var picture = runtime.Capture(0.25f);
                using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
                // Overwritten each frame, so the last of the 20 is compared. Each thread writes to
                // its own slot.
                pictures[i] = data.ToArray();
            }
        })).ToList();
        threads.ForEach(thread => thread.Start());
        threads.ForEach(thread => thread.Join());
        Assert.All(pictures, picture => Assert.Equal(pictures[0], picture));
    }
}
