/*
 * Checks the history of NavigationService and the matching of addresses against patterns by
 * NavigationPath. The history tests use a service with a single registered popup route; they push,
 * step and delete, then compare what OnLocationChanged reported with what they expect. The last
 * two tests need no service and look at parsed and typed parameters.
 */
using Fieldmark.Client.Navigation;
using Xunit;

namespace Fieldmark.Game.Tests.Navigation;

public class HistoryTests
{
    readonly NavigationService _navigation = new(
        new NavigationCustomScheme(), new SceneRouteMapping([new SceneRouteInfo("/card/:id", "Card", IsPopup: true)]));
    readonly List<string> _seen = [];

    /// <summary>
    /// xUnit builds the class anew for each test, so history and list start empty. An entry is the
    /// path followed by the who parameter, such as /a!.
    /// </summary>
    public HistoryTests() =>
        _navigation.OnLocationChanged += (url, parameters) => _seen.Add($"{url.AbsolutePath}{parameters?.GetParam<string>("who")}");

    [Fact]
    public void Steps_lead_back_and_forth_with_what_was_pushed_until_a_push_drops_what_lay_ahead()
    {
        // There is nothing to go back to yet, so this reports nothing, and neither do the third
        // Back in a row and the last Forward. The relative b/c becomes /b/c, and d then resolves
        // against it to /b/d. Pushing /e from /b/c drops /b/d, which leaves /a, /b/c and /e.
        _navigation.Back();
        _navigation.PushState("/a", new Parameters { { "who", "!" } });
        _navigation.PushState("b/c");
        _navigation.PushState("d?x=1");
        _navigation.Back();
        _navigation.Back();
        _navigation.Back();
        _navigation.Forward();
        _navigation.PushState("/e");
        _navigation.Forward();
        Assert.Equal(["/a!", "/b/c", "/b/d", "/b/c", "/a!", "/b/c", "/e"], _seen);
        Assert.Equal(3, _navigation.Length);
    }

    /// <summary>Whether it lies over a screen, and what else was said of that.</summary>
    [Theory]
    [InlineData("/card/7?x=1", null, null, true)]
    [InlineData("/card/7", "Dialog", false, false)]
    [InlineData("/card/7", "DialogOverlay", true, false)]
    [InlineData("/page", null, null, false)]
    [InlineData("/page", "Dialog", true, true)]
    public void A_popup_is_one_by_its_registration_unless_somebody_says_otherwise(string url, string? key, bool? value, bool isPopup)
    {
        // An explicit Dialog value wins over the route's registration, and DialogOverlay makes the
        // registered popup no dialog.
        Parameters? seen = null;
        _navigation.OnLocationChanged += (_, parameters) => seen = parameters;
        _navigation.PushState(url, key == null ? null : new() { { key, value!.Value } });
        Assert.Equal(isPopup, seen!.GetParam<bool>("Dialog"));
    }

    [Fact]
    public void Deleting_keeps_the_present_entry()
    {
        _navigation.DeleteHistoryExceptCurrent();
        foreach (var url in (string[])["/a", "/b", "/c", "/d"])
            _navigation.PushState(url);
        _navigation.Back();
        // The present entry is /c, which matches the condition and stays all the same; /b and /d
        // go, so the steps lead to /a and back to /c.
        _navigation.DeleteHistoryWhere(state => state.URL.AbsolutePath != "/a");
        _navigation.Back();
        _navigation.Forward();
        Assert.Equal(["/a", "/c"], _seen[^2..]);
        _navigation.DeleteHistoryExceptCurrent();
        _navigation.Back();
        Assert.Equal(1, _navigation.Length);
        Assert.Equal("/c", _seen[^1]);
    }

    [Fact]
    public void A_popup_always_has_a_way_back_to_its_screen()
    {
        foreach (var (url, over) in ((string, string?)[])[("/a", null), ("/b", null), ("/popup", "Dialog"), ("/manager", "DialogOverlay")])
            _navigation.PushState(url, over == null ? null : new() { { over, true } });
        // The popup and the overlay need the page beneath them, so /b, /popup and /manager stay
        // and just /a goes.
        _navigation.DeleteHistoryExceptCurrent();
        Assert.Equal(3, _navigation.Length);
        _navigation.Back();
        _navigation.Back();
        _navigation.Back();
        Assert.Equal(["/popup", "/b"], _seen[^2..]);
    }

    /// <summary>
    /// Null expects no match, an empty string a match without parameters. In the last case the id
    /// from the path beats the one in the query, the first c beats the second, and b without an
    /// equals sign is dropped.
    /// </summary>
    [Theory]
    [InlineData("/a/:id", "/a/42", "id:String=42")]
    [InlineData("/a/:id", "/a/4%2F2%20b", "id:String=4/2 b")]
    [InlineData("/a/:id", "/a/", null)]
    [InlineData("/a/:id", "/a/42/b", null)]
    [InlineData("/a", "/a", "")]
    [InlineData("/a", "/A", null)]
    [InlineData("/a", "/a?n=5&f=2.5&s=abc&e=&p=a%26b+c#top", "#:String=top n:Int32=5 f:Single=2.5 s:String=abc e:String= p:String=a&b+c")]
    [InlineData("/a/:id", "/a/1?id=2&b&&c=3&c=4&=", "id:String=1 c:Int32=3 :String=")]
    public void An_address_gives_typed_parameters_and_broken_items_are_left_out(string pattern, string url, string? expected)
    {
        var before = Thread.CurrentThread.CurrentCulture;
        Thread.CurrentThread.CurrentCulture = new("de-DE"); // Writes 2.5 as 2,5.
        try
        {
            var matches = new NavigationPath(pattern).Match(new Uri(new Uri("fieldmark://game/"), url), out var parameters);
            Assert.Equal(
                expected,
                matches
                    ? string.Join(' ', (parameters ?? []).Select(item =>
                        FormattableString.Invariant($"{item.Key}:{item.Value!.GetType().Name}={item.Value}")))
                    : null);
        }
        finally
        {
            Thread.CurrentThread.CurrentCulture = before;
        }
    }

    [Fact]
    public void Parameters_are_found_only_as_what_they_are()
    {
        var parameters = new Parameters { { "one", 1 }, { "kind", DayOfWeek.Friday }, { "none", null } };
        // Also demands that the out value is false when nothing was found.
        Assert.False(parameters.TryGetParam<bool>("one", out var flag) || flag);
        Assert.False(parameters.TryGetParam<float>("one", out _));
        Assert.False(parameters.TryGetParam<string>("none", out _));
        Assert.Equal(DayOfWeek.Friday, parameters.GetParam<DayOfWeek>("kind"));
    }
}
