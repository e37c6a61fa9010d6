using System.Reactive.Linq;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend.Home;
using SkiaSharp;

namespace Fieldmark.Game.Tests.Frontend.Home;

/// <summary>What a player does on the home page.</summary>
static class AtHome
{
    /// <summary>Somebody who has been through the tutorial and the news, and has yet to see the cup open.</summary>
    public static TestGame BeforeTheCup()
    {
        var game = TestGame.Play(
            timeProvider: JumpingClock.InMidweek(),
            backend: options => options with { PastAcademy = true },
            replace: services => services.Intercept<INewsService>((name, answer) =>
                name.EndsWith(nameof(INewsService.NextUnreadItem), StringComparison.Ordinal) ? Observable.Never<NewsItem?>() : answer));
        game.See("Kick off");
        game.Get<IFtueService>().CompleteAllFtueStages();
        game.Get<IFtueService>().CompleteFtueStage(FtueStages.UnlockedNameChangePopup);
        game.GoHome();
        return game;
    }

    public static HomeScreenViewModel Home(this TestGame game)
    {
        game.StepUntil(() => game.IsHome, "The home screen");
        return game.See<HomeScreenViewModel>();
    }

    /// <summary>Presses a button of the home page that has no text, by the name of its object.</summary>
    public static void TapAtHome(this TestGame game, string name) => game.TapIn(game.Home(), name);

    public static void TapIn(this TestGame game, Component view, string name) =>
        game.Tap(game.See<Button>(button => button.Object.Name == name && view.Object.Contains(button.Object)));

    /// <summary>Turns to the poster of a mode with the selector, and waits until it stands still.</summary>
    public static void TurnTo(this TestGame game, MatchType mode)
    {
        var home = game.Home();
        game.TapAtHome($"Item {(int)mode}");
        game.StepUntil(() => home.Object.FindAll<PaginatedScroller>().Single().Place == (int)mode, $"The poster of {mode}");
    }

    /// <summary>Lets the manager say all that he has to say.</summary>
    public static void HearManager(this TestGame game)
    {
        game.StepUntil(() => Speech() != null, "The manager");
        // His next speech may follow at once, in a scene of its own.
        var speech = Speech();
        game.StepUntil(() =>
        {
            game.Tap(new SKPoint(16, 1600));
            game.Step(0.4);
            return Speech() != speech;
        }, "The manager's last word");

        Scene? Speech() => game.Runtime.Scenes.FirstOrDefault(scene => scene.Name == "Manager");
    }

    /// <summary>Waits until the backend has heard that everything was shown.</summary>
    public static void WaitUntilAllIsShown(this TestGame game) =>
        game.StepUntil(() => game.Kept.Commands.IsEmpty && game.IsHome, "The end of all commands");
}
