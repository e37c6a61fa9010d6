/*
 * Runs a TestGame with small scenes of its own and checks what a loader does with the stream of
 * models behind a screen. The scene factories read _home, _screen and _popup when a scene is
 * built, so a test sets these fields first and then calls Go, which navigates and lets the game
 * run briefly. Results are read from _visited, the paths in order, from _errors, which is
 * registered as the generic error handler, and from Current, the last view found. The game's time
 * passes in its steps, apart from _time, which moves when a test advances it.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Ui.Errors;
using Fieldmark.Engine;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Navigation;

public sealed class ScreenLoaderTests : IDisposable
{
    sealed class View : Component, IViewModel<string>
    {
        public string? Shown { get; private set; }
        /// <summary>
        /// The throw comes before the assignment, so "unfit" leaves Shown as it was and the
        /// exception goes to whoever sets the model.
        /// </summary>
        public string Model { set => Shown = value == "unfit" ? throw new FormatException("The view can't show this.") : value; }
    }

    sealed class Loader(Func<Task<IObservable<string>?>> create) : BaseScreenLocationLoader<View, string>
    {
        /// <summary>
        /// Runs the function at each call, so a screen that is loaded again gets whatever stream
        /// the test has set by then. A null stream is allowed.
        /// </summary>
        protected override Task<IObservable<string>?> CreateModel(Parameters? parameters) => create();

        public new void Close() => base.Close();
    }

    sealed class ErrorScreen : IErrorHandler
    {
        public List<ErrorDisplay> Shown { get; } = [];
        public bool ShowException(ErrorDisplay errorDisplay)
        {
            // Nothing is drawn and nobody can tap it away, so a test has to end the error itself
            // by passing the recorded Instance to DismissError.
            Shown.Add(errorDisplay);
            return true;
        }
    }

    readonly FakeTimeProvider _time = new();
    readonly ErrorScreen _errors = new();
    readonly TestGame _game;
    readonly List<string> _visited = [];
    Func<Task<IObservable<string>?>> _home = () => Stream(Observable.Return("home")), _screen = () => Stream(null);
    Func<Task<IObservable<string>?>> _popup = () => Stream(Observable.Return("popup"));

    static Task<IObservable<string>?> Stream(IObservable<string>? stream) => Task.FromResult(stream);

    public ScreenLoaderTests()
    {
        _game = new TestGame(timeProvider: _time, replace: services =>
        {
            services.RegisterInstance(_errors).Keyed<IErrorHandler>(ErrorHandlerType.Generic);
            // The field is wrapped in a further lambda, so that it is read when the scene is
            // built. Passing _home itself would fix the value it has in the constructor, and later
            // assignments in a test would have no effect.
            services.RegisterScene("home", () => Build(() => _home()), "/frontend");
            services.RegisterScene("screen", () => Build(() => _screen()), "/screen");
            services.RegisterPopup("popup", () => Build(() => _popup(), isPopup: true), "/popup");
            services.RegisterScene("start", () => Build(() => Stream(Observable.Return("start"))), "/init");
        });
        _game.Get<INavigationService>().OnLocationChanged += (url, _) => _visited.Add(url.AbsolutePath);
        _game.Inside(_game.Runtime.Texts.Initialise);
        _game.StepUntil(() => _game.Runtime.Texts.Selected != null, "The texts");
    }

    public void Dispose() => _game.Dispose();

    static SceneObject Build(Func<Task<IObservable<string>?>> create, bool isPopup = false)
    {
        // View and loader share one object, which is how a test gets from a View to its Loader
        // with GetInParents. For a popup, NavigateBackOnError makes a failure lead back to what
        // lies below it.
        var view = new View();
        return new SceneObject("screen", view.Object).Attach(new Loader(create) { ViewModel = view, NavigateBackOnError = isPopup }).Object;
    }

    /// <summary>
    /// The view returned is whichever is last after 0.2 seconds, not necessarily that of the url:
    /// when the load fails within that time, it can be the home view already.
    /// </summary>
    View Go(string url = "/screen")
    {
        _game.Get<INavigationService>().PushState(url, new() { { "Dialog", url == "/popup" } });
        _game.Step(0.2);
        return Current;
    }

    View Current => _game.Runtime.Scenes.FindAll<View>().Last();

    [Fact]
    public void The_screen_comes_with_its_first_model_and_follows_the_others()
    {
        var models = new Subject<string>();
        _screen = () => Stream(models);
        var view = Go();
        Assert.False(view.Object.IsActiveInScene);
        models.OnNext("one");
        _game.Step(0.1);
        Assert.Equal((true, "one"), (view.Object.IsActiveInScene, view.Shown));
        models.OnNext("two");
        Assert.Equal("two", view.Shown);
        Go("/frontend");
        Assert.False(models.HasObservers);
    }

    /// <summary>
    /// Close is called on the loader below the top, twice in a row on the popup and again later,
    /// and the stream fails late as well. The list allows for one effect of all this: three entries
    /// come from Go and the fourth, /screen, from closing the popup.
    /// </summary>
    [Fact]
    public void A_dialog_closes_only_itself_however_often_and_however_late_it_is_told_to()
    {
        var models = new BehaviorSubject<string>("popup");
        (_screen, _popup) = (_home, () => Stream(models));
        Go("/frontend");
        var below = Go().Object.GetInParents<Loader>()!;
        var popup = Go("/popup").Object.GetInParents<Loader>()!;
        below.Close();
        popup.Close();
        popup.Close();
        _game.Step(0.05);
        popup.Close();
        models.OnError(new ExpiredDataException("offer"));
        _game.Step(1);
        popup.Close();
        Assert.Equal(["/frontend", "/screen", "/popup", "/screen"], _visited);
    }

    [Theory]
    [InlineData("/screen")]
    [InlineData("/popup")]
    public void Who_opens_what_has_just_ended_is_told_so_once(string url)
    {
        Go("/frontend");
        _screen = _popup = () => Stream(Observable.Throw<string>(new ExpiredDataException("offer")));
        Go(url);
        _game.See("Time is up");
        _game.Tap("OK");
        _game.Step(10);
        Assert.Equal("home", Current.Shown);
        Assert.Single(_visited, visited => visited == GenericErrorPopup.Route);
    }

    [Fact]
    public void Who_has_been_told_already_or_has_seen_it_end_is_only_led_away()
    {
        Go("/frontend");
        _popup = () => Stream(Observable.Throw<string>(new ExpiredDataException("offer") { IsTold = true }));
        Go("/popup");
        _game.Step(10);
        // A BehaviorSubject hands its value to the subscriber at once, so the popup has loaded
        // before the error arrives. That is the second case: the player has watched the offer end.
        var models = new BehaviorSubject<string>("popup");
        _popup = () => Stream(models);
        Go("/popup");
        models.OnError(new ExpiredDataException("offer"));
        _game.Step(10);
        Assert.Equal(["/frontend", "/popup", "/frontend", "/popup", "/frontend"], _visited);

        // The offer is refused because it has ended, and is looked for again once the player has read that.
        models = new BehaviorSubject<string>("popup");
        Go("/popup");
        _game.Get<IErrorService>().ReportException(new ClientException("offer_unavailable", "It has ended."));
        _game.Step(1);
        _popup = () => Stream(Observable.Throw<string>(new ExpiredDataException("offer")));
        _game.Tap("OK");
        _game.Step(10);
        // After the error popup the route /popup is loaded once more, now with a stream that fails
        // at once, and this leads to /frontend. A second notice would put GenericErrorPopup.Route
        // into the list again.
        Assert.Equal([GenericErrorPopup.Route, "/popup", "/frontend"], _visited[^3..]);
    }

    /// <summary>
    /// A home that keeps failing ends at /init, as other tests here show. Failures of popups must
    /// not add up to that: after each round the error count is i and home is shown.
    /// </summary>
    [Fact]
    public void Popups_that_fail_one_after_the_other_do_not_begin_the_game_anew()
    {
        Go("/frontend");
        _popup = () => Stream(Observable.Throw<string>(new FormatException("Broken.")));
        for (var i = 1; i <= 3; i++)
        {
            Go("/popup");
            _game.Step(0.5);
            _game.Get<IErrorService>().DismissError(_errors.Shown[^1].Instance, 0);
            _game.Step(0.5);
            Assert.Equal((i, "home"), (_errors.Shown.Count, Current.Shown));
        }
        Assert.DoesNotContain("/init", _visited);
    }

    [Fact]
    public void What_opens_by_itself_comes_one_at_a_time_in_its_turn_and_only_while_nothing_else_is_open()
    {
        var (gate, opened) = (_game.Get<PopupGate>(), new List<PopupTurn>());
        Go("/frontend");
        var hold = gate.Hold();
        // Queued from last to first, so that the order of queueing can't pass for the order of the
        // turns. Concat with Never keeps the condition at true without completing.
        foreach (var turn in Enum.GetValues<PopupTurn>().Reverse())
            gate.OpenWhen(Observable.Return(true).Concat(Observable.Never<bool>()), turn, () =>
            {
                opened.Add(turn);
                _game.Get<INavigationService>().PushState("/popup", new() { { "Dialog", true } });
            });
        _game.Step(1);
        Assert.Empty(opened);
        hold.Dispose();
        foreach (var turn in Enum.GetValues<PopupTurn>())
        {
            _game.Step(1);
            // Turns are numbered from 0 without gaps, so the popup of value 0 makes the count 1
            // and that of value 1 makes it 2. A higher count would mean that two had opened in one
            // pass.
            Assert.Equal((turn, (int)turn + 1), (opened[^1], opened.Count));
            _game.Key("Escape");
        }
    }

    [Fact]
    public void Without_a_stream_the_screen_stays_hidden_and_the_change_ends()
    {
        Assert.False(Go().Object.IsActiveInScene);
        Assert.Equal("home", Go("/frontend").Shown);
        Assert.Empty(_errors.Shown);
    }

    [Fact]
    public void A_load_that_never_answers_is_given_up_after_15_seconds_and_changes_nothing_later()
    {
        var models = new Subject<string>();
        _screen = () => Stream(models);
        Go();
        // For so long the game is minimised, and its own time stands still.
        _time.Advance(TimeSpan.FromMinutes(5));
        // The limit runs on the game's time: Go has used 0.2 seconds and this makes 14.2, still
        // below 15, while the next step reaches 15.2. The five minutes on _time don't count.
        _game.Step(14);
        Assert.Equal(["/screen"], _visited);
        _game.Step(1);
        _game.StepUntil(() => Current.Shown == "home", "The way home");
        _game.StepUntil(() => _game.Shows("No answer"), "The reason");
        Assert.False(models.HasObservers);
    }

    [Theory]
    [InlineData("none")]
    [InlineData("fails")]
    [InlineData("unfit")]
    public void A_stream_without_a_first_model_fails_the_load(string kind)
    {
        _screen = () => Stream(kind switch
        {
            "none" => Observable.Empty<string>(),
            "fails" => Observable.Throw<string>(new FormatException("No model.")),
            _ => Observable.Return("unfit"),
        });
        Go();
        Assert.Equal("home", Current.Shown);
        Assert.Single(_errors.Shown);
    }

    [Fact]
    public void A_stream_that_fails_later_leads_home_and_only_outdated_data_does_so_silently()
    {
        var models = new Subject<string>();
        _screen = () => Stream(models.StartWith("one"));
        Go();
        models.OnError(new ExpiredDataException("offer"));
        _game.Step(6);
        Assert.Equal("home", Current.Shown);
        Assert.Empty(_errors.Shown);

        // The lambda reads the variable models at each load, so the screen now gets this subject.
        // The former one has ended, and a Subject passes its error on to later subscribers at
        // once.
        models = new Subject<string>();
        Go();
        models.OnError(new FormatException("Broken."));
        _game.Step(0.2);
        Assert.Equal("home", Current.Shown);
        Assert.Equal("Broken.", Assert.Single(_errors.Shown).Description);
    }

    [Fact]
    public void A_home_that_keeps_failing_after_its_first_model_is_not_entered_for_ever()
    {
        _home = () => Stream(Observable.Return("home").Concat(Observable.Throw<string>(new FormatException("Broken."))));
        Go("/frontend");
        _game.Step(60);
        // One entry is from Go and one from a single new attempt, which fails as well. After that
        // the game waits with the error for the player, and dismissing it leads to the start scene
        // at /init.
        Assert.Equal(["/frontend", "/frontend"], _visited);
        _game.Get<IErrorService>().DismissError(Assert.Single(_errors.Shown).Instance, 0);
        _game.Step(0.2);
        Assert.Equal("start", Current.Shown);
    }

    [Fact]
    public void A_home_that_keeps_failing_with_an_error_for_a_popup_is_not_entered_for_ever_either()
    {
        _home = () => Stream(Observable.Throw<string>(new ClientException("internal_error", "Broken.")));
        Go("/frontend");
        _game.Step(60);
        // Counts /frontend alone, since an error popup has a route of its own that can get into
        // the list as well.
        Assert.Equal(2, _visited.Count(url => url == "/frontend"));
        Assert.True(_game.Shows("The server slipped"));
        _game.Tap("OK");
        _game.Step(1);
        Assert.Equal("start", Current.Shown);
        Assert.Equal("start", _game.Runtime.Scenes.Active!.Name);
    }

    [Fact]
    public void A_screen_that_lacks_a_part_or_a_service_tells_the_player_which_of_the_two()
    {
        var part = new SceneObject("screen").Attach(new View());
        foreach (var lack in new Exception[]
        {
            new InvalidFieldClientException("title", part), new InvalidInjectionClientException("store", part),
        })
        {
            _screen = () => Task.FromException<IObservable<string>?>(lack);
            Go();
            _game.Step(10);
        }
        Assert.Equal(["invalid_field", "invalid_injection"], _errors.Shown.Select(error => error.Code));
    }

    [Fact]
    public void What_rests_out_of_focus_comes_back_as_it_was()
    {
        var (running, resting) = (new View(), new View { Enabled = false });
        var loader = new EnableOnFocusLocationLoader(running, resting);
        loader.OnFocusLost();
        // Losing focus disables what runs, but gaining it must not enable what was off before, so
        // the loader has to remember the state of each.
        Assert.Equal((false, false), (running.Enabled, resting.Enabled));
        loader.OnFocusGained();
        Assert.Equal((true, false), (running.Enabled, resting.Enabled));
    }
}
