/*
 * Opens one popup at a time in a bare runtime and tests it by eye and by ear. Open loads the
 * texts, picks the language, loads the scene and runs it for half a second. The tests for room
 * then measure the labels through CrampedTexts, while the press test counts sounds and compares a
 * widget's pixels before and after. Whoever calls Open owns the runtime and has to dispose of it.
 */
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.App;
using Fieldmark.Game.Frontend.Codes;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

/// <summary>Looks at every popup in every language, and presses everything on it.</summary>
public class PopupSceneTests
{
    static readonly string[] Scenes =
    [
        "settings", "support-popup", "legal-popup", "account-deletion", "name-change", "name-change-locked", "awards-popup",
        "nameplates", "tab-bar", "redeem-code",
    ];

    public static TheoryData<string> Names => [.. Scenes];

    public static TheoryData<string, string> Cases => new MatrixTheoryData<string, string>(Scenes, ["en", "de", "ja"]);

    /// <summary>Also saves the pictures for whoever wants to look.</summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void Every_text_has_room(string scene, string language)
    {
        using var runtime = Open(scene, language);
        Save(runtime, $"{scene}-{language}");
        Assert.Empty(CrampedTexts(runtime));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Every_reason_to_refuse_a_code_has_room(string language)
    {
        using var runtime = Open("redeem-code", language);
        var codes = runtime.Scenes.FindAll<RedeemPopupViewModel>().Single();
        foreach (var error in new[]
        {
            "code_used", "code_used_this_season", "code_unknown", "network_error", "internal_error", "request_timed_out", "unheard_of",
        })
        {
            // The popup stays open and only its model changes, so one step is needed to lay out
            // the new text before it is measured. The picture saved after the loop therefore shows
            // the last error.
            codes.Model = new(error);
            runtime.Step(1 / 60.0);
            Assert.Empty(CrampedTexts(runtime));
        }
        Save(runtime, $"redeem-refused-{language}");
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void Whatever_is_pressed_answers_at_once_by_picture_and_by_sound(string scene)
    {
        using var runtime = Open(scene, "en");
        var (sounds, pressed) = (0, 0);
        runtime.Sounds.Posted += (_, _) => sounds++;
        var silent = new List<string>();
        // The list is fixed before the first press, so whatever a press adds or removes cannot
        // disturb the loop.
        foreach (var widget in runtime.Scenes.FindAll<Widget>().Where(widget => widget.Object.IsActiveInScene && widget.CanBeUsed)
            .ToArray())
        {
            var place = widget.Object.StageRect;
            // A widget whose middle is covered by something else cannot be pressed there and is
            // passed over. The count of pressed ones, checked at the end, keeps a scene from
            // passing when this happens to all of them.
            if (runtime.Input.FindAt(new(place.MidX, place.MidY)) is not { } found || !widget.Object.Contains(found))
                continue;
            // Taken anew for each widget, so that what an earlier press left behind is not
            // mistaken for an answer to this one.
            var before = PixelsOf(runtime, place);
            pressed++;
            sounds = 0;
            runtime.Input.Press(0, new(place.MidX, place.MidY));
            // Two frames, about 33 milliseconds, are all the time a widget has to be seen and
            // heard.
            runtime.Step(1 / 60.0);
            runtime.Step(1 / 60.0);
            if (sounds == 0)
                silent.Add($"{widget.GetType().Name} at {place} is not heard");
            if (before.SequenceEqual(PixelsOf(runtime, place)))
                silent.Add($"{widget.GetType().Name} at {place} is not seen");
            // Let go elsewhere, nothing happens.
            runtime.Input.Move(0, new(2, 2));
            runtime.Step(1 / 60.0);
            runtime.Input.Release(0, new(2, 2));
            // A third of a second for the release to play out before the next widget's first
            // picture is taken.
            for (var i = 0; i < 20; i++)
                runtime.Step(1 / 60.0);
        }
        Assert.Empty(silent);
        Assert.True(pressed > 0);
    }

    static Runtime Open(string scene, string language)
    {
        var runtime = new Runtime(log: new RecordingLogger());
        runtime.Sounds.Events = SoundSet.Events;
        var texts = runtime.Texts.Initialise();
        while (!texts.IsCompleted)
            runtime.Step(0);
        runtime.Texts.Selected = runtime.Texts.Find(language);
        runtime.Scenes.Load(scene, TestScenes.All[scene]());
        for (var i = 0; i < 30; i++)
            runtime.Step(1 / 60.0);
        return runtime;
    }

    static void Save(Runtime runtime, string name)
    {
        using var picture = runtime.Capture();
        Pictures.Save(picture, name);
    }

    static IEnumerable<string> CrampedTexts(Runtime runtime) => runtime.Scenes.FindAll<Label>()
        .Where(label => label.Object.IsActiveInScene && label is { LocText: not null, Text.Length: > 0 } && IsCramped(label))
        .Select(label => $"{label.Text} ({label.Layout.Scale:0.00})");

    /// <summary>
    /// With an object 40 high, a text of 41 still passes and one of 42 does not.
    /// </summary>
    static bool IsCramped(Label label) =>
        label.Layout.IsCut || label.Layout.Scale < 0.9f || label.Layout.Size.Height > label.Object.Height + 1;

    static SKColor[] PixelsOf(Runtime runtime, SKRect place)
    {
        // The picture is taken at half size, so the place is halved to match: an edge at 300 on
        // the stage is at 150 here.
        using var picture = runtime.Capture(0.5f);
        using var part = picture.Subset(SKRectI.Round(new SKRect(place.Left / 2, place.Top / 2, place.Right / 2, place.Bottom / 2)));
        using var pixels = SKBitmap.FromImage(part);
        return pixels.Pixels;
    }
}
