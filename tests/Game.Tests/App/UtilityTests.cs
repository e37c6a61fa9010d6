/*
 * Checks small helpers one by one: model bindings, subjects, comparers, text and time functions,
 * and JSON. No test here starts a game; the one on frames steps a bare Runtime. The tests on
 * subjects and frames collect what observers hear in lists, some with -1 for completion, so that
 * one comparison covers values, order and end.
 */
using System.Globalization;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.PlayerState;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.App;

public class UtilityTests
{
    /// <summary>
    /// Its model is a string while the source sends plain objects, so BindReflective has to match
    /// them at run time.
    /// </summary>
    sealed class Sign : IViewModel<string>
    {
        public string Model { get; set; } = "";
    }

    [Fact]
    public void A_view_of_an_unknown_type_shows_every_model_until_it_is_let_go()
    {
        var (sign, models) = (new Sign(), new Subject<object?>());
        Assert.Null(ViewModel.BindReflective(sign, null));
        var binding = ViewModel.BindReflective(sign, models);
        models.OnNext("one");
        models.OnNext("two");
        binding!.Dispose();
        models.OnNext("three");
        Assert.Equal("two", sign.Model);
        // Binding to an object without a Model goes through; the failure comes only when a value
        // arrives, out of OnNext.
        ViewModel.BindReflective(new object(), models);
        Assert.Throws<MissingMemberException>(() => models.OnNext("four"));
    }

    [Fact]
    public void A_reliable_subject_keeps_what_nobody_heard_for_the_next_observer_only()
    {
        var subject = new ReliableSubject<int>();
        List<int> first = [], second = [], third = [];
        // With nobody subscribed, 1 and 2 are held. The first observer takes them, so the second
        // hears from 3 on.
        subject.OnNext(1);
        subject.OnNext(2);
        var one = subject.Subscribe(first.Add);
        var two = subject.Subscribe(second.Add);
        subject.OnNext(3);
        one.Dispose();
        two.Dispose();
        // Once both have left, holding begins anew, and the completion is held behind the 4.
        subject.OnNext(4);
        subject.OnCompleted();
        subject.Subscribe(third.Add, () => third.Add(-1));
        Assert.Equal([1, 2, 3], first);
        Assert.Equal([3], second);
        Assert.Equal([4, -1], third);
    }

    [Fact]
    public async Task A_reliable_subject_loses_and_doubles_nothing_while_observers_come()
    {
        for (var round = 0; round < 200; round++)
        {
            var subject = new ReliableSubject<int>();
            var heard = new List<int>();
            var producer = Task.Run(() => { for (var i = 0; i < 500; i++) subject.OnNext(i); }, TestContext.Current.CancellationToken);
            // Subscribes while the producer may be sending, so values can come from the held ones
            // and live, on different threads; hence the lock.
            using var subscription = subject.Subscribe(value => { lock (heard) heard.Add(value); });
            await producer;
            // 500 distinct values mean none was lost, and 500 in all that none came twice.
            Assert.Equal(500, heard.Distinct().Count());
            Assert.Equal(500, heard.Count);
        }
    }

    [Fact]
    public void Lists_are_equal_by_what_they_hold()
    {
        var lists = new ListContentsComparer<string?>();
        Assert.True(lists.Equals(null, []));
        Assert.True(lists.Equals(["a", null], ["a", null]));
        Assert.False(lists.Equals(["a", null], ["a", "b"]));
        Assert.False(lists.Equals(["a"], ["a", "b"]));
        Assert.True(new ArrayContentsComparer<int>().Equals([1, 2], [1, 2]));
    }

    [Fact]
    public void Texts_are_searched_without_accents_and_stripped_of_markup()
    {
        Assert.True("Müller".StartsWithIgnoreDiacritics("mul", CompareOptions.IgnoreCase));
        // The single letter Æ matches the two letters AE.
        Assert.True("Ægir".StartsWithIgnoreDiacritics("AE"));
        Assert.False("Muller".StartsWithIgnoreDiacritics("ul"));
        Assert.Equal("word", "<b>word</b>".RemoveRichText());
        Assert.Equal("<b>word</b> red", "<b>word</b> <color=red>red</color>".RemoveRichTextIgnoreTags("b"));
        Assert.Equal("abc", " a\tb \n c".RemoveWhitespace());
    }

    [Fact]
    public void A_schedule_is_on_from_its_start_until_just_before_its_end()
    {
        var (start, end) = (new DateTime(2024, 1, 1, 10, 0, 0, DateTimeKind.Utc), new DateTime(2024, 1, 1, 12, 0, 0, DateTimeKind.Utc));
        var schedule = new Schedule(start, end);
        Assert.True(TimeUtils.IsScheduleActive(schedule, start));
        // The end itself is already off, so schedules that follow each other do not overlap.
        Assert.False(TimeUtils.IsScheduleActive(schedule, end));
        Assert.False(TimeUtils.IsScheduleActive(schedule, start.AddTicks(-1)));
        Assert.True(TimeUtils.IsScheduleActive(null, start));
    }

    [Fact]
    public void A_burst_within_a_frame_goes_on_as_its_last_value_in_the_next()
    {
        using var runtime = new Runtime();
        var (source, seen) = (new Subject<int>(), new List<int>());
        source.ThrottleFrame(runtime).Subscribe(seen.Add, () => seen.Add(-1));
        source.OnNext(1);
        source.OnNext(2);
        Assert.Empty(seen);
        runtime.Step(0.01);
        // This value is still waiting when the source completes; it must go out first, in the next
        // step, and the completion after it.
        source.OnNext(3);
        source.OnCompleted();
        runtime.Step(0.01);
        Assert.Equal([2, 3, -1], seen);
    }

    [Fact]
    public void A_record_comes_back_from_its_text()
    {
        var json = new JSONService();
        var text = json.SerialiseString(new Dictionary<string, int> { ["Zoë"] = 7 });
        // The ë is written as it is, not as an escape.
        Assert.Equal("""{"Zoë":7}""", text);
        Assert.Equal(7, json.Deserialise<Dictionary<string, int>>(text)!["Zoë"]);
    }
}
