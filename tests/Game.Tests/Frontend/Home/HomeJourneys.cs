/*
 * Plays through the home page, its posters, news, seasons and dialogs in a running game, and
 * checks what the player sees and where he ends up. Tests that need an unusual state intercept
 * IFrontendApi and alter the WatchResponse messages on their way to the client, or change the
 * backend's player with Change. Some dialogs are opened by PushState rather than by a button. The
 * first test plays several games on one folder, with Return and ReadTheNews to help it; the choice
 * of the first poster is tested without a game.
 */
using System.Reactive.Linq;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend.Customisation;
using Fieldmark.Game.Frontend.Home;
using Fieldmark.Game.Frontend.Home.Posters;
using Fieldmark.Game.Frontend.News;
using Fieldmark.Game.Frontend.Seasons;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Match.Flow;
using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf.WellKnownTypes;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.Home;

/// <summary>The home page and what lies behind its buttons, with the real client and the real backend.</summary>
public sealed class HomeJourneys : IDisposable
{
    static readonly SKPoint OnPoster = new(540, 1000), OnPlay = new(760, 1610);

    /// <summary>
    /// xUnit makes a new instance for each test case, so games that are started on this path share
    /// what is saved only within one test.
    /// </summary>
    readonly TemporaryFolder _machine = new();

    public void Dispose() => _machine.Dispose();

    [Fact]
    public void A_player_reads_the_news_and_takes_a_new_look_and_language_into_a_match_and_the_next_day()
    {
        // This game is opened and closed only for what it leaves in the folder; Return relies on
        // finding the tutorial done there.
        using (TestGame.AtHome(folder: _machine.Path)) { }

        // The block closes this game before the next one opens on the same folder.
        using (var game = Return())
        {
            ReadTheNews(game);
            // Marking one ball as new is what makes the nameplate call for attention, and it gives
            // the loop below one tab, and only one, where "New" has to show.
            game.Get<ICosmeticsService>().RegisterCosmeticAsNew(CosmeticType.Ball, "ball-02");
            var nameplate = game.Home().Model!.NameplateModel;
            Assert.True(nameplate.ShowCTA);
            game.Tap(nameplate.Name);
            var choices = new[] { ("Avatar", "avatar-04"), ("Ball", "ball-02"), ("Banner", "banner-03"), ("Card back", "back-02") };
            foreach (var (tab, id) in choices)
            {
                game.Tap(tab);
                var tile = game.See<CustomisationItemViewModel>(tile => tile.Model!.Id == id);
                // "New" must show on the Ball tab alone, and must be gone once the ball is put on.
                // The later tabs therefore also prove that it does not come back.
                Assert.Equal(tab == "Ball", game.Shows("New"));
                game.Tap(tile);
                game.StepUntil(() => tile.Model!.Equipped && !game.Shows("New"), $"{id} being put on");
                game.WaitForPictures();
                game.SavePicture($"journey-look-{id}");
            }
            // The name dialog opens on top of the looks. The first Escape must close only that
            // dialog, which the tile seen afterwards proves, and the second leads home.
            game.Tap(nameplate.Name);
            game.See("Your team’s name");
            game.Key("Escape");
            game.See<CustomisationItemViewModel>(tile => tile.Model!.Id == "back-02");
            game.Step(0.5);
            game.Key("Escape");
            game.TapAtHome("Settings");
            game.Tap(game.See<Dropdown>());
            game.Tap("Deutsch");
            game.See("Einstellungen");
            game.Key("Escape");

            var seat = new Seat(game);
            game.TurnTo(MatchType.Friendly);
            game.SavePicture("journey-home-de");
            game.Tap("Spielen");
            // The game speaks German by now, so the button is found through its text key and not
            // by English words.
            game.Tap(game.Runtime.Texts.Get("lobby.deck.findMatch"));
            seat.PlayUntil(() => seat.IsAsked && seat.Newest!.TurnNumber > 1);
            game.WaitForPictures();
            game.SavePicture("journey-look-in-match");
            var look = seat.Newest!.GameContext.TeamData[seat.PlayerIndex].Customisation!;
            // The ball is read from the pitch as it is drawn, while the other three come from the
            // team data of the match, so both ways of passing on a look are covered.
            var ball = game.Runtime.Scenes.FindAll<BallViewModel>().Single().Model!.BallId;
            Assert.Equal(("avatar-04", "ball-02", "banner-03", "back-02"), (look.Avatar, ball, look.Banner, look.CardBack));
            seat.PlayToTheEnd();
            seat.Leave();
            Assert.Equal(MatchType.Friendly, game.Home().Mode);
            // Closing the game earlier could leave commands that the backend has not yet heard,
            // and the next game would then start from a different state.
            game.WaitUntilAllIsShown();
        }

        // A fresh game on the same folder has only saved state to go by: the look, the language
        // and the fact that the new ball has been seen.
        using var next = Return();
        var plate = next.Home().Model!.NameplateModel;
        Assert.Equal(("avatar-04", "banner-03", false), (plate.AvatarId, plate.BannerId, plate.ShowCTA));
        Assert.True(next.Shows("Spielen"));
        next.Tap(plate.Name);
        var screen = next.See<CustomisationScreenViewModel>().Model!;
        Assert.Equal(("ball-02", "back-02"), (screen.BallId, screen.CardBackId));
    }

    [Fact]
    public void Posters_turn_by_drag_wheel_and_selector_and_never_rest_half_way()
    {
        using var game = TestGame.AtHome();
        var home = game.Home();
        var (scroller, selector) = (game.See<PaginatedScroller>(), game.See<Selector>());
        RestsAt(MatchType.Training);

        // To the left leads to the next poster and to the right to the one before. The flick below
        // goes from Friendly past Training to Academy.
        game.Drag(new SKPoint(900, 1000), new SKPoint(200, 1000));
        RestsAt(MatchType.Friendly);
        // A fast flick passes the next poster, and one that is held before it is let go turns none.
        game.Drag(new SKPoint(100, 1000), new SKPoint(1000, 1000), seconds: 0.08);
        RestsAt(MatchType.Academy);
        // The finger moves 400 to the left but rests for half a second before it lets go, so no
        // speed is left to turn the poster.
        game.Press(new SKPoint(900, 1000));
        game.MoveTo(new SKPoint(500, 1000));
        game.Step(0.5);
        game.Release();
        RestsAt(MatchType.Academy);
        game.Tap("Friendly");
        RestsAt(MatchType.Friendly);
        game.Scroll(OnPoster, 1);
        RestsAt(MatchType.Competitive);
        // A touch pad tells a swipe in many small parts, and one that was meant for nothing in few.
        for (var part = 0; part < 40; part++)
            game.Scroll(OnPoster, part == 20 ? -1 : -0.3f);
        RestsAt(MatchType.Friendly);
        // Two parts of 0.2 make 0.4, which is too little to turn a poster.
        game.Scroll(OnPoster, 0.2f);
        game.Scroll(OnPoster, 0.2f);
        RestsAt(MatchType.Friendly);
        // While the poster is held, a full turn of the wheel must do nothing, and a drag of 60 is
        // too short to turn it. The same turn of the wheel works again after the release.
        game.Press(OnPoster);
        game.MoveTo(new SKPoint(OnPoster.X - 60, OnPoster.Y));
        game.Scroll(OnPoster, 1);
        game.Step(0.5);
        game.Release();
        RestsAt(MatchType.Friendly);
        game.Scroll(OnPoster, 1);
        RestsAt(MatchType.Competitive);
        // The lock leads to what opens it.
        game.Tap("0 of 3 friendlies finished");
        RestsAt(MatchType.Friendly);

        // A press on a moving poster, and a change of the tab, both let it arrive.
        game.Tap("Academy");
        game.Press(OnPoster);
        game.Step(1);
        // The finger leaves sideways movement out and lets go 700 above where it pressed, so this
        // counts neither as a drag to another poster nor as a tap.
        game.MoveTo(new SKPoint(540, 300));
        game.Release();
        RestsAt(MatchType.Academy);
        game.Scroll(OnPoster, 1);
        game.Tap("Cards");
        // Home must really have gone before the tab is tapped again, or the return would not be
        // tested. The page comes back at Training, not at the poster it was turning to.
        game.StepUntil(() => !home.IsLive);
        game.Tap("Home");
        RestsAt(MatchType.Training);

        game.TapAtHome("Info");
        game.See("Doesn’t count for your challenges.");
        // The second click comes when the dialog may already be closing, and must not press what
        // lies beneath it.
        game.DoubleClick(game.PlaceOf("OK"));
        RestsAt(MatchType.Training);

        // Whoever thinks better of it comes back to where he was.
        game.TurnTo(MatchType.Friendly);
        game.Tap("Play");
        game.StepUntil(() => game.CanPress("Find match"), "The choice of a deck");
        game.Key("Escape");
        game.Settle();
        Assert.Equal(MatchType.Friendly, game.Home().Mode);

        // Compares the place exactly, without tolerance, after a second of rest, so a poster that
        // stands a little off fails. The selector has to agree, and the game has to be at home
        // still.
        void RestsAt(MatchType mode)
        {
            game.Step(1);
            Assert.Equal(((float)mode, (int)mode, true), (scroller.Place, selector.Selected, game.IsHome));
        }
    }

    /// <summary>
    /// These ids hold characters that mean something in a route, such as a slash, a question mark,
    /// a percent sign and a hash. An id put into a route unescaped would lead elsewhere.
    /// </summary>
    [Theory]
    [InlineData("season.3")]
    [InlineData("cup:7")]
    [InlineData("../options?50%#1")]
    public void News_can_be_read_whatever_its_id_is_made_of(string id)
    {
        // Answers other than the stream of WatchResponse pass untouched. Each message of the
        // stream gets the item before the client reads it.
        using var game = TestGame.AtHome(replace: services => services.Intercept<IFrontendApi>((_, answer) =>
            answer is IObservable<WatchResponse> messages ? messages.Do(message => message.NewsItems.Add(Item())) : answer));
        game.Home();
        game.TapAtHome("News");
        game.Tap("The late final");
        game.See("It goes on after the rain.");

        // An empty Timestamp is the start of 1970, so the item is visible long since, and it
        // expires a year after the test clock's midweek.
        WatchResponse.Types.NewsItem Item() => new()
        {
            ItemId = id, Heading = "The late final", Body = "It goes on after the rain.", VisibleFrom = new(),
            ExpiresAt = JumpingClock.Midweek.AddYears(1).ToTimestamp(),
        };
    }

    [Fact]
    public void A_newcomer_is_led_to_the_next_lesson_and_nowhere_else()
    {
        using var game = TestGame.AtHome();
        game.Change(player => player with { AcademyStagesDone = [Academy.Stages[0]] });
        game.See("Lesson 2: Energy and rest");
        // With one stage done, the first lesson stays open for another go and the second is next;
        // the other four are locked.
        Assert.Equal(
            [false, false, true, true, true, true], game.Seen<AcademyMatchOptionItemViewModel>().Select(lesson => lesson.Model!.Locked));
        var ways = new List<(string, string?)>();
        game.StepUntil(() => game.IsHome);
        // Listening starts only when home has been reached, so the list holds just the ways taken
        // from here on.
        game.Get<INavigationService>().OnLocationChanged += (url, parameters) =>
            ways.Add((url.AbsolutePath, parameters?.GetParam<string>("FtueId")));

        game.Tap("1");
        game.See("Lesson 1: Kick-off");
        game.DoubleClick(OnPoster);

        // Assert.Single fails on none as well as on two, so the double-click on the poster may
        // start matchmaking only once. The lesson must be the chosen first one, not the next in
        // line.
        Assert.Equal(("/matchmaking/Academy", "first-match"),
            Assert.Single(ways, way => way.Item1.StartsWith("/matchmaking", StringComparison.Ordinal)));
        Assert.Contains(game.Log.All, line => line.Contains("m1_start", StringComparison.Ordinal));
    }

    [Fact]
    public void The_cup_opens_once_however_many_matches_were_played_and_whatever_arrives_meanwhile()
    {
        using var game = AtHome.BeforeTheCup();
        game.TurnTo(MatchType.Friendly);
        // Two matches beyond the threshold show that the lock opens at or above the number, not
        // only when it is hit exactly.
        game.Change(player => (player with { MatchesPlayed = Leagues.MatchesBeforeOpening + 2 }).Hear("competition-unlocked"));
        var padlock = game.See<PosterLock>(padlock => padlock.IsOpening);
        // He may have been about to play another friendly, and the button lies where that one was.
        game.Tap(OnPoster);
        game.Tap(OnPlay);
        // A new state of the player arrives while the lock is opening, and must neither stop the
        // opening nor start it again.
        game.Change(player => player with { Name = "Renamed" });
        game.See("Renamed");
        game.StepUntil(() => !padlock.IsLive, "The lock going");
        Assert.True(game.Shows("5 of 5 cup energy"));
        game.See("You’re ready for the cup. Everybody starts in League 8. I did too, and look at me now.");
        game.HearManager();
        Assert.Equal(MatchType.Competitive, game.Home().Mode);

        game.Change(player => player with { Competition = player.Competition with { Energy = 0 } });
        // The button is found through its label, because the label carries the text and the button
        // the state.
        var play = game.See<Label>(label => label.Text == "Play").Object.GetInParents<Button>()!;
        game.StepUntil(() => !play.CanBeUsed, "The button going off");
        game.TapAtHome("Info");
        game.Tap("OK");
        game.Home();
        game.Tap(OnPoster);
        game.Step(1);
        // Without energy a tap on the poster leads nowhere. The lock seen at the start must still
        // be gone after a dialog and several changes of state.
        Assert.True(game.IsHome && !padlock.IsLive);
    }

    [Theory]
    [InlineData(3, 5)]
    [InlineData(7, 8)]
    [InlineData(12, 20)]
    public void Every_match_that_can_be_saved_up_has_its_place_on_the_poster(int energy, int most)
    {
        using var game = TestGame.AtHome(Player.Rich, replace: services => services.Intercept<IFrontendApi>((_, answer) =>
            answer is IObservable<WatchResponse> messages ? messages.Do(Allow) : answer));
        game.TurnTo(MatchType.Competitive);
        game.See<EnergyViewModel>();
        var play = game.See<Label>(label => label.Text == "Play").Object.GetInParents<Button>()!.Object.StageRect;
        // Bolts are known by their shape alone and told apart by colour: 7 of 8 must give eight
        // bolts, seven of them in ink. Each has to end left of the play button, even when there
        // are twenty.
        var bolts = game.Seen<Shape>().Where(shape => shape.Path == Art.Icons.Path("lightning")).ToList();
        game.SavePicture($"journey-energy-{most}");

        Assert.Equal((most, energy), (bolts.Count, bolts.Count(bolt => bolt.Colour == Palette.Ink)));
        Assert.All(bolts, bolt => Assert.True(bolt.Object.StageRect.Right < play.Left));

        void Allow(WatchResponse message)
        {
            // Overwrites the energy of each cup in the message; a message without cups is left as
            // it is.
            foreach (var cup in message.CompetitionEvents?.Events ?? [])
                (cup.Energy.CurrentEnergy, cup.Energy.MaximumEnergy) = (energy, most);
        }
    }

    [Fact]
    public void A_season_tells_whether_it_is_on_and_one_that_nobody_knows_is_an_error()
    {
        using var game = TestGame.AtHome().Expect("season");
        // The last season in this list is the one that is on, so the loop expects all before it to
        // be over.
        var seasons = game.First(game.Get<ISeasonsService>().AllActiveAndPreviousSeasons)!;
        foreach (var season in seasons)
        {
            Open(season.Id);
            Assert.Equal(season != seasons[^1], game.See<SeasonInfoViewModel>().Model!.IsOver);
            game.See(season.DisplayName);
            game.Tap("OK");
            game.Home();
        }
        Open("nowhere");
        game.StepUntil(() => game.Log.Exceptions.Any(logged => logged.Contains("Invalid data", StringComparison.Ordinal)), "The error");

        void Open(string id) => game.Get<INavigationService>().PushState($"/frontend/season-info/{id}", new() { { "Dialog", true } });
    }

    [Theory]
    [InlineData("competition", "No cup is on at the moment.")]
    [InlineData("event", "No pass right now")]
    [InlineData("challenges", "There are no challenges at the moment.")]
    [InlineData("news", null)]
    [InlineData("academy", "There are no lessons at the moment.")]
    public void The_page_stands_without_a_part_of_the_players_state(string part, string? instead)
    {
        using var game = TestGame.AtHome(replace: services => services.Intercept<IFrontendApi>((_, answer) =>
            answer is IObservable<WatchResponse> messages ? messages.Do(Strip) : answer));
        var seen = new HashSet<string>();
        // The texts are gathered poster by poster, since a replacement text may show on one of
        // them only. Friendly comes last, so that Play further down leads to the choice of a deck
        // even when the cup or the lessons are missing.
        foreach (var mode in new[] { MatchType.Academy, MatchType.Competitive, MatchType.Friendly })
        {
            game.TurnTo(mode);
            seen.UnionWith(game.Texts);
        }
        Assert.Equal(part != "news", game.Home().Model!.NewsExists);

        // Without a pass its buttons are off, and whoever gets there all the same is told.
        game.Expect("expired_data");
        game.Get<INavigationService>().PushState("/frontend/challenges", new() { { "Dialog", true } });
        game.Step(1);
        seen.UnionWith(game.Texts);
        // Only the missing pass may bring up this message; with any other part gone the challenges
        // still open.
        Assert.Equal(part == "event", game.Shows("Time is up"));
        game.Key("Escape");
        game.Home();
        game.Tap("Play");
        game.See(game.Runtime.Texts.Get("lobby.deck.findMatch"));
        // For news there is no replacement text to look for, and the check of NewsExists above
        // stands in its place.
        Assert.True(instead == null || seen.Contains(instead), string.Join(" | ", seen));

        void Strip(WatchResponse message)
        {
            switch (part)
            {
                case "competition": message.CompetitionEvents = null; break;
                case "event": message.ChallengeEvents = null; break;
                case "challenges": message.Challenges = null; break;
                case "news": message.NewsItems.Clear(); break;
                default: message.Academy = null; break;
            }
        }
    }

    [Theory]
    [InlineData("/frontend/shop-item-popup/gone")]
    [InlineData("/frontend/trading/sell/gone")]
    [InlineData("/frontend/trading/create-sale")]
    public void What_has_just_left_a_list_that_the_player_presses_opens_nothing_and_needs_no_word(string route)
    {
        using var game = TestGame.AtHome();
        game.Get<INavigationService>().PushState(route, new() { { "Dialog", true }, { "CardInstanceId", "gone" } });
        // The route must at least have been followed; otherwise one that is simply ignored would
        // pass as well.
        Assert.False(game.IsHome);
        game.Settle();
    }

    [Theory]
    [InlineData("/frontend/season-pass")]
    [InlineData("/frontend/challenges")]
    [InlineData("/frontend/competition-info")]
    public void What_runs_out_closes_without_a_word_and_opens_no_more(string route)
    {
        // End reads this flag for each message, so the dialog opens on a full state and things run
        // out only afterwards.
        var isOver = false;
        using var game = TestGame.AtHome(replace: services => services.Intercept<IFrontendApi>((_, answer) =>
            answer is IObservable<WatchResponse> messages ? messages.Do(End) : answer));
        Open();
        game.StepUntil(() => game.Runtime.Scenes.Active?.Name != "Frontend", "The dialog");
        game.Step(0.5);

        isOver = true;
        // Setting the flag does nothing by itself. A change of the player makes the backend send a
        // new message, and End takes the events out of that one.
        game.Change(player => Progress.GainXp(player, 1) with { MatchesPlayed = 1 });
        game.Settle();
        // Whoever comes too late hears why.
        game.Expect("expired_data");
        Open();
        game.See("Time is up");
        game.Tap("OK");
        game.Settle();
        Assert.Equal("Frontend", game.Runtime.Scenes.Active?.Name);

        void Open() => game.Get<INavigationService>().PushState(route, new() { { "Dialog", true } });

        void End(WatchResponse message)
        {
            if (!isOver)
                return;
            message.ChallengeEvents?.Events.Clear();

            // Only the cup that comes next is left.
            message.CompetitionEvents?.Events.RemoveAt(0);
        }
    }

    /// <summary>
    /// An unfinished academy comes before all else. After that the last mode played decides, except
    /// that Academy gives way to the cup if one was played and to Friendly if not. Invalid falls
    /// back to Training.
    /// </summary>
    [Theory]
    [InlineData(false, Client.Core.GameMode.Competitive, true, true, MatchType.Academy)]
    [InlineData(true, Client.Core.GameMode.Competitive, false, true, MatchType.Competitive)]
    [InlineData(true, Client.Core.GameMode.Friendly, true, true, MatchType.Friendly)]
    [InlineData(true, Client.Core.GameMode.Academy, true, true, MatchType.Competitive)]
    [InlineData(true, Client.Core.GameMode.Academy, true, false, MatchType.Friendly)]
    [InlineData(true, Client.Core.GameMode.Training, true, true, MatchType.Training)]
    [InlineData(true, Client.Core.GameMode.Invalid, false, true, MatchType.Training)]
    public void The_first_poster_follows_from_what_was_played(
        bool isAcademyDone, Client.Core.GameMode last, bool playedFriendly, bool playedCup, MatchType expected)
    {
        var saved = new LocalGameData { LastPlayedGameMode = last, PlayedFriendly = playedFriendly, PlayedCompetition = playedCup };
        Assert.Equal(expected, HomeScreenLocationLoader.DefaultMatchType([new("lesson", isAcademyDone)], saved));
    }

    /// <summary>Each unread item comes up once, whichever way it is closed, and stays in the list.</summary>
    static void ReadTheNews(TestGame game)
    {
        var read = new List<string>();
        while (game.First(game.Get<INewsService>().NextUnreadItem) is { } item)
        {
            game.See(item.Heading);
            game.Step(0.5);
            game.SavePicture("journey-news");
            // The first item is closed by Escape, the second by the button and so on in turn, so
            // both ways are tried once there are two items.
            if (read.Count % 2 == 0)
                game.Key("Escape");
            else
                game.Tap("OK");
            // Reading is reported with a delay, and without this wait the loop would meet the same
            // item again. No next item at all also counts as a different one.
            game.StepUntil(() => game.First(game.Get<INewsService>().NextUnreadItem)?.ItemId != item.ItemId, "The item being read");
            read.Add(item.Heading);
        }
        game.TapAtHome("News");
        // Needs at least one item to have been unread. The first is opened again from the list,
        // and closing it must lead back to that list, not home.
        game.Tap(read[0]);
        game.Tap("OK");
        game.See<NewsPopupViewModel>();
        game.Step(0.5);
        game.Key("Escape");
        game.Home();
    }

    /// <summary>As somebody who has been through the tutorial on this machine, so that news opens by itself.</summary>
    TestGame Return()
    {
        // Starts with Play on the folder and does nothing to the news, so unread items are left
        // for ReadTheNews. Pauses in the match are switched off.
        var game = TestGame.Play(_machine.Path, backend: options => options with { MatchPauses = false });
        game.StepUntil(() => game.IsHome);
        return game;
    }
}
