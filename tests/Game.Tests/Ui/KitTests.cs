/*
 * Drives the kit's widgets through the runtime's input and checks where they end up and which
 * events they raise. Tests put a widget on _page, act with Tap, Press and Type, which also step
 * the frames, and let handlers write to _events. Take then returns the events in order and empties
 * the list, so a check covers what happened since the last one. Setters named SetWithoutNotify are
 * expected to add nothing to that list.
 */
using System.Numerics;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using SkiaSharp;
using Xunit;
using static Fieldmark.Client.Kit.Controls;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Uses the widgets as a player does: with a finger and a keyboard.</summary>
public sealed class KitTests : IDisposable
{
    readonly RecordingLogger _log = new();
    readonly Runtime _runtime;
    readonly SceneObject _page = new("page");
    readonly List<string> _events = [];

    public KitTests()
    {
        _runtime = new Runtime(log: _log);
        _runtime.Sounds.Events = SoundSet.Events;
        _runtime.Scenes.Load("test", _page);
    }

    /// <summary>
    /// Makes a logged entry fail the test, whichever it was. The runtime goes first, so that what
    /// it logs while closing counts too.
    /// </summary>
    public void Dispose()
    {
        _runtime.Dispose();
        Assert.Empty(_log.All);
    }

    void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            _runtime.Step(1 / 60.0);
    }

    void Tap(ISceneItem item, float partX = 0.5f, float partY = 0.5f) =>
        Tap(item.Object.ToStage(item.Object.Size * new Vector2(partX, partY)));

    /// <summary>
    /// Holds the finger down for 3 frames and then waits 30, half a second, so that what the tap
    /// sets off has time to move before the next check.
    /// </summary>
    void Tap(Vector2 at)
    {
        _runtime.Input.Press(0, new SKPoint(at.X, at.Y));
        Step(3);
        _runtime.Input.Release(0, new SKPoint(at.X, at.Y));
        Step(30);
    }

    /// <summary>
    /// Sends all keys down before the first goes up, so "Left Ctrl", "A" is a chord. A key named
    /// twice goes down twice, which is how "Left", "Left" moves the caret by two.
    /// </summary>
    void Press(params string[] keys)
    {
        foreach (var key in keys)
            _runtime.Input.Key(key, true);
        foreach (var key in keys)
            _runtime.Input.Key(key, false);
        Step();
    }

    void Type(string text)
    {
        _runtime.Input.Text(text);
        Step();
    }

    string Take()
    {
        var text = string.Join(" ", _events);
        _events.Clear();
        return text;
    }

    [Fact]
    public void A_button_sinks_within_a_frame_and_one_that_is_off_does_nothing()
    {
        var button = Button("common.ok").At(100, 100, 400, 120);
        button.Clicked += () => _events.Add("click");
        _page.Add(button);
        Step();
        _runtime.Input.Press(0, new SKPoint(300, 150));
        Step(2);
        // The label starts at 100. It must have moved by more than 1 after two frames and stand at
        // 108 after twelve.
        Assert.True(button.Label().Object.StageRect.Top > 101);
        Step(10);
        Assert.Equal(108, button.Label().Object.StageRect.Top);
        _runtime.Input.Release(0, new SKPoint(300, 150));
        Step(20);
        Assert.Equal((100, "click"), (button.Label().Object.StageRect.Top, Take()));
        button.Interactable = false;
        Tap(button);
        button.Interactable = true;
        // The button itself is on again here; the layer on its parent has to keep the tap from it.
        _page.Attach(new Layer { Interactable = false });
        Tap(button);
        Assert.Equal("", Take());
    }

    [Fact]
    public void Of_a_group_of_switches_one_is_on_and_the_new_one_speaks_last()
    {
        var group = new ToggleGroup();
        var toggles = new Toggle[3];
        for (var i = 0; i < 3; i++)
        {
            // A copy for each round, since the handlers would otherwise share i and all read 3.
            var name = $"{i}";
            toggles[i] = Switch().At(100, 100 + 100 * i, 108, 60);
            toggles[i].Group = group;
            toggles[i].Changed += isOn => _events.Add(name + (isOn ? "+" : "-"));
            _page.Add(toggles[i]);
        }
        Tap(toggles[0]);
        Tap(toggles[2]);
        Tap(toggles[2]);
        // The old switch reports "0-" before the new one reports "2+", and a second tap on the
        // active one changes nothing. SetWithoutNotify moves the group's active switch too,
        // without an event from the one that goes off.
        Assert.Equal(("0+ 0- 2+", toggles[2]), (Take(), group.Active));
        toggles[1].SetWithoutNotify(true);
        Assert.Equal(("", toggles[1]), (Take(), group.Active));
    }

    [Fact]
    public void A_slider_follows_the_finger_and_a_selector_the_tap()
    {
        var slider = Slider(0, 10, wholeNumbers: true).At(100, 100, 500, 60);
        slider.Changed += value => _events.Add($"{value}");
        var selector = Selector("common.yes", "common.no", "common.ok").At(100, 200, 600, 80);
        selector.Changed += index => _events.Add($"#{index}");
        _page.Children(slider, selector);
        Tap(slider, 0.31f);
        // The finger comes down at 30 % of the width, still about 3, and leaves far beyond the
        // right end at 600, so the value stops at 10. The second tap on the selector hits the
        // option already chosen and raises nothing.
        _runtime.Input.Press(0, new SKPoint(250, 130));
        _runtime.Input.Move(0, new SKPoint(2000, 900));
        Step();
        _runtime.Input.Release(0, new SKPoint(2000, 900));
        Step();
        slider.SetWithoutNotify(5);
        Tap(selector, 0.9f);
        Tap(selector, 0.9f);
        selector.SetWithoutNotify(0);
        Assert.Equal("3 10 #2", Take());
    }

    [Fact]
    public void A_dropdown_opens_on_top_of_everything_and_closes_with_a_choice_or_a_tap_elsewhere()
    {
        var dropdown = Dropdown([.. Enumerable.Range(0, 30).Select(i => $"Option {i}")]).At(100, 1700, 420, 84);
        dropdown.Changed += index => _events.Add($"{index}");
        // The box comes after the dropdown and covers the page down to 1600, where the list opens.
        // Options can be picked there only if the open list lies above the box.
        _page.Children(dropdown, new Box().Blocking().At(0, 0, 1080, 1600));
        Tap(dropdown);
        Assert.True(dropdown.IsOpen);
        Tap(new Vector2(900, 50));
        Assert.False(dropdown.IsOpen);
        Tap(dropdown);
        _runtime.Input.Scroll(new SKPoint(300, 1400), 0, -5);
        Step(60);
        Tap(new Vector2(300, 1600));
        Assert.False(dropdown.IsOpen);
        Assert.Equal($"{dropdown.Selected}", Take());
        // A range, since the place where the scrolling stops decides which option lies under the
        // finger. The check before it shows that the earlier tap at the top closed the list
        // without a choice.
        Assert.InRange(dropdown.Selected, 10, 22);
        dropdown.SetWithoutNotify(-1);
        dropdown.Options = ["one"];
        Assert.Equal(("", -1), (Take(), dropdown.Selected));
    }

    [Fact]
    public void A_field_is_edited_like_everywhere_else()
    {
        var field = Field().At(100, 100, 500, 92);
        field.MaxLength = 12;
        field.Changed += text => _events.Add(text);
        field.Ended += text => _events.Add($"[{text}]");
        _page.Add(field);
        // Nothing has the focus yet, so this text goes nowhere and raises no event.
        Type("lost");
        Tap(field);
        Assert.NotNull(_runtime.Input.TextFocus);
        Type("Mirla");
        Press("Left", "Left");
        Type("e");
        Press("End");
        Press("Left Shift", "Left");
        Assert.Equal("Mirla Mirela", Take());
        // Replaces the "a" selected with Shift and Left. The emoji is a thumb plus a skin tone,
        // and one Backspace must remove both.
        Type("👍🏽");
        Press("Backspace");
        Press("Left Ctrl", "A");
        Press("Left Ctrl", "C");
        Press("End");
        Press("Left Ctrl", "V");
        Press("Left Ctrl", "V");
        Press("Return");
        // "Mirel" is copied and pasted twice after itself: 5, 10, then 15 characters, of which
        // MaxLength keeps 12. Return raises Ended and gives up the focus.
        Assert.Equal("Mirel👍🏽 Mirel MirelMirel MirelMirelMi [MirelMirelMi]", Take());
        Assert.Null(_runtime.Input.TextFocus);
        Tap(field);
        Type("x");
        Press("Escape");
        Assert.Equal("MirelMirelMi", field.Text);
        field.SetWithoutNotify("one two  six");
        Tap(field);
        Press("Home");
        // Moves by words: to 4, before "two", then over both spaces to 9, before "six". Delete
        // takes the "s", Ctrl and Left go back to 4, and Delete takes the "t".
        Press("Left Ctrl", "Right");
        Press("Left Ctrl", "Right");
        Press("Delete");
        Press("Left Ctrl", "Left");
        Press("Delete");
        Press("Return");
        Assert.Equal("one wo  ix", field.Text);
        // An emoji is one character, and is never cut in two.
        field.SetWithoutNotify("MirelMirelM👍👍");
        // Eleven letters and one emoji make the 12 characters allowed, though they take 13 chars
        // in the string.
        Assert.Equal("MirelMirelM👍", field.Text);
        Tap(field);
        Press("End");
        Type("👍🏽");
        Assert.Equal("MirelMirelM👍", field.Text);
        Take();
        field.ContentType = ContentType.Integer;
        field.SetWithoutNotify("12a\n5");
        Assert.Equal(("", "125"), (Take(), field.Text));
    }

    [Fact]
    public void A_thrown_list_runs_on_comes_to_rest_and_leaves_its_buttons_alone()
    {
        var button = Button("common.ok").Tall(300);
        button.Clicked += () => _events.Add("click");
        var content = new Column().Tall(3000).Children(button);
        var scroll = new ScrollView { Content = content }.And(new Mask()).At(0, 0, 1080, 1000).Children(content);
        _page.Add(scroll);
        Step();
        _runtime.Input.Press(0, new SKPoint(500, 250));
        // Moves 25 a frame over 200 in all, so the list still has speed when the finger leaves.
        // The press starts on the button, which must not take the drag for a click.
        for (var y = 250; y >= 50; y -= 25)
        {
            _runtime.Input.Move(0, new SKPoint(500, y));
            Step();
        }
        _runtime.Input.Release(0, new SKPoint(500, 50));
        Step();
        var released = scroll.OffsetOf(Axis.Vertical);
        Step(300);
        var rest = scroll.OffsetOf(Axis.Vertical);
        Assert.InRange(released, 170, 240);
        // It has to run at least 200 further by itself. The upper bound 2000 is the content's 3000
        // less the 1000 on view, the same end at which ScrollTo stops below.
        Assert.InRange(rest, released + 200, 2000);
        Assert.Equal(-rest, content.Object.Corner.Y, 0);
        Step();
        Assert.Equal((rest, ""), (scroll.OffsetOf(Axis.Vertical), Take()));
        scroll.ScrollTo(Axis.Vertical, 99999);
        Assert.Equal(2000, scroll.OffsetOf(Axis.Vertical));
    }
}
