/*
 * Drives the real collection screen by input and by its own handlers, and times how long the
 * game's thread takes to follow. OpenDecks has to come first: it gets past the start screen, gives
 * the player 5,000 copies, opens the decks tab and puts the search field in focus. TypeLetter and
 * AddCard build on that state and undo their change before they return, so that each round finds
 * the same page. Nothing is drawn; Time steps the runtime itself.
 */
using System.Diagnostics;
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Backend.Players;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.App;
using Fieldmark.Game.Collection.Drawers;
using Fieldmark.Game.Collection.Overview;
using Microsoft.Extensions.DependencyInjection;

namespace Fieldmark.Bench;

/// <summary>
/// The real cards page of a player with 5,000 copies: what the game's thread spends, drawing aside, in all frames from an input to
/// the new grid.
/// </summary>
sealed class CardsPageBench(GameClient game, Runtime runtime)
{
    /// <summary>
    /// MedianOf runs 400 rounds and keeps the last 200.
    /// </summary>
    const int Copies = 5000, Rounds = 200;
    const double Frame = 1 / 60.0;

    /// <summary>Letters that many cards have, so that the grid is full of other ones every time.</summary>
    const string Letters = "aeilmnorst";

    [Benchmark("collection-key", "collection-edit")]
    static void Run()
    {
        using var backend = new BenchBackend(options => options with { RichPlayers = true });
        using var runtime = new Runtime(log: new SwitchableLogger());
        using var game = new GameClient(runtime, backend.GameOptions with { SkipTutorial = true },
            services => services.Register(context => context.Resolve<FileKeyStore>()).As<IKeyStore>());
        var bench = new CardsPageBench(game, runtime);
        bench.OpenDecks(backend.Services.GetRequiredService<PlayerStore>());
        Measure.Report("collection-key", MedianOf(bench.TypeLetter), "ms");
        Measure.Report("collection-edit", MedianOf(bench.AddCard), "ms");
    }

    /// <summary>
    /// Looked up once and then kept, so the same screen has to stay loaded for all rounds.
    /// </summary>
    CardCollectionScreenViewModel Page => field ??= runtime.Scenes.FindAll<CardCollectionScreenViewModel>().Single();

    /// <summary>
    /// Null as long as the page has no model or shows another drawer, which is what OpenDecks waits
    /// on.
    /// </summary>
    CardCollectionDecksDrawerModel? Drawer => Page.Model?.Drawer as CardCollectionDecksDrawerModel;

    /// <summary>As many rounds again go before, to warm up.</summary>
    static double MedianOf(Func<int, double> round) => Measure.Median(Enumerable.Range(0, 2 * Rounds).Select(round).ToArray()[Rounds..]);

    /// <summary>
    /// The order matters: the player is known only after the start, and the copies must have
    /// reached the client before the page opens, or the page would begin with the old collection.
    /// </summary>
    void OpenDecks(PlayerStore players)
    {
        Label? kickOff = null;
        Until(() => (kickOff = Find<Label>(label => label.LocText?.LocString?.Key == "start.begin")) != null);
        kickOff!.Object.GetInParents<Button>()!.Click();
        Until(() => Now(game.Get<IFrontendService>().FrontendInFocus));

        var id = Now(game.Get<IRequestAuthentication>().PlayerChanged())!;
        // Runs on the thread pool, as this thread blocks until it is done and steps no frames
        // meanwhile. The copies repeat the player's own cards in turn, each under an id of its
        // own: number 255 gets thirty zeros and "ff".
        Task.Run(async () => await players.Change((await players.Find(id))!, null, player => player with
        {
            Cards = [.. Enumerable.Range(0, Copies).Select(i => player.Cards[i % player.Cards.Count] with { Id = $"{i:x32}" })],
        })).Wait();
        Until(() => Now(game.Get<ICardCollectionService>().OnInstancesChanged).Count == Copies);

        game.Get<INavigationService>()
            .PushState("/frontend", new() { { "FrontendTab", FrontendTab.Cards }, { "CardCollectionTab", CardCollectionTab.Decks } });
        Until(() => Drawer != null);
        // A second of game time for the page to settle before its search field is located.
        Rest(60);
        var search = Page.Object.FindAll<TextField>().Single().Object.StageRect;
        runtime.Input.Press(0, new(search.MidX, search.MidY));
        // A frame between press and release, so that the runtime steps once with the pointer down.
        Rest(1);
        runtime.Input.Release(0, new(search.MidX, search.MidY));
        Rest(1);
    }

    /// <summary>
    /// Only the typing counts. Backspace then empties the search, and waiting for null makes sure
    /// that the next letter starts from the full grid. The letters repeat after ten rounds.
    /// </summary>
    double TypeLetter(int round)
    {
        var letter = Letters[round % Letters.Length].ToString();
        var time = Time(() => runtime.Input.Text(letter), () => Term == letter);
        Time(() => runtime.Input.Key("Backspace", down: true), () => Term == null);
        runtime.Input.Key("Backspace", down: false);
        return time;
    }

    string? Term => Page.Model!.CardCollectionFilterModel.StartingFilterParameters?.SearchTerm;

    /// <summary>The first card of the grid, so that all others move up.</summary>
    double AddCard(int round)
    {
        // Noted before the click, which changes both the deck and the list.
        var (size, card) = (Drawer!.DeckSize, Page.Model!.CardList[0].CardId);
        var add = Find<CardCollectionCardViewModel>(tile => tile.Model == Page.Model.CardList[0])!.Object.Find("Action")!.Get<Button>()!;
        var time = Time(add.Click, () => Drawer.DeckSize > size);
        var inDeck = Drawer.CardCollectionCardContainerModel.Models!.Single(tile => tile.CardId == card);
        // Takes the card out again, so that the deck does not grow from round to round.
        Time(inDeck.OnCancelPressed!, () => Drawer.DeckSize == size);
        return time;
    }

    /// <summary>
    /// Measures from just before the input to the end of the frame after which the condition holds;
    /// if the input alone fulfils it, no frame is stepped. A page that has not followed after 10
    /// frames ends the benchmark with an exception.
    /// </summary>
    double Time(Action input, Func<bool> isShown)
    {
        var start = Stopwatch.GetTimestamp();
        input();
        for (var frames = 0; !isShown(); frames++)
        {
            if (frames == 10)
                throw new InvalidOperationException("The page did not follow.");
            runtime.Step(Frame);
        }
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // The clock has been read by now, so work that trails behind the change falls neither into
        // this figure nor into the next.
        Rest(20);
        return time;
    }

    void Rest(int frames)
    {
        for (var i = 0; i < frames; i++)
            runtime.Step(Frame);
    }

    void Until(Func<bool> condition) => runtime.StepUntil(condition, "The cards page");

    /// <summary>
    /// Components that are in a scene but not live are passed over.
    /// </summary>
    T? Find<T>(Func<T, bool> which) where T : Component => runtime.Scenes.FindAll<T>().FirstOrDefault(view => view.IsLive && which(view));

    /// <summary>
    /// Blocks without stepping the game, so the stream must have a value at once or get it from
    /// another thread.
    /// </summary>
    static T Now<T>(IObservable<T> stream) => stream.FirstAsync().Wait();
}
