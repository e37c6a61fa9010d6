/*
 * Plays reward openings in a running test game, from the award to the summary and back home.
 * Rewards either go straight to the screen through Award or are claimed from the backend, which
 * also tests how they queue and survive a restart. The tests tap, step the game until something
 * shows, and then check labels, cards, sounds or the log. Services are swapped for the doubles at
 * the end of the class when the game is built.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Engine;
using Fieldmark.Game.Rewards.Card;
using Fieldmark.Game.Rewards.Opening;
using Fieldmark.Game.Rewards.Screen;
using Fieldmark.Game.Tests.PlayerState;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Rewards;

/// <summary>Players open what they are given.</summary>
public class OpeningJourneys
{
    [Fact]
    public void Whoever_waits_sees_and_hears_it_all()
    {
        using var game = TestGame.AtHome();
        var heard = new List<(string, float)>();
        game.Runtime.Sounds.Posted += (sound, _) =>
        {
            // The tier is read as the sound is posted, because it changes from card to card.
            if (sound.Name is "CARD_RISING" or "UI_GACHA_CARD_SLAM")
                heard.Add((sound.Name, game.Runtime.Sounds.Values["ITEMTIER"]));
        };
        game.Award(new() { Packs = { game.Pack(9, 1, 5) }, StartingCollectionValue = 100 });
        game.WaitForFaces(3);
        // Escape must not close the opening: the prompt to tear the pack is still expected after
        // it.
        game.Key("Escape");
        GoOn(game, "Click to tear it open");

        var secondsToFace = new List<double>();
        // The pack was given as 9, 1, 5 but opens from the lowest tier up. Each card adds five
        // points per tier to the 100 at the start: 100 + 5 = 105, + 25 = 130, + 45 = 175, which
        // makes the +75 of the summary.
        var cards = new[] { ("Base", "1 of 3", "105"), ("Tier 5", "2 of 3", "130"), ("Tier 9", "3 of 3", "175") };
        foreach (var (tier, counter, score) in cards)
        {
            GoOn(game, tier == "Base" ? "Click for your first card" : "Click to go on");
            var asked = game.Runtime.Time.Now;
            game.See(tier);
            secondsToFace.Add(game.Runtime.Time.Now - asked);
            game.See("New card");
            game.See(counter);
            game.See(score);
        }

        GoOn(game, "Click to go on");
        game.See("3 cards");
        game.See("+75");
        // The base card slams without rising first; the numbers are the tiers set at that moment.
        Assert.Equal(
            [("UI_GACHA_CARD_SLAM", 1), ("CARD_RISING", 5), ("UI_GACHA_CARD_SLAM", 5), ("CARD_RISING", 9), ("UI_GACHA_CARD_SLAM", 9)], heard);
        // Better cards are to keep the player in suspense: tier 9 takes at least 0.3 seconds
        // longer to show its face than tier 5.
        Assert.True(secondsToFace[2] > secondsToFace[1] + 0.3, $"Tier 9 took {secondsToFace[2]} s, tier 5 {secondsToFace[1]} s.");
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(9, 1)]
    [InlineData(9, 7)]
    public void The_fastest_finger_needs_less_than_six_seconds_and_misses_no_card(int tier, int framesBetweenClicks)
    {
        using var game = TestGame.AtHome();
        game.Award(new() { Packs = { game.Pack(tier, tier, tier, tier, tier) } });
        // Pictures and the pack have to be ready before the clock starts, or the six seconds would
        // include loading.
        game.WaitForFaces(5);
        game.See<GachaPack>(pack => pack.CanBeTorn);
        var start = game.Runtime.Time.Now;
        var secondsSeen = new Dictionary<string, double>();

        // Has no limit of its own; the assertion on the time ends it if the summary never comes.
        for (var frame = 0; !game.Shows("All yours"); frame++)
        {
            // With 1 there is a click before every frame, with 7 before frames 0, 7, 14 and so on.
            if (frame % framesBetweenClicks == 0)
            {
                game.Runtime.Input.Press(0, Opening.Middle);
                game.Runtime.Input.Release(0, Opening.Middle);
            }

            game.Step();
            Assert.InRange(game.Runtime.Time.Now - start, 0, 6);
            // Adds a frame's time to each card whose face is up. The ids tell the cards apart, as
            // Pack never picks the same card twice.
            foreach (var id in game.FaceUp().Select(card => card.Model!.Data.CardData!.Id))
                secondsSeen[id] = secondsSeen.GetValueOrDefault(id) + TestGame.Frame;
        }

        // Each of the five must have been face up for at least 0.35 seconds in all before the
        // summary's title shows.
        Assert.Equal(5, secondsSeen.Count(card => card.Value >= 0.35));
    }

    [Fact]
    public void One_press_on_a_card_that_has_just_turned_over_brings_the_next()
    {
        using var game = TestGame.AtHome();
        game.Award(new() { Packs = { game.Pack(9, 2) } });
        game.WaitForFaces(2);
        GoOn(game, "Click to tear it open");
        GoOn(game, "Click for your first card");
        // FaceUp counts a card from just over half its turn, so the tap lands while it may still
        // be moving. That one tap must be enough for the second card.
        game.StepUntil(() => game.FaceUp().Any(), "The first face");
        game.Tap(Opening.Middle);
        game.See("2 of 2");
    }

    [Fact]
    public void No_card_is_turned_over_without_its_picture_even_if_that_never_comes()
    {
        // Only pictures are held back; meshes and texts still come, so the game itself can start.
        using var game = TestGame.AtHome(replace: builder =>
            builder.RegisterDecorator<IBaseAssetLoaderService<AssetType>>((_, _, assets) => new NoPictures(assets)));
        game.Award(new() { Currency = { ["GOLD"] = 5 }, Packs = { game.Pack(2, 8) } });

        game.StepUntil(() =>
        {
            game.Runtime.Input.Press(0, Opening.Middle);
            game.Runtime.Input.Release(0, Opening.Middle);
            // Checked before each step, while the finger keeps pressing. It passes when no face is
            // up, so the coins awaited below prove that the opening went on to its end.
            Assert.All(game.FaceUp(), card => Assert.True(card.HasPicture));
            return game.Shows("5 coins");
        }, "The summary");
    }

    [Fact]
    public void Rewards_in_a_row_come_one_after_the_other_and_a_double_click_skips_none()
    {
        using var game = TestGame.AtHome();
        game.First(game.Get<IFreePackApi>().Claim());
        game.First(game.Get<IAdPackApi>().Claim());

        // The second click must neither leave the summary that the first one opens nor, at
        // Continue, skip the rewards that come next.
        game.DoubleClick(game.PlaceOf("Open all"));
        game.See("2 cards");
        game.DoubleClick(game.PlaceOf("Continue"));

        // The free pack holds two cards and the ad pack a single reward of 12, so this is the
        // second award, whole and alone.
        Assert.Equal(12, Assert.Single(game.TakeRewards()).Amount);
        game.StepUntil(() => game.IsHome);
        // Once the last rewards are taken, no command may be left that would show them again.
        Assert.Null(game.First(game.Get<IUiCommandService>().OnCurrentCommandChanged));
    }

    [Fact]
    public void Rewards_that_were_not_seen_to_the_end_come_again_and_count_once()
    {
        using var machine = new TemporaryFolder();
        List<string> shown;
        int cards;
        // The first game has to be closed before the second starts on the same folder.
        using (var first = TestGame.AtHome(folder: machine.Path))
        {
            cards = CardsOwned(first);
            first.First(first.Get<IFreePackApi>().Claim());
            first.Tap("Open all");
            shown = Ids(first.Summary());

            // Leaves the summary without Continue, so the rewards count as not seen and come again
            // in the same game. The game then ends, again without Continue, and they must come
            // once more after the restart.
            first.Get<INavigationService>().PushState("/frontend");
            first.Tap("Open all");
            Assert.Equal(shown, Ids(first.Summary()));
        }

        using var second = TestGame.Play(machine.Path, player: Player.PastAcademy);
        Assert.Equal(shown, Ids(second.TakeRewards()));
        // Shown three times, the two cards of the pack are still added only once.
        Assert.Equal(cards + 2, CardsOwned(second));

        // Sorted, so that only the cards are compared and not their order.
        static List<string> Ids(List<SingleRewardData> rewards) => [.. rewards.Select(reward => reward.CardData!.Id).Order()];
    }

    [Fact]
    public void A_pack_that_waits_on_the_backend_opens_before_all_else_however_late_it_is_told()
    {
        using var machine = new TemporaryFolder();
        var time = new FakeTimeProvider(JumpingClock.Midweek);
        // Claimed but never opened, so that the pack is waiting when the next game starts.
        using (var first = TestGame.AtHome(folder: machine.Path, timeProvider: time))
            first.First(first.Get<IFreePackApi>().Claim());

        // Holds back the backend's commands: the real stream is subscribed to only after the first
        // signal, while other calls pass untouched. A Subject does not repeat itself, so the
        // signal must come after the game has subscribed.
        var line = new Subject<Unit>();
        using var game = TestGame.Play(machine.Path, time, player: Player.PastAcademy, replace: services =>
            services.Intercept<ICommandsApi>((_, answer) => answer is IObservable<WatchResponse> commands
                ? line.Take(1).SelectMany(_ => commands)
                : answer));
        game.Get<IReviewService>().DisplayReview.Value = true;
        game.StepUntil(() => game.IsHome, "The home screen");
        game.Step(1);
        // A review is due and the screen is free, yet the question has to wait until the backend
        // has told what is pending. It comes only after the rewards.
        Assert.False(game.Shows("Ask me later"));

        line.OnNext(Unit.Default);
        game.TakeRewards();
        game.Tap("Ask me later");
    }

    [Fact]
    public void The_starter_pack_waits_for_the_tutorial_and_then_for_a_free_screen()
    {
        var analytics = new RecordedAnalytics();
        using var game = TestGame.AtHome(Player.New, replace: builder => builder.RegisterInstance<IAnalyticsService>(analytics));
        // The award has reached the client from here on, so its absence below is waiting and not
        // delay.
        game.StepUntil(() => game.Get<IUiCommandService>().Now(commands => commands.OnCurrentCommandChanged)?.RewardsAwarded != null);

        // The first step passes with the tutorial unfinished, the second with only the gate
        // closed. Leaving the block opens the gate and lets the rewards come.
        using (game.Get<PopupGate>().Hold())
        {
            game.Step(1);
            game.Get<IFtueService>().CompleteAllFtueStages();
            game.Step(1);
            Assert.False(game.Shows("Open all"));
        }

        var cards = game.TakeRewards().Select(reward => reward.CardData!.Id);
        var told = Assert.Single(analytics.Events, properties => (string?)properties["stage_id"] == "starter_pack_1_rewards");
        // The event must name the cards in the same order as the summary.
        Assert.Equal(cards, told["cards_rewarded"]!.Values<string>());
    }

    [Fact]
    public void Odd_awards_end_at_the_summary()
    {
        using var game = TestGame.AtHome();
        var money = new PackRewards { PackId = "PACK_TEAM", Rewards = new() { Currency = { ["GOLD"] = 7 } } };
        // One pack has no rewards at all and the other only coins, so there is never a card to
        // turn over.
        game.Award(new() { Packs = { new PackRewards { PackId = "PACK_STAR" }, money } }, "/frontend");

        game.StepUntil(() =>
        {
            game.Tap(Opening.Middle);
            return game.Shows("All yours");
        }, "The summary");

        game.See("7 coins");
        game.Tap("Continue");
        game.StepUntil(() => game.IsHome);
    }

    [Fact]
    public void A_failure_on_the_way_leads_to_the_summary()
    {
        using var game = TestGame.AtHome().Expect("No drums today");
        // Handlers run inside the call that posts the sound, so the exception strikes in the
        // middle of tearing the pack. Both cards must still be summed up and the failure logged.
        game.Runtime.Sounds.Posted += (sound, _) =>
        {
            if (sound.Name == "UI_GACHA_CARDPACK_UNWRAP")
                throw new InvalidOperationException("No drums today");
        };
        game.Award(new() { Packs = { game.Pack(1, 2) } });

        GoOn(game, "Click to tear it open");

        game.See("2 cards");
        game.Tap("Continue");
        game.StepUntil(() => game.IsHome);
        Assert.NotEmpty(game.Log.Exceptions);
    }

    [Fact]
    public void An_award_that_cannot_be_read_does_not_hold_up_the_next()
    {
        var cards = new FailingCards();
        using var game = TestGame.AtHome(replace: builder => builder.RegisterDecorator<ICardDataService>((_, _, real) => cards.Over(real)))
            .Expect(FailingCards.Failure);
        // Set only after the start, so that the game comes up with readable cards.
        cards.IsFailing = true;

        game.First(game.Get<IFreePackApi>().Claim());
        game.First(game.Get<IAdPackApi>().Claim());

        // Reading the free pack's cards fails, but the coins of the ad pack need no card and must
        // arrive by themselves.
        Assert.Equal(12, Assert.Single(game.TakeRewards()).Amount);
        Assert.NotEmpty(game.Log.Exceptions);
    }

    [Fact]
    public void Nothing_goes_on_under_the_summary_after_open_all()
    {
        using var game = TestGame.AtHome();
        game.Award(new() { Packs = { game.Pack(1, 2), game.Pack(3) } });
        GoOn(game, "Click to tear it open");
        game.Tap("Open all");
        List<string> heard = [];
        // Attached after the tap, so the sounds of tearing the pack do not count. From here on, a
        // sound of the stage would mean that the presentation still runs underneath.
        game.Runtime.Sounds.Posted += (sound, _) => heard.Add(sound.Name);

        game.StepUntil(() => game.FaceUp().Count(card => card.Turn == 1) == 3, "All three cards");

        Assert.All(heard, sound => Assert.StartsWith("UI_GACHA_REWARD_SUMMARY", sound));
    }

    [Fact]
    public void Every_card_of_a_long_summary_turns_over_in_sight()
    {
        using var game = TestGame.AtHome();
        game.Award(new() { Packs = { game.Pack(1, 1, 1, 1, 2, 2, 2, 3, 3, 4) } });
        game.Tap("Open all");
        var seen = new HashSet<GachaCardViewModel>();
        game.StepUntil(() =>
        {
            // Collects cards that are in view in the second half of their turn. The end condition
            // also counts cards out of view, so ten collected cards mean that none turned over
            // unseen.
            seen.UnionWith(game.Seen<GachaCardViewModel>().Where(card => card.Turn is > 0.5f and < 1));
            return game.Runtime.Scenes.FindAll<GachaCardViewModel>().Count(card => card.IsLive && card.Turn == 1) == 10;
        }, "The last card");
        Assert.Equal(10, seen.Count);
    }

    [Fact]
    public void What_comes_while_rewards_are_presented_is_presented_and_summed_up_too()
    {
        using var game = TestGame.AtHome();
        var (more, screen) = (new Subject<BundleRewardData>(), new GachaRewardScreenViewModel());
        game.Get<SceneLoader>().Load("Rewards", new SceneObject("Rewards", screen), SceneLayer.Popup);
        game.Inside(() => screen.TransitionToModel(new([Coins(5)], CardBackId: null) { RewardStream = more }));
        game.See("×5");
        // Sent only once the first reward is on the screen. The stream is never completed, so the
        // summary must not wait for its end.
        more.OnNext(Coins(7));
        game.StepUntil(() =>
        {
            game.Tap(Opening.Middle);
            return game.Shows("×7");
        }, "The second reward");
        game.Tap("Open all");
        Assert.Equal([5, 7], game.Summary().Select(reward => reward.Amount));

        static SingleRewardData Coins(int amount) => new("GOLD", AssetType.CurrencyLarge, RewardType.Currency, amount);
    }

    [Fact]
    public void A_model_without_a_transition_can_be_left()
    {
        using var game = TestGame.AtHome();
        var continued = 0;
        var coins = new SingleRewardData("GOLD", AssetType.CurrencyLarge, RewardType.Currency, 5);
        // The model is set directly, without TransitionToModel, and a double click on Continue may
        // still report only once.
        var screen = new GachaRewardScreenViewModel { Model = new([coins], CardBackId: null) { OnContinuePressed = () => continued++ } };
        game.Get<SceneLoader>().Load("Rewards", new SceneObject("Rewards", screen), SceneLayer.Popup);

        game.DoubleClick(game.PlaceOf("Continue"));

        Assert.Equal(1, continued);
    }

    /// <summary>
    /// Tests both sides of the range: 6 lies just below, 7 is its lower end and 10 lies just above.
    /// The award alone decides; nothing has to be opened.
    /// </summary>
    [Theory]
    [InlineData(6, false)]
    [InlineData(7, true)]
    [InlineData(10, false)]
    public void A_pack_of_tier_seven_to_nine_is_a_moment_to_ask_for_a_review(int tier, bool isAsked)
    {
        using var game = TestGame.AtHome(replace: TestGame.AskForReviews);
        game.Award(new() { Packs = { game.Pack(1, tier) } });
        Assert.Equal(isAsked, game.Get<IReviewService>().DisplayReview.Value);
    }

    /// <summary>
    /// Waits first, since there may be no inventory before the state has come.
    /// </summary>
    static int CardsOwned(TestGame game)
    {
        game.WaitForState();
        return game.Now(player => player.OnCardInventoryChanged)!.CardInstances.Length;
    }

    /// <summary>
    /// Waits until the prompt has gone, because the next step may have the same one: two calls in a
    /// row would otherwise both answer the first prompt.
    /// </summary>
    static void GoOn(TestGame game, string prompt)
    {
        game.See(prompt);
        game.Tap(Opening.Middle);
        game.StepUntil(() => !game.Shows(prompt));
    }

    /// <summary>
    /// Keeps the properties of events sent as JSON, without their names; everything else is
    /// dropped.
    /// </summary>
    sealed class RecordedAnalytics : IAnalyticsService
    {
        public List<JObject> Events { get; } = [];

        public void SendEvent(string eventName, JObject properties) => Events.Add(properties);

        public void SendEvent(string eventName, params string[] properties) { }

        public void SetData(string key, string value) { }

        public void ForceFlush() { }
    }

    /// <summary>
    /// Wraps the real cards and fails on demand. Over has to be called before anything else, as
    /// there is nothing to pass on to until then; the container does so when it decorates the
    /// service.
    /// </summary>
    sealed class FailingCards : ICardDataService
    {
        public const string Failure = "The cards have fallen off the table";

        ICardDataService _real = null!;

        public bool IsFailing { get; set; }

        public IObservable<IReadOnlyDictionary<string, CardData>> OnCardDataUpdated => _real.OnCardDataUpdated;

        public ICardDataService Over(ICardDataService real)
        {
            _real = real;
            return this;
        }

        /// <summary>
        /// The flag counts at the time of the call, and the failure reaches the caller on
        /// subscribing, not as a thrown exception.
        /// </summary>
        public IObservable<CardData?> GetCard(string id) =>
            IsFailing ? Observable.Throw<CardData?>(new InvalidOperationException(Failure)) : _real.GetCard(id);
    }

    /// <summary>The slowest line there is, once the game has started.</summary>
    sealed class NoPictures(IBaseAssetLoaderService<AssetType> assets) : IBaseAssetLoaderService<AssetType>
    {
        /// <summary>
        /// Neither delivers, completes nor fails, so those who wait get no error to act on.
        /// </summary>
        public IObservable<SkiaSharp.SKImage> GetTexture(string assetID, AssetType type, float width) =>
            Observable.Never<SkiaSharp.SKImage>();

        public IObservable<Engine.Drawing.Sprite> GetSprite(string assetID, AssetType type, float width) =>
            Observable.Never<Engine.Drawing.Sprite>();

        public IObservable<Material> GetTextureMaterial(string assetID, AssetType type, float width) => Observable.Never<Material>();

        public IObservable<Mesh> GetMesh(string assetID, AssetType type) => assets.GetMesh(assetID, type);

        public IObservable<string?> GetTextAsset(string assetID, AssetType type) => assets.GetTextAsset(assetID, type);
    }
}
