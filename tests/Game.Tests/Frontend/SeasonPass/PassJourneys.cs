/*
 * Plays challenge swaps, rewards and XP through the screens, and checks them against the client's
 * services and the player that the backend keeps. A test sets the player up with Change or
 * SetChallenges, and the client has to hear of it before the screen shows it, which is why the
 * tests step until something is seen. Where timing matters, Intercept holds an API's answers back
 * behind a subject that the test fires by hand. WinAMatch earns without a match, CountTo records
 * the numbers on the bar, and TakeAll clicks through rewards until the pass is back.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Challenges;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.App.Start;
using Fieldmark.Game.Frontend.Challenges;
using Fieldmark.Game.Frontend.SeasonPass;
using Fieldmark.Game.Rewards.FlyIn;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.Rewards;
using Games.Corvane.TesselMobilePresentation.V1;
using Microsoft.Extensions.DependencyInjection;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.SeasonPass;

/// <summary>Challenges and the season pass, with the real client and the real backend.</summary>
public sealed class PassJourneys
{
    [Fact]
    public void A_challenge_is_replaced_once_however_often_it_is_pressed()
    {
        // A call waits for the next signal on the line before its real answer is subscribed to.
        // The subject remembers nothing, so a signal helps only calls that are already waiting,
        // and calls counts those that got through.
        var (calls, line) = (0, new Subject<Unit>());
        using var game = TestGame.AtHome(replace: services => services.Intercept<IChallengeApi>((_, answer) =>
            line.Take(1).Do(_ => calls++).SelectMany((IObservable<Unit>)answer!)));
        SetChallenges(game, "regular", "wall");
        game.Tap("Challenges");
        game.See("2 swaps left");
        var slots = game.Seen<ChallengeSlotViewModel>().ToArray();

        game.TapIn(slots[0], "Replace");
        // Pressed while the first swap is still held back. It must be ignored: were it sent too,
        // the one signal would let both through and calls would be 2.
        game.TapIn(slots[1], "Replace");
        Assert.True(slots[0].Model!.IsRefreshing);
        line.OnNext(Unit.Default);
        game.See("1 swap left");
        // The new state can overtake the call's own answer.
        game.StepUntil(() => game.First(game.Get<IChallengeService>().Replacing) == null, "The end of the swap");
        Assert.True(game.Shows("The wall") && !game.Shows("Regular") && !slots[0].Model!.IsRefreshing);
        Assert.Equal(1, calls);

        // The same button works again once the first swap is over, and this uses up the second and
        // last swap.
        game.TapIn(slots[1], "Replace");
        line.OnNext(Unit.Default);
        game.See("No more swaps today");
        Assert.DoesNotContain(game.Seen<Button>(), button => button.Object.Name == "Replace");
    }

    [Fact]
    public void A_challenge_that_is_done_before_its_swap_gets_through_stays()
    {
        var line = new Subject<Unit>();
        // The real answer is subscribed to only after the signal, which leaves time to finish the
        // challenge while its swap is under way.
        using var game = TestGame.AtHome(replace: services => services.Intercept<IChallengeApi>((_, answer) =>
            line.Take(1).SelectMany((IObservable<Unit>)answer!))).Expect("challenge_not_replaceable");
        SetChallenges(game, "regular");
        game.Tap("Challenges");
        game.Tap(game.See<Button>(button => button.Object.Name == "Replace"));
        // Without ids every slot gets a finished challenge, so the one being swapped is no longer
        // open when the signal comes.
        SetChallenges(game);

        line.OnNext(Unit.Default);

        game.See("This one stays");
        game.Tap("OK");
        game.See("2 swaps left");
        // The refused swap must be cleared away as well, or the service would go on taking it for
        // one under way.
        Assert.Null(game.First(game.Get<IChallengeService>().Replacing));
    }

    [Fact]
    public void A_challenge_that_is_being_swapped_is_not_offered_again_whatever_else_is_told_meanwhile()
    {
        // Two gates: line holds back the swap's answer, and isHeard holds back the states that the
        // client watches. Together they let the test choose which of the two arrives first.
        var (line, isHeard, isAnswered) = (new Subject<Unit>(), new BehaviorSubject<bool>(true), false);
        using var game = TestGame.AtHome(replace: services =>
        {
            services.Intercept<IChallengeApi>((_, answer) =>
                line.Take(1).SelectMany((IObservable<Unit>)answer!).Do(_ => isAnswered = true));
            // Each state waits until isHeard is true, and Concat keeps them in order, so none is
            // lost or overtaken while the gate is shut.
            services.Intercept<IFrontendApi>((_, answer) => answer is IObservable<WatchResponse> states
                ? states.Select(state => isHeard.Where(isHeard => isHeard).Take(1).Select(_ => state)).Concat()
                : answer);
        });
        SetChallenges(game, "regular", "wall");
        game.Tap("Challenges");
        game.See("2 swaps left");
        var slot = game.Seen<ChallengeSlotViewModel>().First();
        game.TapIn(slot, "Replace");
        // Moves only the other challenge on. This gives the client a new board in which the
        // swapped slot is still the old one, and that must not count as the end of the swap.
        game.Change(player => player with
        {
            Challenges = player.Challenges with { Open = player.Challenges.Open.SetItem(1, new("open-1", "wall", 1, null)) },
        });

        // The gate has to shut before the line is fired, otherwise the new board could come in
        // with the answer and the state in between would never be seen.
        isHeard.OnNext(false);
        line.OnNext(Unit.Default);
        game.StepUntil(() => isAnswered, "The answer, before the new board");
        game.Step();
        // The call has succeeded, but the old challenge is still on the board, so the slot must go
        // on waiting and not offer it again.
        Assert.True(slot.Model!.IsRefreshing);

        isHeard.OnNext(true);
        game.See("1 swap left");
        game.StepUntil(() => !slot.Model!.IsRefreshing, "The new challenge");
    }

    [Fact]
    public void A_swap_that_no_board_ever_shows_does_not_keep_the_others_waiting()
    {
        // Reports success at once in place of the real answer, so no new board follows from the
        // swap.
        using var game = TestGame.AtHome(replace: services =>
            services.Intercept<IChallengeApi>((_, _) => Observable.Return(Unit.Default)));
        SetChallenges(game, "regular", "wall");
        game.Tap("Challenges");
        game.See("2 swaps left");
        var slot = game.Seen<ChallengeSlotViewModel>().First();
        game.TapIn(slot, "Replace");
        // Seeing the wait begin comes first, since the next condition would already be true before
        // the press had any effect.
        game.StepUntil(() => slot.Model!.IsRefreshing, "The wait for a new board");
        game.StepUntil(() => !slot.Model!.IsRefreshing, "The end of it");
    }

    [Theory]
    [InlineData(0.15)]
    [InlineData(0.35)]
    public void A_double_click_swaps_one_challenge(double pause)
    {
        using var game = TestGame.AtHome();
        SetChallenges(game, "regular", "wall");
        game.Tap("Challenges");
        game.See("2 swaps left");
        game.DoubleClick(game.PlaceOf(game.See<Button>(button => button.Object.Name == "Replace")), pause);
        game.See("1 swap left");
        // Time for a second swap to show itself, if the second click had started one.
        game.Step(1);
        Assert.True(game.Shows("1 swap left"));
    }

    [Fact]
    public void The_last_challenge_flies_into_the_pass_once_and_leaves_an_empty_place()
    {
        using var game = TestGame.AtHome(replace: TestGame.AskForReviews);
        SetChallenges(game, "three-points");
        // The client hears of the change later than the backend. Winning before the new board is
        // there would leave it with no open challenge to compare with.
        game.StepUntil(() => game.First(game.Get<IChallengeService>().Challenges)!.ChallengeInstances[0].Id == "open-0");

        WinAMatch(game);
        game.See("Challenge done: +30 XP");
        // The command is told again on every page.
        game.Tap("Cards");
        // Leaves the home screen and comes back while the reward is still being shown. The tracker
        // must stand at 1 afterwards, however often the command was told.
        game.Step(0.1);
        game.Key("Escape");
        game.Tap("Ask me later");
        game.WaitUntilAllIsShown();
        Assert.Equal(1, game.First(game.Get<IValueTrackerService>().ValueTrackers)["challengesComplete"]);

        Assert.Equal(6, game.Runtime.Scenes.FindAll<BasicRewardViewModel>().Count());
        // The pass began at 0 and the challenge gave 30, so 70 are left to the reward at 100.
        game.See("70 XP to the next reward");
        game.Tap("Challenges");
        game.See("until the next challenge");
        // SetChallenges filled the other slots with finished challenges, so once this one is done
        // no slot is active.
        Assert.DoesNotContain(game.Seen<ChallengeSlotViewModel>(), slot => slot.Model!.Active);
    }

    [Fact]
    public void The_coach_explains_challenges_once_one_is_done()
    {
        using var game = TestGame.Play(backend: options => options with { PastAcademy = true });
        game.See("Kick off");
        // All that a newcomer hears before it.
        foreach (var stage in (string[])[
            FtueStages.AcademyCompleted, "HomeScreenPopup", FtueStages.StarterPackPopup, "UnlockedChallengesPopup", "UnlockedCardsPopup",
            "UnlockedFriendlyMatchPopup", FtueStages.UnlockedNameChangePopup])
            game.Get<IFtueService>().CompleteFtueStage(stage);
        game.GoHome();
        // The news.
        game.Tap("OK");
        SetChallenges(game, "three-points");
        WinAMatch(game);
        game.See("Challenge done: +30 XP");
        game.WaitUntilAllIsShown();
        // He speaks when the player comes back to the home screen, so the test goes away to the
        // settings and returns.
        game.TapAtHome("Settings");
        game.Step(1);
        game.Key("Escape");
        game.See("You’ve finished a challenge, and it earned you XP. After eight hours another one takes its place.");
        game.HearManager();
    }

    [Fact]
    public void A_challenge_that_was_done_before_the_game_began_lends_its_name_to_no_other()
    {
        using var game = TestGame.AtHome();
        // The first slot holds a challenge that is finished already, and the second one that the
        // opened pack completes. A name looked up by the wrong slot would come out as Kick-off.
        game.Change(player => player with
        {
            Challenges = player.Challenges with
            {
                Open =
                [
                    new("long-done", "kick-off", 2, JumpingClock.Midweek.AddHours(5)), new("open", "something-new", 1, null),
                    new("other", "wall", 0, null),
                ],
            },
        });
        game.StepUntil(() => game.First(game.Get<IChallengeService>().Challenges)!.ChallengeInstances[0].Id == "long-done");

        var progress = game.Backend!.Services.GetRequiredService<Progress>();
        game.Change(player => progress.Did(player, Feat.PackOpened));

        game.See("Challenge done: +25 XP");
        Assert.True(game.Shows("Something new") && !game.Shows("Kick-off"));
    }

    [Fact]
    public void Experience_rises_when_it_arrives_and_goes_on_over_the_end_of_a_level()
    {
        using var game = TestGame.AtHome();
        SetChallenges(game, "three-points", "wall");
        // This has to follow SetChallenges, which sets the XP back to 0. From 90, the 30 of the
        // challenge lead over the end of the level at 100.
        game.Change(player => player with { Pass = player.Pass with { Xp = 90 } });
        game.See("90 XP");
        // While the gate is held no popup can open, so the 30 XP are known to be under way and the
        // bar still has to say 90.
        using (game.Get<PopupGate>().Hold())
        {
            WinAMatch(game);
            game.StepUntil(() => game.First(game.Get<IBasicRewardController>().ExperienceUnderWay) == 30, "The command");
            game.See("90 XP");
        }
        game.See("Challenge done: +30 XP");
        Assert.True(game.Shows("Three points") && game.Shows("90 XP"));

        // A number in between proves that the bar counted up and did not jump from 90 to 120.
        Assert.Contains(CountTo(game, 120), xp => xp is > 90 and < 120);
    }

    [Fact]
    public void What_was_earned_in_a_match_counts_at_home_before_the_eyes_of_whoever_earned_it()
    {
        using var game = TestGame.AtHome();
        Earn(90);
        game.See("90 XP");

        game.Get<INavigationService>().PushState("/frontend/deck-selection");
        game.PlaceOf("Find match");
        // Earned while another screen is open. The bar must still start from 90 on the way back,
        // so that the player sees the rise.
        Earn(120);
        game.Key("Escape");
        var seen = CountTo(game, 120);
        Assert.Equal(90, seen[0]);
        Assert.Contains(seen, xp => xp is > 90 and < 120);

        // Somebody else has more, and hasn't earned it just now.
        PickAccount();
        game.First(game.Get<IProfileService>().CreateAccount());
        var other = game.First(game.Get<IProfileService>().PlayerId);
        Earn(250);
        PickAccount();
        game.Tap(game.See<AccountOptionViewModel>(option => option.Model?.AccountId == other));
        // The bar is read many times, hence Distinct. The other account must show 250 from the
        // first reading on, with no count up from the 120 of the one before.
        Assert.Equal([250], CountTo(game, 250).Distinct());

        void Earn(int xp) => game.Change(player => player with { Pass = player.Pass with { Xp = xp } });

        void PickAccount()
        {
            game.Get<INavigationService>().PushState("/init", new() { { "forceAccountPicking", true }, { "forceReload", true } });
            game.See<AccountOptionViewModel>();
        }
    }

    [Fact]
    public void Rewards_are_taken_on_both_tracks_and_the_player_keeps_his_place()
    {
        var claims = 0;
        // Counts every answer that passes through this API, refusals included.
        using var game = TestGame.AtHome(replace: services => services.Intercept<IChallengeEventApi>((_, answer) =>
        {
            claims++;
            return answer;
        })).Expect("reward_").Expect("season_pass_needed");
        SetChallenges(game);
        // 1236 lies between two rows: the reward at 1200 is reached and the one at 1300 is not.
        game.Change(player => player with { Pass = player.Pass with { Xp = 1236 } });
        var gold = game.Kept.Wallet[Currencies.Gold];
        game.Tap("Rewards!");
        game.LevelAt(1200);
        Refuses(1300, isPaid: false, "Not there yet");
        game.Scroll(new SKPoint(540, 1200), -16);
        game.StepUntil(() => game.See<SeasonPassScreenViewModel>().Offset < 250);
        // Lets the scrolling come to rest, because the exact offset is compared after each reward.
        game.Step(1);
        var place = game.See<SeasonPassScreenViewModel>().Offset;

        // Without the pass only the free track gives anything, and only once.
        Refuses(200, isPaid: true, "Only with Premium");
        game.DoubleClick(game.PlaceOf(game.RewardAt(100, isPaid: false)));
        TakeAll(game);
        game.StepUntil(() => game.RewardAt(100, isPaid: false).Model!.RewardState == SeasonPassRewardState.Claimed);
        Refuses(100, isPaid: false, "Yours already");
        game.Step(0.5);
        game.WaitForPictures();
        game.SavePicture("journey-pass");
        // Four calls: the refusals at 1300, at 200 and at 100 the second time, and one for the
        // double click that took the reward. Only that one paid, 40 gold.
        Assert.Equal((4, gold + 40, place), (claims, game.Kept.Wallet[Currencies.Gold], game.See<SeasonPassScreenViewModel>().Offset));

        game.Tap("Challenges");
        game.See("Today");
        game.Step(0.5);
        game.Key("Escape");
        game.See("Get Premium");
        game.Change(player => player with { Pass = player.Pass with { HasPremium = true } });
        game.See("Premium");
        game.Tap(game.RewardAt(200, isPaid: true));
        TakeAll(game);
        // One more call, and the paid reward at 200 adds another 100 gold to the 40. The offset
        // has also outlasted the visit to the challenges.
        Assert.Equal((5, gold + 140, place), (claims, game.Kept.Wallet[Currencies.Gold], game.See<SeasonPassScreenViewModel>().Offset));

        // Taps a reward that cannot be had, and waits until the reason has come and gone, so that
        // the next tap does not land on the message.
        void Refuses(int xp, bool isPaid, string why)
        {
            game.Tap(game.RewardAt(xp, isPaid));
            game.See(why);
            game.Step(0.5);
            game.Tap("OK");
            game.StepUntil(() => !game.Shows(why));
            game.Step(0.5);
        }
    }

    [Fact]
    public void The_pass_is_got_in_the_store_and_a_double_click_leads_there_once()
    {
        using var game = TestGame.AtHome();
        game.Tap("Season pass");
        // The place is looked up once and the listener is added only now, so visited leaves out
        // the way to the pass.
        var button = game.PlaceOf("Get Premium");
        var visited = new List<string>();
        game.Get<INavigationService>().OnLocationChanged += (url, _) => visited.Add(url.AbsolutePath);
        game.DoubleClick(button, pause: 0);
        game.StepUntil(() => game.First(game.Get<Client.PlayerState.IFrontendService>().OnTabChanged) == Client.Core.FrontendTab.Store);
        // Gives a second journey time to happen before the visits are counted.
        game.Settle();
        Assert.Equal(["/frontend"], visited);
    }

    /// <summary>All numbers that the bar at home shows on its way to this one. It never runs back.</summary>
    static List<int> CountTo(TestGame game, int xp)
    {
        var seen = new List<int>();
        // The condition does the recording: it notes the number at each check and ends at the
        // wanted one. The plus sign tells a message such as \"+30 XP\" from the bar, and cutting
        // three characters turns \"90 XP\" into 90.
        game.StepUntil(() =>
        {
            // A star may lie over it.
            if (game.Texts.FirstOrDefault(text => text.EndsWith(" XP", StringComparison.Ordinal) && !text.Contains('+')) is { } experience)
                seen.Add(int.Parse(experience[..^3]));
            return seen.LastOrDefault() == xp;
        }, "The experience counting");
        // A list equal to its sorted self never fell; the same number twice is allowed.
        Assert.Equal(seen.Order(), seen);
        return seen;
    }

    /// <summary>
    /// Reports the win straight to the backend's progress, which returns the changed player, so no
    /// match has to be played.
    /// </summary>
    static void WinAMatch(TestGame game)
    {
        var progress = game.Backend!.Services.GetRequiredService<Progress>();
        game.Change(player => progress.Did(player, Feat.MatchWon));
    }

    /// <summary>The places that are left rest.</summary>
    static void SetChallenges(TestGame game, params string[] ids) => game.Change(player => player with
    {
        Pass = player.Pass with { Xp = 0 },
        Challenges = player.Challenges with
        {
            Open =
            [
                .. Enumerable.Range(0, Backend.World.Challenges.Slots).Select(slot => slot < ids.Length
                    ? new OpenChallenge($"open-{slot}", ids[slot], 0, null)
                    : new OpenChallenge($"done-{slot}", "kick-off", 2, JumpingClock.Midweek.AddHours(5))),
            ],
        },
    });

    /// <summary>A single reward has no summary: it is clicked away.</summary>
    static void TakeAll(TestGame game)
    {
        // The pass has to be gone first. Otherwise the loop below would find it still on screen
        // and end before the reward had appeared.
        game.StepUntil(() => !game.Runtime.Scenes.FindAll<SeasonPassScreenViewModel>().Any(), "The reward");
        game.StepUntil(() =>
        {
            if (game.Seen<SeasonPassScreenViewModel>().Any())
                return true;
            // A summary has a button to go on with; anything else is clicked away in the middle.
            // The pause after it lets the next reward or the pass appear before looking again.
            game.Tap(game.Shows("Continue") ? game.PlaceOf("Continue") : Opening.Middle);
            game.Step(0.5);
            return false;
        }, "The way back to the pass");
    }
}
