/*
 * Brings the whole game up to its home screen and then shows lists of cards in it, frame by frame.
 * The constructor starts everything, steps until the frontend scene is active, fetches the card
 * ids and stays at home for a while, so a finished object is ready for Show. Step is where time
 * passes, in the constructor and in Await as well, so LongestFrame covers the start until a caller
 * sets it back.
 */
using System.Diagnostics;
using Autofac;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Game.App;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>
/// The real game and its backend, both started for the first time, and in the window a long list of cards, three in a row.
/// </summary>
sealed class CardShelf : IDisposable
{
    const double Frame = 1 / 60.0;
    /// <summary>
    /// 480 frames at 60 a second are 8 seconds.
    /// </summary>
    const int FramesAtHome = 480;

    /// <summary>
    /// Window and backend are made before the constructor's body, which needs the backend's options
    /// for the game and the window for its first Step.
    /// </summary>
    readonly BenchWindow _window = new();
    readonly BenchBackend _backend = new(options => options with { DrawAhead = true, PastAcademy = true });
    readonly GameClient _client;

    public CardShelf()
    {
        Runtime = new Runtime(log: new SwitchableLogger(null));
        _client = new GameClient(Runtime, _backend.GameOptions with { SkipTutorial = true, BeginAtOnce = true },
            services => services.Register(context => context.Resolve<FileKeyStore>()).As<IKeyStore>());
        while (Runtime.Scenes.Active?.Name != "Frontend")
            Step();
        // Sorted, so that the order of the cards does not depend on the order of the dictionary.
        Await(_client.Get<ICardDataService>().OnCardDataUpdated, cards => Cards = [.. cards.Keys.Order()]);
        // Players come from home, where the game draws ahead what they may open next.
        for (var frame = 0; frame < FramesAtHome; frame++)
            Step();
    }

    public Runtime Runtime { get; }

    public string[] Cards { get; private set; } = [];

    public AssetLoaderService Loader => (AssetLoaderService)_client.Get<IBaseAssetLoaderService<AssetType>>();

    /// <summary>Milliseconds that the longest frame has taken since this was set back.</summary>
    public double LongestFrame { get; set; }

    /// <summary>Milliseconds that the last frame has taken.</summary>
    public double LastFrame { get; private set; }

    public BenchWindow Window => _window;

    public T Get<T>() where T : notnull => _client.Get<T>();

    /// <summary>
    /// Hide finds the scene by the name "Cards". Eight cards become rows of 3, 3 and 2.
    /// </summary>
    public CardList Show(IEnumerable<string> cards)
    {
        var list = new CardList { Template = static () => new CardRow(), PrefabSize = 370, Spacing = 10 };
        var ground = new Box { Colour = SKColors.Black }.And(new StageCover());
        _client.Get<SceneLoader>().Load("Cards", new SceneObject("Cards").Children(ground, list), SceneLayer.Popup);
        list.Model = new() { Models = [.. cards.Chunk(CardRow.Length)] };
        return list;
    }

    /// <summary>
    /// Only after Show: without a scene of that name, First throws.
    /// </summary>
    public void Hide() => Runtime.Scenes.Unload(Runtime.Scenes.First(scene => scene.Name == "Cards"));

    /// <summary>One frame at the pace of a screen.</summary>
    public void Step()
    {
        var start = Stopwatch.GetTimestamp();
        Runtime.Step(Frame);
        _window.Frame(Runtime.Draw);
        // Taken before the pause, so that the figures hold work alone.
        var time = Stopwatch.GetElapsedTime(start);
        LastFrame = time.TotalMilliseconds;
        LongestFrame = Math.Max(LongestFrame, LastFrame);
        // A frame that took 6 ms sleeps for the remaining 10.7 ms or so; one that took 20 ms is
        // followed at once by the next.
        if (time.TotalSeconds < Frame)
            Thread.Sleep(TimeSpan.FromSeconds(Frame) - time);
    }

    public void Dispose()
    {
        // The game goes first, while the runtime, the window and the backend that it uses are
        // still there.
        _client.Dispose();
        Runtime.Dispose();
        _window.Dispose();
        _backend.Dispose();
    }

    /// <summary>
    /// Steps until the stream has given a value, and not at all if it gives one on subscribing. The
    /// callback runs before the flag is set, so its result is ready on return.
    /// </summary>
    void Await<T>(IObservable<T> stream, Action<T>? then = null)
    {
        var isDone = false;
        using var subscription = stream.Subscribe(value =>
        {
            then?.Invoke(value);
            isDone = true;
        });
        while (!isDone)
            Step();
    }

    internal sealed class CardList : BaseLargeCapacityContainerViewModel<CardRow, BaseLargeCapacityContainerModel<string[]>, string[]>;

    internal sealed class CardRow : Component, IViewModel<string[]?>
    {
        public const int Length = 3;

        readonly DownloadedTexture[] _cards = [.. Enumerable.Range(0, Length).Select(_ => new DownloadedTexture())];

        public CardRow()
        {
            // The pictures begin at 45, 385 and 725, which leaves 75 between them.
            for (var i = 0; i < Length; i++)
                Object.Add(_cards[i].At(45 + 340 * i, 0, 265, 370));
        }

        public string[]? Model
        {
            get;
            set
            {
                // A row can get a new model while it shows an old one, so all three places are set
                // each time. In a row of two cards the third gets null and is hidden, instead of
                // keeping its former picture.
                field = value;
                for (var i = 0; i < Length; i++)
                    _cards[i].SetAsset(value?.ElementAtOrDefault(i), AssetType.Character, hideIfEmptyOrNull: true);
            }
        }

        /// <summary>
        /// Places beyond the end of a short row do not count, and a row without a model has nothing
        /// to wait for.
        /// </summary>
        public bool IsComplete => Model == null || _cards.Take(Model.Length).All(card => card.Image.Picture != null);
    }
}
