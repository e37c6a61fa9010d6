/*
 * Checks how the tooltip service ends its hints and when it reports a tutorial step. The
 * constructor connects the service to a runtime and to Reports, and keeps the latest model in
 * _shown, which is null when no hint is up. Tests create hints with Hint, end them in several
 * ways, then compare _shown and the recorded steps.
 */
using System.Reactive;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Hints hold up a match and report the steps of the tutorial: no wait may last, and no step count twice.</summary>
public sealed class TooltipTests : IDisposable
{
    readonly Runtime _runtime = new(log: new RecordingLogger());
    readonly Reports _reports = new();
    readonly TooltipService _tooltips = new();
    TooltipModel? _shown;

    public TooltipTests()
    {
        _tooltips.Initialise(_reports, _runtime);
        _tooltips.TooltipModel.Subscribe(model => _shown = model);
    }

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData("confirmed", TaskStatus.RanToCompletion, "step")]
    [InlineData("replaced", TaskStatus.RanToCompletion, "")]
    [InlineData("cleared", TaskStatus.RanToCompletion, "")]
    [InlineData("left", TaskStatus.Canceled, "")]
    public void The_wait_for_a_hint_ends_however_the_hint_goes(string how, TaskStatus expected, string reported)
    {
        var waiting = Hint("first", "step").Block();
        Assert.False(waiting.IsCompleted);

        switch (how)
        {
            case "confirmed": _shown!.OnClosed!(); break;
            case "replaced": Hint("second").Show(); break;
            case "cleared": _tooltips.ClearTooltip(); break;
            case "left": _tooltips.Reset(); break;
        }

        // The status is read without awaiting, so the task must be finished by the time the call
        // that ends the hint returns. Reset alone cancels it, and only a confirmed hint reports
        // its step.
        Assert.Equal((expected, reported), (waiting.Status, string.Join(" ", _reports.Steps)));
        Assert.Equal(how == "replaced" ? "second" : null, _shown?.Text.Key);
    }

    [Fact]
    public void A_request_is_reported_once_when_it_has_gone_for_good()
    {
        Hint("pass", "step").Show().Clear();
        var again = Hint("pass", "step").Show();
        // The same request is up again, so clearing its first showing doesn't count as the end of
        // it.
        Assert.False(_tooltips.ShouldSendFtueEvent());

        again.Clear();
        Hint("next").Show();
        // A handle cleared twice must not take away "next", which has replaced it. The report for
        // "pass" stays due until it is sent, and the second sending adds nothing.
        again.Clear();
        Assert.True(_tooltips.ShouldSendFtueEvent() && _tooltips.LastTooltipHandleEquals("pass"));
        _tooltips.SendFtueEvent();
        _tooltips.SendFtueEvent();

        Assert.Equal(["step"], _reports.Steps);
        Assert.Equal("next", _shown!.Text.Key);
    }

    [Fact]
    public void A_hint_follows_its_target_and_outlives_it()
    {
        var target = new SceneObject("Target").At(10, 20, 100, 50);
        _runtime.Scenes.Load("scene", new SceneObject("Root", target));
        _tooltips.CreateTooltip("text").WithTarget(target).Show();

        target.At(300, 400, 100, 50);
        // The rectangle is brought up to date in a step, not when the target moves.
        _runtime.Step(0.1);
        Assert.Equal(SKRect.Create(300, 400, 100, 50), _shown!.TargetRect);

        target.Destroy();
        _runtime.Step(0.1);
        // The model is still there; it has just lost its rectangle.
        Assert.Null(_shown.TargetRect);
    }

    Tooltip Hint(string text, string report = "") => _tooltips.CreateTooltip(text, report).Popup();

    /// <summary>
    /// Records the one call that the service is expected to make. The other members throw, so a
    /// test that reaches them fails.
    /// </summary>
    sealed class Reports : IFtueService
    {
        public List<string> Steps { get; } = [];

        public IObservable<IReadOnlyList<string>> FtueStagesCompleted => throw new NotSupportedException();

        public void SendFtueStageCompleteEvent(string stage) => Steps.Add(stage);

        public void SendFtueExternalStageCompleteEvent(string stage) => throw new NotSupportedException();

        public void CompleteFtueStage(string stage) => throw new NotSupportedException();

        public void CompleteAllFtueStages() => throw new NotSupportedException();

        public IObservable<Unit> DeleteFtue() => throw new NotSupportedException();
    }
}
