/*
 * Measures scrolling card scenes against a replay of their own drawing calls. Page builds a long
 * list and Tiles a fixed grid, both from the made-up cards of Cards; Show then gives their faces
 * pictures, which needs the faces to be in the scene already. Each hands Compare a function that
 * scrolls to the place of a frame, and Compare records the places, times both ways and counts the
 * bytes allocated in moving and idle frames.
 */
using System.Numerics;
using Fieldmark.Art;
using Fieldmark.Client.Kit;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>What a page of the collection costs while it scrolls, and what the same picture costs as bare drawing calls.</summary>
static class CardBench
{
    /// <summary>Fifteen cards at a time, with everything that is live on them, in a long collection that scrolls to and fro.</summary>
    [Benchmark("cards-page-ratio", "cards-page", "cards-page-bare", "cards-moving-bytes", "cards-idle-bytes")]
    static void Page()
    {
        using var runtime = new Runtime();
        var cards = Cards(15);
        var height = CardCollectionCardViewModel.HeightOf(324);
        var list = new CardCollectionCardRowContainerViewModel
        {
            Template = static () => CardCollectionCardContainerViewModel.Row(), PrefabSize = height, Spacing = 16, MinPoolSize = 5,
        };
        runtime.Scenes.Load("cards", Frames.Page(list.At(32, 0, 1016, 1920)));
        list.Model = new CardCollectionCardRowContainerModel(
            Enumerable.Range(0, 600)
                .Select(i => new CardCollectionCardModel(cards[i % cards.Length], CardCollectionCardMode.Decks, 1 + i % 9)), 3);
        // Only the faces that exist now get a picture, so the list needs its model before this
        // call.
        Show(list.Object, cards);
        // Two rows to and fro: all faces stay in use, and some change their cards.
        Compare(runtime, frame => list.ScrollTo(Axis.Vertical, 5000 + Math.Abs(frame * 40 % 2000 - 1000)), "cards-page", "cards");
    }

    /// <summary>Small tiles, as many as fit.</summary>
    [Benchmark("tiles-ratio", "tiles", "tiles-bare", "tiles-moving-bytes", "tiles-idle-bytes")]
    static void Tiles()
    {
        using var runtime = new Runtime();
        var cards = Cards(15);
        var height = CardCollectionCardViewModel.HeightOf(92);
        // 120 tiles in 10 columns make 12 rows, each as high as a tile and the 10 of spacing below
        // it.
        var grid = new Grid { CellSize = new Vector2(92, height), Spacing = new Vector2(16, 10), Columns = 10 }.Tall(12 * (height + 10));
        for (var i = 0; i < 120; i++)
            grid.Children(new CardCollectionCardViewModel(92)
            {
                Model = new CardCollectionCardModel(cards[i % cards.Length], CardCollectionCardMode.View, 1),
            });
        var list = new ScrollView { Content = grid }.At(0, 0, 1080, 1920).Children(grid);
        runtime.Scenes.Load("tiles", Frames.Page(list));
        Show(grid, cards);
        Compare(runtime, frame => list.ScrollTo(Axis.Vertical, Math.Abs(frame * 4 % 200 - 100)), "tiles", "tiles");
    }

    /// <summary>
    /// The bare calls are the scene's own, recorded for each place that the scrolling comes by: nothing but the walk through the
    /// scene is left out.
    /// </summary>
    static void Compare(Runtime runtime, Action<int> scroll, string name, string bytes)
    {
        // Both scroll functions repeat after 50 frames, as 50 steps of 40 make 2000 and 50 steps
        // of 4 make 200. The recordings therefore hold the whole way; another step or range there
        // needs another number here.
        const int places = 50;
        using var window = new BenchWindow();
        var pictures = new SKPicture[places];
        for (var i = 0; i < places; i++)
        {
            // The scene has to stand at the place before it is recorded.
            Step(i);
            using var recorder = new SKPictureRecorder();
            runtime.Draw(recorder.BeginRecording(new SKRect(0, 0, Stage.Width, Stage.Height)));
            pictures[i] = recorder.EndRecording();
        }
        // Shared by both ways of drawing: each goes on from the place where the other stopped.
        var frame = 0;
        // One delegate for all frames. Passing runtime.Draw anew each time would allocate one per
        // frame and add to the bytes.
        Action<SKCanvas> whole = runtime.Draw;
        void Engine()
        {
            Step(frame++);
            window.Frame(whole);
        }
        // Plays back what was recorded at the place, with no step of the runtime and no walk
        // through the scene.
        Action<SKCanvas> bare = canvas => canvas.DrawPicture(pictures[frame++ % places]);
        var (engine, without) = Measure.Compare(Engine, () => window.Frame(bare), framesEach: places);
        Measure.Report(name, engine, "ms");
        Measure.Report($"{name}-bare", without, "ms");
        // An engine frame of 6 ms against 4 ms bare gives 1.5.
        Measure.Report($"{name}-ratio", engine / without, "x");

        Action<SKCanvas> nothing = static _ => { };
        // What the window allocates for an empty picture is taken off both figures below, so that
        // they show the scene's share.
        var window0 = Measure.Frames(() => window.Frame(nothing)).Bytes;
        Measure.Report($"{bytes}-moving-bytes", Measure.Frames(Engine).Bytes - window0, "B");
        // Time passes and the scene is drawn whole, but nothing scrolls.
        Measure.Report($"{bytes}-idle-bytes", Measure.Frames(() =>
        {
            runtime.Step(1 / 60.0);
            window.Frame(whole);
        }).Bytes - window0, "B");

        void Step(int i)
        {
            scroll(i % places);
            runtime.Step(1 / 60.0);
        }
    }

    /// <summary>
    /// Pictures are dealt out in the order in which the faces are found, not by the card that a
    /// face shows: with 15 pictures the sixteenth face gets the first one again.
    /// </summary>
    internal static void Show(SceneObject scene, CardData[] cards)
    {
        var pictures = cards.Select(Picture).ToArray();
        var faces = scene.FindAll<FullCardViewModel>().ToArray();
        for (var i = 0; i < faces.Length; i++)
            faces[i].Art.Picture = pictures[i % pictures.Length];
    }

    /// <summary>
    /// Everything follows from the index, so each run sees the same cards. Tiers go round from 1 to
    /// 9 and positions from 1 to 4, and the cards with an odd index have an ability, which gives
    /// them text to lay out.
    /// </summary>
    internal static CardData[] Cards(int count) =>
    [
        .. Enumerable.Range(0, count).Select(i => new CardData
        {
            Id = $"CARD_01_{i:00000}", Number = $"{i:000}", Tier = (CardTier)(1 + i % 9), Wave = CardWave.Wave1, Season = 1,
            FirstName = "Ama", SecondName = $"Quillard{(char)('a' + i)}",
            Club = Club.All[i % Club.All.Count].Name, Position = (PlayerPosition)(1 + i % 4),
            SkillTypes = [SkillType.Speed, SkillType.Control],
            Cost = new(4, 4), Attack = new(i % 12, i % 12), Defence = new(5, 5), Skill = new(3, 3),
            Abilities = i % 2 == 0
                ? []
                : [new("a", "<style=AbilityHeading>Playmaker</style>", "When placed, you may discard a card, then draw one.")],
        }),
    ];

    /// <summary>
    /// The snapshot stays usable after the surface is disposed, and belongs to the caller.
    /// </summary>
    internal static SKImage Picture(CardData card)
    {
        using var surface = Runtime.CreateSurface(new SKSizeI((int)CardLayout.Width, (int)CardLayout.Height));
        CardPicture.Draw(surface.Canvas, new CardFacts(
            card.Id, card.FirstName, card.SecondName, card.Club!, (FieldPosition)card.Position, (int)card.Tier, 0,
            card.Abilities.Length > 0));
        return surface.Snapshot();
    }
}
