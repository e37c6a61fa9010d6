/*
 * Puts the common widgets on a page of a running runtime, gives them models, and checks the texts,
 * colours, callbacks and visibility that come out. xUnit builds a new instance for every test
 * case, so the constructor starts a fresh runtime with a fake clock, and Dispose ends it and
 * requires an empty log. Place adds an item to the shared page and steps the runtime; Tap presses
 * and releases at the item's middle. The fake clock and the runtime's steps advance separately, so
 * a test of passing time has to move both.
 */
using System.Reactive.Subjects;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Localisation;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using Microsoft.Extensions.Time.Testing;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Gives the common widgets their models and uses them.</summary>
public sealed class WidgetTests : IDisposable
{
    static readonly DateTime Noon = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    readonly RecordingLogger _log = new();
    readonly FakeTimeProvider _clock = new(Noon);
    readonly Runtime _runtime;
    readonly SceneObject _page = new("page");

    public WidgetTests()
    {
        _runtime = SpeakingRuntime.Start(_log, clock: _clock);
        _runtime.Scenes.Load("test", _page);
    }

    public void Dispose()
    {
        _runtime.Dispose();
        // Checked after the runtime is disposed, so that what is logged while it shuts down counts
        // too.
        Assert.Empty(_log.All);
    }

    /// <summary>
    /// The step lets the item be laid out before anybody reads or taps it. A second item needs its
    /// own y, as the choices beside the switches have, or the two would lie on each other and a tap
    /// could reach the wrong one.
    /// </summary>
    T Place<T>(T item, float y = 100) where T : ISceneItem
    {
        _page.Add(item.At(100, y, 500, 140).Object);
        _runtime.Step(0.1);
        return item;
    }

    /// <summary>
    /// Steps between press and release so that the runtime meets them in separate frames, and once
    /// more so that the effect is there when the test asserts. The point is taken once, so the
    /// release lands where the press did even if the item moves.
    /// </summary>
    void Tap(ISceneItem item)
    {
        var at = item.Object.StageMiddle;
        _runtime.Input.Press(0, new SKPoint(at.X, at.Y));
        _runtime.Step(0.1);
        _runtime.Input.Release(0, new SKPoint(at.X, at.Y));
        _runtime.Step(0.1);
    }

    /// <summary>
    /// The view model must be given the very toggle it sits on, hence the local. Without a group
    /// the toggle is free of all others.
    /// </summary>
    static ToggleViewModel NewToggle(ToggleGroup? group = null)
    {
        var toggle = new Toggle { Group = group };
        return toggle.And(new Box()).With(new ToggleViewModel { Toggle = toggle });
    }

    /// <summary>
    /// Leaves out empty labels and those in inactive objects, so an empty result means that nothing
    /// can be read, not that there are no labels.
    /// </summary>
    static string[] Texts(ISceneItem item) =>
        [.. item.Object.FindAll<Label>().Where(label => label.Object.IsActiveInScene && label.Text != "").Select(label => label.Text)];

    /// <summary>
    /// A started second counts as a whole one, so 59.2 becomes 60 and reads as 1 minute 0 seconds.
    /// Negative and infinite times become zeros. 90,061 is 86,400 + 3,600 + 60 + 1, one of each
    /// unit; with hours as the largest unit the day moves into them and makes 25.
    /// </summary>
    [Theory]
    [InlineData(59.2, UiUtils.TimeUnits.Days, 0, 0, 1, 0)]
    [InlineData(-3, UiUtils.TimeUnits.Days, 0, 0, 0, 0)]
    [InlineData(double.PositiveInfinity, UiUtils.TimeUnits.Days, 0, 0, 0, 0)]
    [InlineData(90_061, UiUtils.TimeUnits.Days, 1, 1, 1, 1)]
    [InlineData(90_061, UiUtils.TimeUnits.Hours, 0, 25, 1, 1)]
    [InlineData(3661, UiUtils.TimeUnits.Minutes, 0, 0, 61, 1)]
    [InlineData(3661, UiUtils.TimeUnits.Seconds, 0, 0, 0, 3661)]
    public void Time_is_said_in_the_largest_unit_allowed(double seconds, UiUtils.TimeUnits unit, params int[] expected) =>
        Assert.Equal(
            expected.Cast<object?>(),
            new[] { "Days", "Hours", "Minutes", "Seconds" }.Select(name => UiUtils.TimeParametersForSeconds(seconds, unit)[name]));

    [Fact]
    public void A_ready_text_wins_and_others_follow_the_language()
    {
        var heard = new List<string>();
        using var ready = _runtime.Texts.MaybeLocalise("Cup <b>final</b>", "common.yes").Subscribe(heard.Add);
        using var own = _runtime.Texts.MaybeLocalise("", "common.yes").Subscribe(heard.Add);
        using var none = _runtime.Texts.Localise(null).Subscribe(heard.Add);
        _runtime.Texts.Selected = _runtime.Texts.Find("de");
        // The first three are heard on subscribing: the ready text, the translated key in place of
        // an empty text, and nothing for no key. The change of language adds only "Ja", so neither
        // the ready text nor the missing key speaks again.
        Assert.Equal(["Cup <b>final</b>", "Yes", "", "Ja"], heard);
    }

    [Fact]
    public void A_countdown_runs_by_the_clock_in_the_words_for_its_length()
    {
        var bars = new List<float>();
        var countdown =
            Place(new Label()
                .With(new TimeRemainingViewModel
                {
                    TimeText = new Label(), ProgressBar = bars.Add, ExpiredString = "common.ok", MaxTimeUnits = UiUtils.TimeUnits.Days,
                }));
        // This label is no child of the countdown here, so it goes on the page by itself.
        var text = countdown.TimeText!;
        _page.Add(text);

        // A deadline in local time means the same moment.
        countdown.Model = new TimeRemainingModel(null, Noon.AddHours(49).ToLocalTime(), false, true);
        // From 49 hours, 46 pass and leave 3 hours, then 2.5 and leave 30 minutes, and the last
        // hour goes beyond the deadline, which brings the expired text.
        Assert.Equal("2 days 1 h", text.Text);
        _clock.Advance(TimeSpan.FromHours(46));
        _runtime.Step(0.1);
        Assert.Equal("3 h 0 min", text.Text);
        _clock.Advance(TimeSpan.FromHours(2.5));
        _runtime.Step(0.1);
        Assert.Equal("30:00", text.Text);
        _clock.Advance(TimeSpan.FromHours(1));
        _runtime.Step(0.1);
        Assert.Equal("OK", text.Text);

        var now = (int)_clock.GetUtcNow().ToUnixTimeSeconds();
        // This deadline is given in whole Unix seconds. 15 of 60 seconds remain, so the bar gets
        // 15 / 60 = 0.25, and text and bar are both right without another step.
        countdown.Model = new TimeRemainingModel(60, now + 15, false, false);
        Assert.Equal(("0:15", 0.25f), (text.Text, bars[^1]));
    }

    [Fact]
    public void A_countdown_can_leave_with_its_time_and_comes_back_with_a_new_one()
    {
        var alerts = 0;
        // The event at the clip's very start counts how often the alert is played.
        var alert = new Fieldmark.Engine.Animation.Clip<object>("alert", 0.5f).Event(0, _ => alerts++);
        var countdown = Place(
            new TimeRemainingViewModel { TimeText = new Label(), HideWhenFinished = true, ProgressBarAnimator = new(new object(), alert) });
        _page.Add(countdown.ProgressBarAnimator!);
        Assert.False(countdown.Object.Active);
        countdown.Model = new TimeRemainingModel(null, Noon.AddSeconds(6), false, false);
        Assert.True(countdown.Object.Active);
        // Clock and runtime move by the same tenth, so the countdown passes through its seconds
        // one by one. 70 steps make 7 seconds, one more than the deadline needs.
        for (var i = 0; i < 70; i++)
        {
            _clock.Advance(TimeSpan.FromSeconds(0.1));
            _runtime.Step(0.1);
        }
        Assert.Equal((false, 6), (countdown.Object.Active, alerts));
    }

    /// <summary>
    /// Zero is a count and is shown; a badge without a model, or with false, stays empty. The cases
    /// 99 and 100 lie on both sides of the limit.
    /// </summary>
    [Theory]
    [InlineData(0, "0")]
    [InlineData(99, "99")]
    [InlineData(100, "99+")]
    public void Badges_count_up_to_99(int count, string expected)
    {
        var badge = Place(new CtaViewModel());
        Assert.Empty(Texts(badge));
        badge.Model = new CtaModel(count);
        Assert.Equal([expected], Texts(badge));
        badge.Model = new CtaModel(true);
        Assert.Equal(["!"], Texts(badge));
        badge.Model = new CtaModel(false);
        Assert.Empty(Texts(badge));
    }

    [Fact]
    public void A_toggle_follows_its_model_silently_and_tells_it_what_the_player_does()
    {
        using var value = new BehaviorSubject<bool>(false);
        using var interactable = new BehaviorSubject<bool>(true);
        var heard = new List<bool>();
        var toggle = Place(NewToggle());
        toggle.Model = new ToggleModel { Label = "24 h", Value = value, Interactable = interactable, OnValueChanged = heard.Add };
        value.OnNext(true);
        Assert.True(toggle.Toggle.IsOn);
        Tap(toggle);
        // Only the tap is heard: it turned off what the model had turned on. The model's own true
        // never came back to it.
        Assert.Equal([false], heard);
        interactable.OnNext(false);
        Tap(toggle);
        Assert.Equal([false], heard);

        // A model without sources must let go of the old ones: the toggle can be used again, and a
        // later true from the old value no longer reaches it.
        toggle.Model = new ToggleModel { Label = "48 h" };
        Assert.True(toggle.Toggle.Interactable);
        value.OnNext(true);
        Assert.Equal((false, false), (toggle.Toggle.IsOn, value.HasObservers));
    }

    [Fact]
    public void A_dropdown_tells_only_what_the_player_chose()
    {
        var heard = new List<int>();
        var dropdown = Place(new DropdownViewModel(isFilter: true));
        // Index 1 selects "Speed" without a report, so the 2 set below is the only thing heard.
        dropdown.Model = new DropdownModel("Skill", ["All", "Speed", "Control"], 1) { OnValueChanged = heard.Add };
        Assert.Equal(["Skill", "Speed"], Texts(dropdown));
        dropdown.Dropdown.Selected = 2;
        Assert.Equal([2], heard);
        // With -1 nothing is selected, and only the caption is left to read.
        dropdown.Model = new DropdownModel("Sort by", ["Price", "Time"], -1);
        Assert.Equal(["Sort by"], Texts(dropdown));
    }

    /// <summary>
    /// The second format lacks its closing brace and can't be applied, so the bare value is shown
    /// instead.
    /// </summary>
    [Theory]
    [InlineData("{0} €", "120 €")]
    [InlineData("{0", "120")]
    public void A_field_shows_its_value_in_words_until_somebody_types(string format, string expected)
    {
        var heard = new List<string>();
        var field = Place(new FormattedInputFieldViewModel());
        field.DisplayTextFormatString = format;
        field.Model = new FormattedInputFieldModel("120") { ContentType = ContentType.Integer, OnInputChanged = heard.Add };
        _runtime.Step(0.1);
        Assert.Equal(expected, Assert.Single(field.Object.FindAll<Label>(), label => label.Enabled).Text);
        Tap(field);
        _runtime.Input.Text("5");
        _runtime.Step(0.1);
        // Now the input's own label is the one enabled, and the typed 5 has replaced the 120
        // rather than been added to it.
        Assert.Equal(field.InputField.Label, Assert.Single(field.Object.FindAll<Label>(), label => label.Enabled));
        Assert.Equal(["5"], heard);

        // The answer doesn't disturb whoever is typing, and is what he sees when he is done.
        field.Model = new FormattedInputFieldModel("6");
        Assert.Equal("5", field.InputField.Text);
        _runtime.Input.Key("Return", true);
        _runtime.Step(0.1);
        Assert.Equal("6", field.InputField.Text);
    }

    [Fact]
    public void The_top_bar_shows_every_currency_that_was_asked_for()
    {
        var bar = Place(new TopBarViewModel());
        bar.Model = new TopBarModel(new Dictionary<string, int> { ["GOLD"] = 1240, ["OTHER"] = 7 }, "SEASON", "GOLD");
        // Currencies come in the order asked for. SEASON has no balance and shows 0, OTHER was not
        // asked for and is missing, and a narrow no-break space parts the thousands.
        Assert.Equal(["0", "1\u202f240"], Texts(bar));
        bar.Model = new TopBarModel(null, "GOLD");
        Assert.Equal(["0"], Texts(bar));
    }

    [Fact]
    public void Buttons_open_pages_outside_the_game_and_nothing_else()
    {
        var button = Place(Fieldmark.Client.Kit.Controls.Button("common.ok")).And(new ExternalURLButton("https://example.org/rules"));
        _runtime.Step(0.1);
        Tap(button);
        Assert.Equal("https://example.org/rules", $"{_runtime.Device.OpenedUrl}");
    }

    /// <summary>
    /// As hours, the 2 days become 48, and with the 3 that makes 51, while the days drop to 0.
    /// </summary>
    [Theory]
    [InlineData(false, 2, 3)]
    [InlineData(true, 0, 51)]
    public void The_days_of_a_span_may_count_as_hours(bool asHours, int days, int hours) =>
        Assert.Equal([days, hours, 4, 5], LocalisationTime.ParametersForTimeSpan(new TimeSpan(2, 3, 4, 5), asHours).Values);

    [Fact]
    public void A_row_of_dots_marks_the_page_in_view_and_leads_to_the_others()
    {
        // No page has this number, so a tap that reaches nothing can't pass for a choice.
        var chosen = -1;
        var row = new Row().Object;
        var dots = Place(row.With(new PageIndicatorContainerViewModel { Template = static () => new() }));
        PageIndicatorModel Page(int page) => new() { Focused = page == 1, OnPageIndicatorClicked = () => chosen = page };
        dots.Model = new() { Models = [Page(0), Page(1), Page(2)] };
        _runtime.Step(0.1);

        Assert.Equal([Palette.Line, Palette.Chalk, Palette.Line], row.FindAll<Box>().Select(dot => dot.Colour));
        Tap(dots.ActiveViewModels[2]);
        Assert.Equal(2, chosen);
    }

    [Fact]
    public void Switches_in_a_list_are_free_of_each_other_and_choices_in_a_group_are_not()
    {
        var (list, row, group) = (new Column().Object, new Row().Object, new ToggleGroup());
        var switches = Place(list.With(new ToggleContainerViewModel { Template = static () => NewToggle().Tall(84) }));
        var choices = Place(row.With(new ToggleGroupViewModel { Template = () => NewToggle(group).Sized(200, 100) }), 600);
        switches.Model = new([new(), new()]);
        choices.Model = new([new(), new()]);
        _runtime.Step(0.1);

        var toggles = switches.ActiveViewModels.Concat(choices.ActiveViewModels).Select(view => view.Toggle).ToList();
        toggles.ForEach(Tap);
        // All four are tapped in turn. The switches both stay on, while the second choice turns
        // off the first, since every choice is built with the same group.
        Assert.Equal([true, true, false, true], toggles.Select(toggle => toggle.IsOn));
    }

    [Fact]
    public void What_is_tinted_with_a_button_follows_its_state()
    {
        var (button, caption) = (new Button(), new Box());
        // The caption is never placed on the page; its colour comes only from being named here.
        var tint = new MultiTintButton { AdditionalTargetGraphics = [caption], Normal = SKColors.Red, Disabled = SKColors.Blue };
        Place(button.And(tint));
        Assert.Equal(SKColors.Red, caption.Colour);

        button.Interactable = false;
        // The colour fades, so after 0.05 seconds it must lie between the two, and after 0.15 in
        // all it must have arrived.
        _runtime.Step(0.05);
        Assert.DoesNotContain(caption.Colour, new[] { SKColors.Red, SKColors.Blue });
        _runtime.Step(0.1);
        Assert.Equal(SKColors.Blue, caption.Colour);
    }
}
