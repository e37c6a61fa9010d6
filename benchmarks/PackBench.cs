/*
 * Opens a pack with one card of each listed tier on the reward screen and records the time of
 * every frame. Before each press it also times a plain MatchPicture in the same window. The
 * slowest frames are then divided by that bare time, which makes the ratio less dependent on the
 * machine.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Engine;
using Fieldmark.Game.Rewards.Screen;
using SkiaSharp;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Bench;

/// <summary>Whether an opening stutters, for a player who has never seen any of its pictures.</summary>
static class PackBench
{
    const int FramesBetweenPresses = 170;

    static readonly CardTier[] Tiers = [CardTier.Base, CardTier.Tier3, CardTier.Tier5, CardTier.Tier9, CardTier.Collector];

    /// <summary>From the closed pack to the end of the summary. The bare picture is drawn in between: machines vary.</summary>
    [Benchmark("pack-hitch-ratio", "pack-frame-p99", "pack-frame", "pack-bare", Rounds = 3)]
    static void Run()
    {
        using var shelf = new CardShelf();
        // It uses the fonts of the shelf's runtime; declared later, it is disposed first.
        using var match = new MatchPicture(shelf.Runtime.Fonts);
        var cards = shelf.Get<ICardDataService>().OnCardDataUpdated.FirstAsync().Wait().Values;
        var contents = Tiers.Select(tier => new SingleRewardData(cards.First(card => card.Tier == tier), 8));
        var pack = new PackRewardData([.. contents], "PACK_SEASON");
        var screen = new GachaRewardScreenViewModel();
        shelf.Get<SceneLoader>().Load("Rewards", new SceneObject("Rewards", screen), SceneLayer.Popup);
        _ = screen.TransitionToModel(new([pack], "back-01") { StartingCollectionValue = 1240, ShowCollectionScore = true });

        List<double> frames = [], bare = [];
        var middle = new SKPoint(540, 900);
        // One press for the pack, one for each card, one for the summary.
        for (var press = 0; press <= Tiers.Length + 2; press++)
        {
            // Frames come before the press, so the first stretch shows the closed pack and nothing
            // is recorded after the last press. Eight stretches give 1360 frames.
            for (var frame = 0; frame < FramesBetweenPresses; frame++)
            {
                shelf.Step();
                frames.Add(shelf.LastFrame);
            }

            bare.Add(Measure.Frames(() => shelf.Window.Frame(canvas => match.Draw(canvas, 0, 0)), count: 15, warmUp: 5).Milliseconds);
            shelf.Runtime.Input.Press(0, middle);
            shelf.Runtime.Input.Release(0, middle);
        }

        // Of 1360 sorted frames this takes index 1346, which leaves 13 after it.
        var worst = frames.Order().ElementAt((int)(0.99 * frames.Count));
        // Frame 345 is printed as 2+5: the sixth frame after the second press. This goes to the
        // error output because Program reads every line of the standard output as a figure.
        Console.Error.WriteLine("Slowest: " + string.Join(", ", frames.Index().OrderByDescending(frame => frame.Item).Take(20)
            .Select(frame => $"{frame.Item:0} ms at {frame.Index / FramesBetweenPresses}+{frame.Index % FramesBetweenPresses}")));
        Measure.Report("pack-frame", Measure.Median(frames), "ms");
        Measure.Report("pack-frame-p99", worst, "ms");
        Measure.Report("pack-bare", Measure.Median(bare), "ms");
        Measure.Report("pack-hitch-ratio", worst / Measure.Median(bare), "x");
    }
}
