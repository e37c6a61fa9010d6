/*
 * Tests two kinds of list that fill views from models: a short one that gives each model a view,
 * and a long one that moves a few views along as it scrolls. Both use Entry as the view. Show
 * assigns models to a short list and returns the hooks it called and what is visible; Long starts
 * a runtime with a long list in it, and Seen tells which entries stand where. The tests compare
 * those strings.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Engine;
using Fieldmark.Engine.Layout;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

public class ListTests
{
    /// <summary>
    /// Counts assignments to Model, the same value again included, so that a test can tell how
    /// often the list refills its views.
    /// </summary>
    sealed class Entry : Component, IViewModel<string?>
    {
        public int Changes;

        public string? Model
        {
            get;
            set
            {
                field = value;
                Changes++;
            }
        }
    }

    sealed class ShortModel : BaseContainerModel<string>;

    /// <summary>
    /// Writes down the hooks in the order they are called. A spawned or despawned view is noted by
    /// its place among the container's children, which shows whether old views are used again or
    /// new ones added.
    /// </summary>
    sealed class ShortList(bool reversed = false) : BaseContainerViewModel<Entry, ShortModel, string>
    {
        public List<string> Calls = [];
        protected override bool ReverseModelAssignment => reversed;
        protected override void OnBeforeProcessChildren() => Calls.Add("before");
        protected override void OnAfterProcessChildren() => Calls.Add("after");
        protected override void OnAfterChildLayout(Entry view, string model) => Calls.Add(model);
        protected override void OnChildSpawned(Entry view) => Calls.Add("+" + Container!.Children.ToList().IndexOf(view.Object));
        protected override void OnChildDespawned(Entry view) => Calls.Add("-" + Container!.Children.ToList().IndexOf(view.Object));
    }

    /// <summary>
    /// A plain null stands for the whole array, not for one null entry, so Show(list, null) assigns
    /// a model whose Models is null. Hidden children are left out of the second half.
    /// </summary>
    static string Show(ShortList list, params string[]? models)
    {
        list.Calls.Clear();
        list.Model = new ShortModel { Models = models };
        return string.Join(" ", list.Calls) + " | "
            + string.Join(" ", list.Container!.Children.Where(c => c.Active).Select(c => c.Get<Entry>()?.Model));
    }

    [Fact]
    public void A_short_list_reuses_its_views_by_place_and_destroys_none()
    {
        var container = new SceneObject("container", new Entry(), new SceneObject("other").Hidden());
        var list = new ShortList { Container = container, Template = () => new Entry() };
        // Place 0 is the view already in the container and place 1 the hidden object, which is no
        // Entry and stays as it is. The template adds 2 and 3; they go with "d" and come back at
        // the same places with "e f g".
        Assert.Equal("before +0 +2 +3 a b c after | a b c", Show(list, "a", "b", "c"));
        Assert.Equal("before -2 -3 d after | d", Show(list, "d"));
        Assert.Equal("before +2 +3 e f g after | e f g", Show(list, "e", "f", "g"));
        Assert.Equal("before -0 -2 -3 after | ", Show(list, null));
        Show(list, "x");
        // Unlike a model without Models, no model at all leaves the views as they were.
        list.Model = null;
        Assert.Equal("x", Assert.Single(list.ActiveViewModels).Model);
    }

    [Fact]
    public void A_list_without_a_template_shows_as_much_as_it_has_views_for()
    {
        var list = new ShortList(reversed: true) { Container = new SceneObject("container", new Entry(), new Entry()) };
        // Two views and no template leave no room for "c". Reversed assignment fills "b" before
        // "a", but they still stand as a, b.
        Assert.Equal("before +0 +1 b a after | a b", Show(list, "a", "b", "c"));
    }

    sealed class LongModel : BaseLargeCapacityContainerModel<string>;

    sealed class LongList : BaseLargeCapacityContainerViewModel<Entry, LongModel, string>;

    static LongModel Entries(int count, int start = 0) =>
        new() { Models = [.. Enumerable.Range(0, count).Select(i => $"{i}")], StartingModelIndex = start };

    /// <summary>
    /// The caller must dispose the runtime. With this spacing and padding, entries start 120 apart,
    /// the first at 5.
    /// </summary>
    static (Runtime Runtime, LongList List) Long(int height = 600)
    {
        var runtime = new Runtime();
        var list = new LongList { Template = () => new Entry(), Spacing = 10, Padding = 5 };
        runtime.Scenes.Load("list", list.At(0, 0, 500, height));
        return (runtime, list);
    }

    /// <summary>What lies where on the screen, from the top.</summary>
    static string Seen(LongList list) => string.Join(" ", list.Content!.Children
        .Where(c => c.Active && c.Corner.Y < list.Object.Height && c.Corner.Y + c.Height > 0)
        .OrderBy(c => c.Corner.Y).Select(c => $"{c.Get<Entry>()!.Model}@{c.Corner.Y:0}"));

    [Fact]
    public void A_long_list_scrolls_with_a_few_views_and_changes_one_for_each_entry_that_comes()
    {
        var (runtime, list) = Long();
        using var _ = runtime;
        list.Model = Entries(10_000);
        // 10,000 steps of 120, less the spacing of 10 that the last entry doesn't need.
        Assert.Equal((10, 1_199_990.0), (list.PoolSize, list.LengthOf(Axis.Vertical)));
        Assert.Equal("0@5 1@125 2@245 3@365 4@485", Seen(list));
        var entries = list.Object.FindAll<Entry>().ToArray();
        var before = entries.Sum(e => e.Changes);
        for (var offset = 0; offset <= 120 * 40; offset += 30)
        {
            list.ScrollTo(Axis.Vertical, offset);
            // The whole division moves on at offset 105, where the end of the first entry leaves
            // the top: offset 90 still gives 0, offset 120 gives 1.
            Assert.StartsWith($"{(offset + 15) / 120}@", Seen(list));
        }
        // Forty entries come into view on the way. Refilling all ten views at each step would
        // count far more.
        Assert.InRange(entries.Sum(e => e.Changes) - before, 36, 41);
        list.SetNormalizedPosition(1, Axis.Vertical);
        Assert.EndsWith("9998@375 9999@495", Seen(list));
        list.ScrollTo(Axis.Vertical, 5000 * 120);
        Assert.Equal("5000@5 5001@125 5002@245 5003@365 5004@485", Seen(list));
        Assert.Equal(0.5f, list.GetNormalizedPosition(Axis.Vertical), 2);
        Assert.Equal(10, list.Object.FindAll<Entry>().ToArray().Length);
    }

    [Theory]
    [InlineData(50, 48)]
    [InlineData(995, 990)]
    [InlineData(1, 0)]
    public void An_entry_to_start_with_comes_half_a_screen_below_the_top(int start, int expected)
    {
        var (runtime, list) = Long();
        using var _ = runtime;
        list.Model = Entries(1000);
        list.Model = Entries(1000, start);
        // The list writes the entry it really starts from back into the model. 50 becomes 48, two
        // entries higher; 1 can't go above 0; 995 becomes 990, the last place from which ten views
        // still find entries.
        Assert.Equal(expected, list.Model.StartingModelIndex);
        Assert.Contains($"{start}@", Seen(list));
    }

    [Fact]
    public void New_entries_keep_the_place_and_a_shorter_list_shows_its_end()
    {
        var (runtime, list) = Long();
        using var _ = runtime;
        list.Model = Entries(500);
        list.ScrollTo(Axis.Vertical, 100 * 120);
        list.Model = new LongModel { Models = [.. Enumerable.Range(0, 400).Select(i => $"new{i}")] };
        Assert.StartsWith("new100@5", Seen(list));
        // Twenty entries are 2390 long, so the old offset of 12,000 falls back to 1790 and the
        // last entry stands at 2285 - 1790 = 495.
        list.Model = Entries(20);
        Assert.EndsWith("19@495", Seen(list));
        list.Model = Entries(3);
        Assert.Equal("0@5 1@125 2@245", Seen(list));
        list.Model = Entries(0);
        Assert.Equal("", Seen(list));
        // A higher list needs more views than the ten it began with: twenty entries now show at
        // once.
        list.Object.Height = 2400;
        list.Model = Entries(100);
        Assert.EndsWith("19@2285", Seen(list));
    }

    [Fact]
    public void A_list_can_follow_another_one()
    {
        var (runtime, list) = Long();
        using var _ = runtime;
        // Gets neither spacing nor padding of its own, yet must show its entries at the same
        // places as the list it follows.
        var copy = new LongList { Template = () => new Entry() };
        runtime.Scenes.Load("copy", copy.At(500, 0, 500, 600));
        list.Model = Entries(500);
        copy.CopyContainer(list);
        list.ScrollTo(Axis.Vertical, 1234);
        Assert.Equal(Seen(list), Seen(copy));
        list.Model = Entries(50);
        runtime.Step(0.1);
        runtime.Step(0.1);
        Assert.Equal(Seen(list), Seen(copy));
    }
}
