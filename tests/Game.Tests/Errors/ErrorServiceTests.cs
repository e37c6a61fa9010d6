/*
 * Tests the error service on its own terms: which error is on top, when its stream ends and when a
 * failed source runs again. Screen stands in for the generic handler and notes what it is asked to
 * show, while _clock moves when a test advances it. Errors are told apart by their instance, so an
 * error that is shown again appears in Shown a second time.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Errors;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Errors;

public sealed class ErrorServiceTests : IDisposable
{
    sealed class Screen : IErrorHandler
    {
        public List<string> Shown { get; } = [];

        /// <summary>
        /// The code of the error picks the outcome: "broken" throws, "unwanted" is refused with
        /// false, and others are noted and accepted.
        /// </summary>
        public bool ShowException(ErrorDisplay errorDisplay)
        {
            if (errorDisplay.Code == "broken")
                throw new InvalidOperationException("This one can't be shown.");
            if (errorDisplay.Code == "unwanted")
                return false;
            Shown.Add(errorDisplay.Instance);
            return true;
        }
    }

    readonly Screen _screen = new();
    readonly FakeTimeProvider _clock = new();
    readonly TestGame _game;
    readonly IErrorService _errors;

    public ErrorServiceTests()
    {
        // The key decides which handler is replaced. _screen and _clock are set by their
        // initialisers, which run before this constructor's body.
        _game = new TestGame(timeProvider: _clock, replace: services =>
            services.RegisterInstance(_screen).Keyed<IErrorHandler>(ErrorHandlerType.Generic));
        _errors = _game.Get<IErrorService>();
    }

    public void Dispose() => _game.Dispose();

    static ClientException Error(string instance, string code = "code") => new(instance, code, "text");

    /// <summary>
    /// The list goes on filling after it is returned: "gone" when the error is dismissed, "end"
    /// when its stream completes.
    /// </summary>
    List<string> Report(string instance, string code = "code")
    {
        var events = new List<string>();
        _errors.ReportException(Error(instance, code)).Subscribe(_ => events.Add("gone"), () => events.Add("end"));
        return events;
    }

    [Fact]
    public void The_newest_error_is_shown_and_the_one_below_comes_back_a_frame_after_it_is_dismissed()
    {
        var a = Report("a");
        var b = Report("b");
        Assert.True(_errors.DismissError("b", 0));
        Assert.Equal(["gone", "end"], b);
        Assert.Empty(a);
        Assert.Equal(["a", "b"], _screen.Shown);
        // The error below doesn't come back within DismissError, but needs the game to step.
        _game.Step();
        _game.Step();
        Assert.Equal(["a", "b", "a"], _screen.Shown);
        Assert.True(_errors.DismissError("a", 500));
        // An error that is already gone gives false.
        Assert.False(_errors.DismissError("a", 0));
    }

    [Fact]
    public void What_fails_again_while_all_errors_are_dismissed_is_shown_anew()
    {
        var runs = 0;
        using var subscription = Observable.Defer(() => Observable.Throw<int>(Error($"run {++runs}"))).UseErrorService(_errors, retry: true)
            .Subscribe();
        // Dismissing run 1 makes the source run and fail again within this call. Run 2 has to be
        // shown and not swept away with the rest.
        _errors.DismissAllErrors();
        Assert.Equal(["run 1", "run 2"], _screen.Shown);
    }

    [Theory]
    [InlineData("unwanted")]
    [InlineData("broken")]
    public void What_can_not_be_shown_is_dropped_and_gives_way_to_the_error_below(string code)
    {
        Report("a");
        // The stream of b is over before Report returns, and a is shown for the second time
        // without a step of the game.
        Assert.Equal(["gone", "end"], Report("b", code));
        Assert.Equal(["a", "a"], _screen.Shown);
    }

    [Fact]
    public void Dismissing_all_ends_every_stream_the_newest_first_and_shows_nothing()
    {
        var ended = new List<string>();
        foreach (var instance in (string[])["a", "b", "c"])
            _errors.ReportException(Error(instance)).Subscribe(static _ => { }, () => ended.Add(instance));
        _errors.DismissAllErrors();
        Assert.Equal(["c", "b", "a"], ended);
        // Some frames pass in which an error from below could come back. Three entries mean that
        // a, b and c were shown once each.
        _game.Step(0.1);
        Assert.Equal(3, _screen.Shown.Count);
    }

    [Fact]
    public void Without_retry_a_failing_stream_ends_at_once_and_keeps_its_values()
    {
        // Wait blocks until the stream ends, and nobody dismisses the error here, so the test
        // would hang if the stream waited for the player. The failure arrives as OnCompleted, not
        // as OnError.
        var events = Observable.Return(1).Concat(Observable.Throw<int>(Error("a"))).UseErrorService(_errors, retry: false)
            .Materialize().Select(item => item.Kind).ToList().Wait();
        Assert.Equal([NotificationKind.OnNext, NotificationKind.OnCompleted], events);
        Assert.Equal(["a"], _screen.Shown);
    }

    [Fact]
    public void With_retry_the_source_runs_again_when_the_player_has_dismissed_the_error()
    {
        var runs = new List<Subject<int>>();
        var values = new List<int>();
        // Defer makes a new subject for each subscription, so runs.Count is the number of times
        // the source was started.
        using var subscription = Observable.Defer(() =>
        {
            runs.Add(new Subject<int>());
            return runs[^1];
        }).UseErrorService(_errors, retry: true).Subscribe(values.Add);
        runs[0].OnNext(1);
        runs[0].OnError(Error("a"));
        // Half a minute without a dismissal must not start the source again.
        _game.Step(30);
        Assert.Single(runs);
        _errors.DismissError("a", 0);
        Assert.Equal(2, runs.Count);
        runs[1].OnNext(2);
        runs[1].OnError(Error("b"));
        _errors.DismissError("b", 0);
        Assert.Equal(3, runs.Count);
        Assert.Equal([1, 2], values);
    }

    [Fact]
    public void A_source_that_keeps_failing_unseen_is_retried_ever_more_slowly()
    {
        var runs = 0;
        var subscription = Observable.Defer(() =>
        {
            runs++;
            // The handler refuses this error, so no player holds up the retry. Without growing
            // pauses the source would fail and restart without end.
            return Observable.Throw<int>(Error("x", "unwanted"));
        }).UseErrorService(_errors, retry: true).Subscribe();
        Assert.Equal(2, runs); // The first retry is immediate.
        Wait(seconds: 120);
        // A retry each second would give over 100 runs in these 120 seconds.
        Assert.InRange(runs, 10, 25);
        subscription.Dispose();
        var atEnd = runs;
        // Disposing also has to call off a retry that is already waiting for its time.
        Wait(seconds: 60);
        Assert.Equal(atEnd, runs);

        void Wait(int seconds)
        {
            for (; seconds > 0; seconds--)
            {
                // The clock goes first, so that timers that have come due fire before the frame
                // that may act on them.
                _clock.Advance(TimeSpan.FromSeconds(1));
                _game.Step();
            }
        }
    }
}
