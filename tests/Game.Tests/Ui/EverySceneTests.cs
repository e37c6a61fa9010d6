/*
 * Opens the scenes of TestScenes and holds rules against whatever they contain: a press is seen
 * and heard at once, texts fit and are large enough, and errors and filter choices fit their
 * places. Widgets and labels are searched for in the loaded scenes, so a scene added to TestScenes
 * comes under the first two tests without a change here. Three of the tests gather their faults in
 * a list and fail at the end, so that one run names them all.
 */
using System.Numerics;
using System.Reactive;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Engine;
using Fieldmark.Engine.Localisation;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.App;

using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>What holds for everything that can be seen, wherever it is.</summary>
public class EverySceneTests
{
    /// <summary>All but the one in which each button is silent until its own sound is tried.</summary>
    public static TheoryData<string> Names => [.. TestScenes.All.Keys.Where(name => name != "sounds")];

    static Runtime Open(string name, string language = "en")
    {
        var runtime = SpeakingRuntime.Start(new RecordingLogger(), language);
        runtime.Scenes.Load(name, TestScenes.All[name]());
        // A second passes before the scene is used, so that what it starts on opening has time to
        // run.
        runtime.Step(0.5);
        runtime.Step(0.5);
        return runtime;
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void Everything_that_can_be_pressed_answers_within_a_frame_to_the_eye_and_the_ear(string name)
    {
        using var runtime = Open(name);
        var heard = 0;
        runtime.Sounds.Posted += (_, _) => heard++;
        var silent = new List<string>();
        // Walks through a copy, as a press may change the tree while the loop runs.
        foreach (var widget in runtime.Scenes.FindAll<Widget>().ToArray())
        {
            // The pictures that are compared show the parent, so a widget without one is passed
            // over.
            if (widget is TextField || !widget.CanBeUsed || !widget.Object.IsActiveInScene || widget.Object.Parent is not { } parent)
                continue;
            var at = widget.Object.StageMiddle;
            // A widget whose middle is off the stage or covered by another cannot be pressed there
            // and is left out.
            if (at is not { X: > 0 and < Stage.Width, Y: > 0 and < Stage.Height }
                || runtime.Input.FindAt(at)?.GetInParents<Widget>() != widget)
                continue;
            var pixel = new SKPoint(at.X, at.Y);
            // The pointer first comes to rest over the widget, and the count is cleared
            // afterwards, so that a look or sound of hovering is not taken for the answer to the
            // press.
            runtime.Input.Move(0, pixel);
            runtime.Step(1 / 60.0);
            runtime.Step(0.5);
            var before = See(runtime, parent);
            heard = 0;
            runtime.Input.Press(0, pixel);
            runtime.Step(1 / 60.0);
            runtime.Step(1 / 60.0);
            if (before.AsSpan().SequenceEqual(See(runtime, parent)))
                silent.Add($"{widget.Object.Path} looks the same");
            if (heard == 0)
                silent.Add($"{widget.Object.Path} can't be heard");
            // Taken away before it is let go, so that nothing happens.
            runtime.Input.Move(0, new SKPoint(-50, -50));
            runtime.Input.Release(0, new SKPoint(-50, -50));
            runtime.Step(0.5);
        }
        Assert.True(silent.Count == 0, string.Join("\n", silent));
    }

    static byte[] See(Runtime runtime, SceneObject what)
    {
        // Captures only the given object, at half scale. The caller compares the bytes, so a
        // single pixel that differs counts as an answer.
        using var picture = runtime.Capture(what, 0.5f);
        using var pixels = SKBitmap.FromImage(picture);
        return pixels.Bytes;
    }

    /// <summary>
    /// Names that people chose may be cut off; what the game says may not, and neither may a number. Whatever is written must be large
    /// enough in the window that opens on a screen of 1920 x 1080, but for the print on cards: a press shows them larger.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    [InlineData("ja")]
    public void Whatever_the_game_says_fits_its_place_and_can_be_read(string language)
    {
        // The window is taken to be 972 pixels high, nine tenths of 1080, so this is the number of
        // window pixels to a stage unit.
        const float usualScale = 972 / Stage.Height, smallestLetters = 11;
        var faults = new List<string>();
        foreach (var name in TestScenes.All.Keys)
        {
            using var runtime = Open(name, language);
            foreach (var label in runtime.Scenes.FindAll<Label>().Where(label => label.Object.IsActiveInScene && label.Text.Length > 0))
            {
                // A cut label passes only if it is plain and has a letter in it: a plain surname
                // may be cut, a plain 1250 may not.
                if (label.Layout.IsCut && (!label.IsPlain || !label.Text.Any(char.IsLetter)))
                    faults.Add($"{name}: \"{label.Text}\" is cut off");
                // The second row of the matrix shows where the label's upright unit goes on the
                // stage, so its length is the scale of the letters' height even when the label is
                // turned.
                var place = label.Object.ToStage();
                var pixels = label.Style.Size * label.Layout.Scale * new Vector2(place.M21, place.M22).Length() * usualScale;
                if (pixels < smallestLetters && label.Object.GetInParents<FullCardViewModel>() == null)
                    faults.Add($"{name}: \"{label.Text}\" has only {pixels:0.0} pixels");
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>Any error can come up wherever one can, so each is put in the place of those that the scenes show.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    [InlineData("ja")]
    public void Every_error_fits_wherever_errors_are_shown(string language)
    {
        // Keys have the form errors.code.part, and a code can have several parts, hence Distinct.
        // The English texts supply the codes for all three languages.
        var codes = Texts.ReadLanguage(Content.Path("texts", "en")).Keys.Select(key => key.Split('.'))
            .Where(path => path[0] == "errors").Select(path => path[1]).Distinct().ToArray();
        var cut = new List<string>();
        foreach (var name in new[] { "error", "error-popup" })
        {
            using var runtime = Open(name, language);
            var labels = runtime.Scenes.FindAll<Label>()
                .Where(label =>
                    label.Object.IsActiveInScene && label.LocText?.LocString?.Key?.StartsWith("errors.", StringComparison.Ordinal) == true)
                .ToArray();
            // Without this, a scene that no longer shows an error would pass with nothing checked.
            Assert.NotEmpty(labels);
            foreach (var code in codes)
            {
                // Only the code is exchanged. The third part of the key stays, so each label goes
                // on showing its own part of the error.
                foreach (var label in labels)
                    label.LocText = $"errors.{code}.{label.LocText!.Value.LocString!.Value.Key!.Split('.')[2]}";
                runtime.Step(0.1);
                cut.AddRange(labels.Where(label => label.Layout.IsCut).Select(label => $"{name}: {label.Text}"));
            }
        }
        Assert.True(cut.Count == 0, string.Join("\n", cut));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Every_choice_of_every_filter_fits_its_field(string language)
    {
        using var runtime = Open("kit-dialog", language);
        var filters = new CardFilterDropdowns(runtime.Texts, default, Observer.Create<CardFilterParameters>(static _ => { }));
        var field = new DropdownViewModel(isFilter: true).At(32, 300, 410, 138);
        runtime.Scenes.Load("filter", field);
        // Finds the filters by reflection, so a new public method that returns a DropdownModel is
        // tested without a change here. It may have one parameter at most, which is given null.
        foreach (var model in typeof(CardFilterDropdowns).GetMethods().Where(method => method.ReturnType == typeof(DropdownModel))
            .Select(method => (DropdownModel)method.Invoke(filters, method.GetParameters().Length > 0 ? [null] : [])!))
        {
            field.Model = model;
            for (var i = 0; i < model.OptionDataList.Count; i++)
            {
                // Chooses without a notification, so no filter is applied while the choices are
                // walked through.
                field.Dropdown.SetWithoutNotify(i);
                runtime.Step(0.1);
                Assert.DoesNotContain(field.Object.FindAll<Label>(), label => label.Text == "" || label.Layout.IsCut);
            }
        }
    }
}
