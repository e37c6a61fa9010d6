/*
 * Checks how the scene navigator loads, swaps, covers and removes scenes as the history moves. The
 * constructor registers six small scenes whose Loader writes its callbacks into a shared log, and
 * keeps the busy and overlay flags current through subscriptions. A test may set up _loads or
 * _broken first, then calls Go, or steps the history and calls Rest, and compares the returned log
 * or the names in Scenes. Tests that look at a moment in the middle of a change push an address
 * and step the game by hand.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.Navigation;

public sealed class SceneNavigatorTests : IDisposable
{
    /// <summary>Writes down what the navigator tells it, and loads as the test says.</summary>
    sealed class Loader(SceneNavigatorTests test, string scene) : Component, ILocationLoader
    {
        public async Task NavigateTo(Uri url, Parameters? parameters)
        {
            test.Log($"{scene}>");
            test._parameters = parameters;
            // Without an entry the load is done at once. The entry is looked up on each load, so a
            // test may change it between two.
            if (test._loads.TryGetValue(scene, out var load))
                await load();
        }

        public void OnLoaded(Uri url, Parameters? parameters) => test.Log($"{scene} loaded");
        public void OnFocusGained() => test.Log($"{scene}+");
        public void OnFocusLost() => test.Log($"{scene}-");
        public void OnError(Exception ex) => test.Log($"{scene} failed: {ex.Message}");
        protected override void OnDestroy() => test.Log($"{scene} gone");
    }

    sealed class ErrorScreen : IErrorHandler
    {
        public List<ErrorDisplay> Shown { get; } = [];
        public bool ShowException(ErrorDisplay errorDisplay)
        {
            Shown.Add(errorDisplay);
            return true;
        }
    }

    /// <summary>
    /// The scenes are registered without a word about popups, so these parameters decide whether a
    /// push opens a popup or an overlay.
    /// </summary>
    static readonly Parameters Popup = new() { { "Dialog", true } }, Overlay = new() { { "DialogOverlay", true } };

    /// <summary>
    /// What a scene's loader waits for, by scene name; a task that isn't completed holds the
    /// navigation open.
    /// </summary>
    readonly Dictionary<string, Func<Task>> _loads = [];
    readonly HashSet<string> _broken = [];
    readonly List<string> _log = [];
    readonly ErrorScreen _errors = new();
    readonly TestGame _game;
    readonly INavigationService _navigation;
    Parameters? _parameters;
    bool _isBusy, _isOverlayActive;

    public SceneNavigatorTests()
    {
        _game = new TestGame(replace: services =>
        {
            services.RegisterInstance(_errors).Keyed<IErrorHandler>(ErrorHandlerType.Generic);
            foreach (var scene in (string[])["home", "cards", "popup", "other", "manager", "start"])
                services.RegisterScene(
                    scene, () => Build(scene), $"/{scene switch { "home" => "frontend", "start" => "init", _ => scene }}");
        });
        _navigation = _game.Get<INavigationService>();
        var navigator = _game.Get<ISceneNavigator>();
        navigator.IsBusy.Subscribe(busy => _isBusy = busy);
        navigator.IsOverlayActive.Subscribe(active => _isOverlayActive = active);
    }

    public void Dispose() => _game.Dispose();

    SceneObject Build(string scene)
    {
        if (_broken.Contains(scene))
            throw new InvalidOperationException($"{scene} is broken");
        var root = new SceneObject(scene);
        root.Attach(new Loader(this, scene));
        return root;
    }

    void Log(string line) => _log.Add(line);

    /// <summary>Goes somewhere, waits until the game has come to rest, and answers what happened on the way.</summary>
    string Go(string url, Parameters? parameters = null)
    {
        _navigation.PushState(url, parameters);
        return Rest();
    }

    string Rest()
    {
        _game.StepUntil(() => !_isBusy, "Rest");
        var lines = string.Join(", ", _log);
        // Emptying the log means that each call answers what happened since the one before, and an
        // empty string when nothing did.
        _log.Clear();
        return lines;
    }

    /// <summary>
    /// Leaves out two scenes that aren't the test's own, so that "home popup" reads as a page with
    /// a popup over it.
    /// </summary>
    string Scenes => string.Join(' ', _game.Runtime.Scenes.Select(scene => scene.Name).Where(name => name is not ("Entry" or "Backdrop")));

    [Fact]
    public void Screens_popups_and_overlays_take_each_others_place_and_focus()
    {
        Assert.Equal("home>, home loaded, home+", Go("/frontend"));
        Assert.Equal("home-, popup>, popup loaded, popup+", Go("/popup", Popup));
        // A new popup takes the place of the old one, which is destroyed, so Back has to build and
        // load popup again.
        Assert.Equal("popup-, popup gone, other>, other loaded, other+", Go("/other", Popup));
        _navigation.Back();
        Assert.Equal("other-, other gone, popup>, popup loaded, popup+", Rest());
        _navigation.Back();
        Assert.Equal("popup-, popup gone, home>, home loaded, home+", Rest());
        _navigation.Back(); // The popups have left the history.
        Assert.Equal("", Rest());
        Assert.Equal("home-, home gone, cards>, cards loaded, cards+", Go("/cards"));
        // The same address again loads into the scene that stands, without loss of focus;
        // forceReload in the next step has it destroyed and built anew.
        Assert.Equal("cards>, cards loaded, cards+", Go("/cards"));
        Assert.Equal("cards-, cards gone, cards>, cards loaded, cards+", Go("/cards", new Parameters { { "forceReload", true } }));
        Assert.Equal("cards", Scenes);
    }

    [Fact]
    public void The_screen_under_an_overlay_keeps_its_focus_and_is_not_loaded_again()
    {
        Go("/frontend");
        Assert.Equal("manager>, manager loaded, manager+", Go("/manager", Overlay));
        Assert.True(_isOverlayActive);
        _navigation.Back();
        Assert.Equal("manager-, manager gone", Rest());
        Assert.False(_isOverlayActive);
        Assert.Equal("home", Scenes);
    }

    [Theory]
    [InlineData("/popup", true, "home-, popup>, popup loaded, popup+", "home popup")]
    [InlineData("/cards", false, "home-, home gone, cards>, cards loaded, cards+", "cards")]
    public void What_comes_over_an_overlay_is_loaded_and_closes_it(string url, bool isPopup, string expected, string scenes)
    {
        Go("/frontend");
        Go("/manager", Overlay);
        var happened = Go(url, isPopup ? Popup : null);
        Assert.Contains("manager-, manager gone", happened);
        // The place of the overlay's two lines among the others is left open; they are checked on
        // their own above and cut out before the rest is compared.
        Assert.Equal(expected, happened.Replace("manager-, manager gone, ", ""));
        Assert.Equal(scenes, Scenes);
    }

    [Fact]
    public void Pushes_during_a_change_and_many_at_once_end_on_the_last_one()
    {
        // Keeps home loading until the test says so. The push to /cards meanwhile has to wait:
        // home is still the one scene until the load ends.
        var loaded = new TaskCompletionSource();
        _loads["home"] = () => loaded.Task;
        _navigation.PushState("/frontend");
        _game.Step(0.1);
        _navigation.PushState("/cards");
        _game.Step(0.1);
        Assert.True(_isBusy);
        Assert.Equal("home", Scenes);
        loaded.SetResult();
        Rest();
        Assert.Equal("cards", Scenes);

        // No step lies between the pushes. The last has i = 49, and 49 % 5 is 4, so /cards must
        // remain, with neither popup nor overlay over it.
        for (var i = 0; i < 50; i++)
            _navigation.PushState(
                (i % 5) switch { 0 => "/frontend", 1 => "/popup", 2 => "/manager", 3 => "/other", _ => "/cards" },
                (i % 5) switch { 1 or 3 => Popup, 2 => Overlay, _ => null });
        Rest();
        Assert.Equal("cards", Scenes);
        Assert.False(_isOverlayActive);
        Assert.Empty(_errors.Shown);
    }

    [Fact]
    public void A_scene_that_can_not_be_loaded_leads_home_and_is_reported()
    {
        Go("/frontend");
        _broken.Add("cards");
        // Home is destroyed and built a second time; cards breaks in Build and so never reaches
        // the log.
        Assert.Equal("home-, home gone, home>, home loaded, home+", Go("/cards"));
        Assert.Equal("home", Scenes);
        Assert.Equal("cards is broken", Assert.Single(_errors.Shown).Description);
        _broken.Add("popup");
        Go("/popup", Popup);
        Assert.Equal("home", Scenes);
    }

    [Fact]
    public void When_home_is_broken_too_the_game_waits_for_the_player_and_begins_anew()
    {
        _broken.Add("home");
        _navigation.PushState("/frontend");
        _game.Step(60);
        Assert.False(_isBusy);
        _broken.Clear();
        _game.Get<IErrorService>().DismissError(Assert.Single(_errors.Shown).Instance, 0);
        Rest();
        Assert.Equal("start", Scenes);
    }

    [Fact]
    public void The_first_loader_that_fails_ends_the_wait_and_all_of_the_scene_hear_of_it()
    {
        _loads["home"] = () => throw new InvalidOperationException("no luck");
        // Neither loaded nor focus follows a failed load. The second try shows no "gone", so the
        // scene has stayed and its loader is asked again.
        Assert.Equal("home>, home failed: no luck", Go("/frontend"));
        Assert.Equal("home>, home failed: no luck", Go("/frontend"));
    }

    [Fact]
    public void The_player_can_stop_waiting_when_the_loading_screen_offers_it()
    {
        // Never completes, so the cancel button is the way out of the wait.
        _loads["cards"] = () => new TaskCompletionSource().Task;
        var cancelled = 0;
        // The timer runs on the game's own scheduler, so the five seconds are game time.
        var options = new LoadingScreenOptions
        {
            OnCancelClicked = () => cancelled++,
            ShowCancel = Observable.Timer(TimeSpan.FromSeconds(5), _game.Runtime.MainThread).Select(static _ => true),
        };
        _navigation.PushState("/cards", new Parameters { { "LoadingScreenOptions", options } });
        // 4.5 seconds fall short of the five, and one more makes 5.5. A timer started over with a
        // renewed model would still hide the button then.
        _game.Step(4.5);
        var loading = _game.Runtime.Scenes.FindAll<LoadingScreenViewModel>().Single();
        Assert.False(loading.CancelButton.IsLive);
        // The screen's model has been renewed meanwhile, and the time has gone on.
        _game.Step(1);
        Assert.True(loading.CancelButton.IsLive);
        loading.CancelButton.Click();
        Rest();
        Assert.Equal(1, cancelled);
        _game.Step(0.2);
        Assert.False(loading.Object.IsActiveInScene);
    }

    [Fact]
    public void The_question_whether_to_stop_waiting_goes_with_what_the_player_waited_for()
    {
        var loaded = new TaskCompletionSource();
        _loads["cards"] = () => loaded.Task;
        // Home never finishes either, so the wait below looks at Scenes, which names home while it
        // is still loading; Rest could not succeed there.
        _loads["home"] = () => new TaskCompletionSource().Task;
        var question = new SceneObject("Question");
        var options = new LoadingScreenOptions
        {
            OnCancelClicked = static () => { }, ShowCancel = Observable.Return(true), Question = (_, _) => question,
        };
        _navigation.PushState("/cards", new Parameters { { "LoadingScreenOptions", options } });
        _game.Step(1);
        _game.Runtime.Scenes.FindAll<LoadingScreenViewModel>().Single().CancelButton.Click();
        // The screen says something else every few seconds, and the question stays.
        _game.Step(4);
        Assert.True(question.IsActiveInScene);

        _navigation.PushState("/frontend");
        loaded.SetResult();
        _game.StepUntil(() => Scenes == "home", "The next screen");
        Assert.True(question.IsDestroyed);
    }

    [Theory]
    [InlineData("/cards", false)]
    [InlineData("/popup", true)]
    public void What_was_there_stays_in_sight_until_the_next_can_be_shown(string url, bool isPopup)
    {
        Go("/frontend");
        if (isPopup)
            Go("/other", Popup);
        var picture = _game.Runtime.Scenes.FindAll<SceneNavigator>().Single().Backdrop.RawImage;
        var loading = _game.Runtime.Scenes.FindAll<LoadingScreenViewModel>().Single();
        _game.Step(1);
        Assert.False(picture.IsLive);

        var loaded = new TaskCompletionSource();
        _loads[url[1..]] = () => loaded.Task;
        _navigation.PushState(url, isPopup ? Popup : null);
        _game.Step(0.3);
        Assert.Equal((true, 1f), (picture.IsLive, picture.Alpha));
        // For a page the loading screen has begun to appear at 0.3 seconds and is whole by 0.9;
        // for a popup it stays away.
        Assert.Equal((!isPopup, false), (loading.IsLive, loading.IsWhole));
        _game.Step(0.6);
        Assert.Equal(!isPopup, loading.IsWhole);
        loaded.SetResult();
        Rest();
        _game.Step(0.2);
        Assert.False(picture.IsLive || loading.IsLive);
    }

    [Fact]
    public void A_screen_that_leads_straight_to_the_next_is_never_seen()
    {
        Go("/frontend");
        var picture = _game.Runtime.Scenes.FindAll<SceneNavigator>().Single().Backdrop.RawImage;
        // Pushes home while cards is itself loading, so cards is done at once and replaced.
        _loads["cards"] = () =>
        {
            _navigation.PushState("/frontend");
            return Task.CompletedTask;
        };
        _navigation.PushState("/cards");
        _game.StepUntil(() => Scenes == "cards");
        _game.StepUntil(() =>
        {
            // Sits inside the condition, so it has to hold at each look until home is back.
            Assert.Equal((true, 1f), (picture.IsLive, picture.Alpha));
            return Scenes == "home";
        });
    }

    [Fact]
    public void The_picture_of_a_screen_holds_nothing_of_the_one_before()
    {
        Go("/frontend");
        var backdrop = _game.Runtime.Scenes.FindAll<SceneNavigator>().Single().Backdrop;
        _navigation.PushState("/cards");
        // Waits for the moment when the old picture is fading, still live but no longer opaque.
        _game.StepUntil(() => backdrop.RawImage is { IsLive: true, Alpha: < 1 });
        backdrop.Cover(() =>
        {
            // Were the old picture live during the capture, it would end up in the new one.
            Assert.False(backdrop.RawImage.IsLive);
            return _game.Runtime.Capture(0.01f);
        });
        Assert.Equal((true, 1f), (backdrop.RawImage.IsLive, backdrop.RawImage.Alpha));
    }

    [Fact]
    public void The_back_key_works_unless_something_forbids_it()
    {
        var navigator = _game.Get<ISceneNavigator>();
        Go("/frontend");
        Go("/cards");
        // Each reason is kept by itself: with two set and one lifted, Escape still does nothing,
        // and cards stays.
        navigator.DisableBackButton(BackButtonDisableReason.ManagerScreen, true);
        navigator.DisableBackButton(BackButtonDisableReason.GachaScreen, true);
        navigator.DisableBackButton(BackButtonDisableReason.ManagerScreen, false);
        Assert.Equal("cards", AfterEscape());
        navigator.DisableBackButton(BackButtonDisableReason.GachaScreen, false);
        Assert.Equal("home", AfterEscape());

        string AfterEscape()
        {
            _game.Runtime.Input.Key("Escape", true);
            _game.Runtime.Input.Key("Escape", false);
            _game.Step();
            Rest();
            return Scenes;
        }
    }

    [Fact]
    public void An_unknown_address_leads_to_the_fallback_and_the_address_wins_over_what_was_pushed()
    {
        var parameters = new Parameters { { "tab", "pushed" }, { "more", 1 } };
        Go("/cards?tab=url", parameters);
        // The tab stands in the address and in the pushed parameters: the address wins and the
        // clash is logged, while more passes through untouched.
        Assert.Contains("Navigating to URL: /cards - Failed to add parameter: tab", _game.Log.Errors);
        Assert.Equal(("url", 1), (_parameters!.GetParam<string>("tab"), _parameters.GetParam<int>("more")));

        // Written into the object the loader was given, and found again after Back, so a page can
        // keep its state in the history.
        _parameters.Set("kept", "by the page");
        Go("/other");
        _navigation.Back();
        Rest();
        Assert.Equal(("url", "by the page"), (_parameters!.GetParam<string>("tab"), _parameters.GetParam<string>("kept")));
        // Coming back doesn't log the clash a second time.
        Assert.Single(_game.Log.Errors);

        Go("/nowhere?x=1");
        Assert.Equal("Fallback", _game.Runtime.Scenes.Active?.Name);
        Assert.Contains("Scene /nowhere missing, using fallback Fallback", _game.Log.Errors);
    }
}
