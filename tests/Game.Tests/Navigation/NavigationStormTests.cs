/*
 * Runs a seeded random walk of 300 navigation actions over four registered addresses and an
 * unknown one, whose scenes may throw while being built or give failing or silent models. Then
 * calm is set, scenes and models work again, and a loop of clock steps and dismissals lets the
 * navigator settle. A last forced load of /cards must show that page with nothing over it. Fake
 * clock and game time are moved by the test itself.
 */
using System.Reactive.Linq;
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

/// <summary>
/// Wanders about at random while scenes break, fail and never answer. Whatever happened, the game has to come to rest on a screen that
/// works.
/// </summary>
public class NavigationStormTests
{
    sealed class View : Component, IViewModel<int>
    {
        public int Model { set { } }
    }

    /// <summary>
    /// Asks for a model on each load, so one load can turn out differently from the next.
    /// </summary>
    sealed class Loader(Func<IObservable<int>> model) : BaseScreenLocationLoader<View, int>
    {
        protected override Task<IObservable<int>?> CreateModel(Parameters? parameters) => Task.FromResult<IObservable<int>?>(model());
    }

    sealed class ErrorScreen : IErrorHandler
    {
        public bool ShowException(ErrorDisplay errorDisplay) => true;
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(1150)]
    [InlineData(1165)]
    public void Wherever_a_storm_leads_the_game_comes_to_rest(int seed)
    {
        // One generator serves the actions, the scenes and the models, so a seed replays its storm
        // as long as nothing draws a number more or less than before.
        var chance = new Random(seed);
        var calm = false;
        var clock = new FakeTimeProvider();
        string[] urls = ["/frontend", "/init", "/cards", "/shop", "/nowhere"];
        using var game = new TestGame(timeProvider: clock, replace: services =>
        {
            services.RegisterInstance(new ErrorScreen()).Keyed<IErrorHandler>(ErrorHandlerType.Generic);
            // The fifth address, /nowhere, is left out and has no scene.
            foreach (var url in urls[..4])
                services.RegisterScene(url, Build, url);
        });
        var navigation = game.Get<INavigationService>();
        var errors = game.Get<IErrorService>();
        var (isBusy, isCovered) = (false, false);
        game.Get<ISceneNavigator>().IsBusy.Subscribe(busy => isBusy = busy);
        game.Get<ISceneNavigator>().IsOverlayActive.Subscribe(active => isCovered = active);

        for (var i = 0; i < 300; i++)
        {
            // Numbers 0 to 5 have one action each, while 6, 7 and 8 fall to the default, so about
            // a third of the turns push an address.
            switch (chance.Next(9))
            {
                case 0: navigation.Back(); break;
                case 1: navigation.Forward(); break;
                case 2: Dismiss(); break;
                case 3: clock.Advance(TimeSpan.FromSeconds(chance.Next(20))); break;
                case 4: game.Step(chance.NextDouble()); break;
                case 5: navigation.DeleteHistoryExceptCurrent(); break;
                default:
                    navigation.PushState(urls[chance.Next(urls.Length)], chance.Next(4) switch
                    {
                        0 => new() { { "Dialog", true } },
                        1 => new() { { "DialogOverlay", true } },
                        2 => new() { { "forceReload", true } },
                        _ => null,
                    });
                    break;
            }
        }

        calm = true;
        // Gives the game at most 200 rounds, and stops as soon as it is neither busy nor showing
        // an error popup. Running out of rounds doesn't fail here; the two checks below find it.
        for (var i = 0; i < 200 && (isBusy || game.Runtime.Scenes.FindAll<GenericErrorPopupViewModel>().Any()); i++)
        {
            clock.Advance(TimeSpan.FromSeconds(16));
            game.Step(0.5);
            // An error below an overlay can't be pressed before that has gone.
            if (isCovered && !isBusy)
                navigation.Back();
            Dismiss();
        }
        Assert.False(isBusy);
        Assert.Empty(game.Runtime.Scenes.FindAll<GenericErrorPopupViewModel>());
        // Without forceReload, a storm that ended on /cards might just load into the scene that is
        // already there.
        navigation.PushState("/cards", new() { { "forceReload", true } });
        game.Step(1);
        Assert.False(isBusy);
        Assert.Equal(["/cards", "Backdrop", "Entry"], game.Runtime.Scenes.Select(scene => scene.Name));
        Assert.True(game.Runtime.Scenes.FindAll<View>().Single().Object.IsActiveInScene);
        Assert.False(game.Runtime.Scenes.FindAll<LoadingScreenViewModel>().Single().Object.IsActiveInScene);
        // Nothing lies over the screen that would keep it from being used.
        Assert.Null(game.Runtime.Input.FindAt(new(500, 500)));

        // What the player does when told that something went wrong, on the whole screen or in a popup.
        void Dismiss()
        {
            errors.DismissAllErrors();
            game.Runtime.Scenes.FindAll<GenericErrorPopupViewModel>().FirstOrDefault()?.DismissButton.Click();
        }

        SceneObject Build()
        {
            // About one build in six breaks; once calm, no number is drawn and none does.
            if (!calm && chance.Next(6) == 0)
                throw new InvalidOperationException("This scene is broken today.");
            var view = new View();
            return new SceneObject("screen", view.Object).Attach(new Loader(Model) { ViewModel = view }).Object;
        }

        // Of the eight numbers 0, 6 and 7 give a lasting model; 1 and 4 fail at once, 2 and 5
        // after a first value, and 3 never answers. Calm counts as 0. Never at the end keeps a
        // good model's stream from completing.
        IObservable<int> Model() => (calm ? 0 : chance.Next(8)) switch
        {
            1 => Observable.Throw<int>(new FormatException("No model.")),
            2 => Observable.Return(1).Concat(Observable.Throw<int>(new FormatException("No second model."))),
            3 => Observable.Never<int>(),
            4 => Observable.Throw<int>(new ClientException("internal_error", "No model for a popup.")),
            5 => Observable.Return(1).Concat(Observable.Throw<int>(new ClientException("internal_error", "No second model for a popup."))),
            _ => Observable.Return(1).Concat(Observable.Never<int>()),
        };
    }
}
