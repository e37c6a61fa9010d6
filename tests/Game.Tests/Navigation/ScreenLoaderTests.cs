using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Engine;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Navigation;

public sealed class ScreenLoaderTests : IDisposable
{
    sealed class View : Component, IViewModel<string>
    {
        public string? Shown { get; private set; }
        public string Model { set => Shown = value == "unfit" ? throw new FormatException("The view can't show this.") : value; }
    }

    sealed class Loader(Func<Task<IObservable<string>?>> create) : BaseScreenLocationLoader<View, string>
    {
        protected override Task<IObservable<string>?> CreateModel(Parameters? parameters) => create();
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

    readonly FakeTimeProvider _time = new();
    readonly ErrorScreen _errors = new();
    readonly TestGame _game;
    readonly List<string> _visited = [];
    Func<Task<IObservable<string>?>> _home = () => Stream(Observable.Return("home")), _screen = () => Stream(null);

    static Task<IObservable<string>?> Stream(IObservable<string>? stream) => Task.FromResult(stream);

    public ScreenLoaderTests()
    {
        _game = new TestGame(timeProvider: _time, replace: services =>
        {
            services.RegisterInstance(_errors).Keyed<IErrorHandler>(ErrorHandlerType.Generic);
            services.RegisterScene("home", () => Build(() => _home()), "/frontend");
            services.RegisterScene("screen", () => Build(() => _screen()), "/screen");
            services.RegisterScene("start", () => Build(() => Stream(Observable.Return("start"))), "/init");
        });
        _game.Get<INavigationService>().OnLocationChanged += (url, _) => _visited.Add(url.AbsolutePath);
        _game.Inside(_game.Runtime.Texts.Initialise);
        _game.StepUntil(() => _game.Runtime.Texts.Selected != null, "The texts");
    }

    public void Dispose() => _game.Dispose();

    static SceneObject Build(Func<Task<IObservable<string>?>> create)
    {
        var view = new View();
        return new SceneObject("screen", view.Object).Attach(new Loader(create) { ViewModel = view }).Object;
    }

    View Go(string url = "/screen")
    {
        _game.Get<INavigationService>().PushState(url);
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
        _game.Step(60); // Game time has no say in this.
        Assert.Equal(["/screen"], _visited);
        _time.Advance(TimeSpan.FromSeconds(15));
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
        Assert.Equal(2, _visited.Count(url => url == "/frontend"));
        Assert.True(_game.Shows("The server slipped"));
        _game.Tap("OK");
        _game.Step(1);
        Assert.Equal("start", Current.Shown);
        Assert.Equal("start", _game.Runtime.Scenes.Active!.Name);
    }
}
