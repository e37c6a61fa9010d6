/*
 * Drives a made-up new player through a running test game and checks where the game leads him.
 * Play is one unbroken session: the welcome, the locked hints, then GoOn over and over until the
 * friendly, while visited addresses and screen names are collected for the checks at the end. The
 * restart test instead opens one folder again and again and leaves the game at each step not met
 * before. Both answer whoever speaks through Newcomer, and otherwise tap the place that
 * OrangeButton finds or a fixed point.
 */
using System.Diagnostics;
using Fieldmark.Backend.World;
using Fieldmark.Client.Core;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend;
using Fieldmark.Game.Frontend.Home.Posters;
using Fieldmark.Game.Frontend.NameChange;
using Fieldmark.Game.Rewards.Screen;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.Match.Flow;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Tutorial;

/// <summary>The first half hour: from an empty folder to the end of a friendly, by the pointer alone.</summary>
public sealed class NewcomerJourney
{
    [Fact]
    public void A_newcomer_is_led_to_his_first_friendly() => Play("en", savePictures: false);

    [Theory(Explicit = true)]
    [InlineData("en")]
    [InlineData("de")]
    public void Pictures_of_all_that_a_newcomer_reads(string language) => Play(language, savePictures: true);

    /// <summary>The starter pack holds up all that the backend sends after it, so no restart may lose the way to it.</summary>
    [Fact(Explicit = true)]
    public void The_announcements_go_on_after_a_restart_at_every_step()
    {
        using var folder = new TemporaryFolder();
        // This first game is disposed before the loop begins, so that the folder holds a player
        // with the whole academy done, from which each later game starts.
        using (var game = TestGame.AtHome(Player.New, folder.Path))
            game.Change(player => player with { AcademyStagesDone = [.. Academy.Stages] });
        // Outlives the restarts, and grows by one entry in each round: with an empty list he
        // leaves at the first text, in the next round he answers that one and leaves at the
        // second. The loop ends when the name change popup has been met.
        List<string> known = [];
        while (!known.Contains(NameChangePopup.Name))
        {
            using var game = TestGame.Play(folder.Path);
            var newcomer = new Newcomer(new Seat(game));
            newcomer.Reading = () => Meet(newcomer.Read[^1]);
            game.StepUntil(() =>
            {
                if (newcomer.IsSpokenTo)
                    newcomer.Act();
                else if (game.Runtime.Scenes.Active?.Name is { } screen and (GachaRewardsScene.Name or NameChangePopup.Name))
                {
                    game.Step(1);
                    Meet(screen);
                    // A screen met for the first time stays unanswered, so that the next start has
                    // to bring it up again.
                    if (!newcomer.IsAway)
                        game.Tap(OrangeButton(game) ?? new SKPoint(540, 900));
                }
                else if (game.IsHome && game.First(game.Get<PopupGate>().IsFree) && known.Count >= 4)
                {
                    // The last question comes when he is home again.
                    game.Step(1);
                    if (game.IsHome && !newcomer.IsSpokenTo)
                        game.TapAtHome("Settings");
                    game.Step(1);
                    game.Key("Escape");
                }
                return newcomer.IsAway;
            }, $"Anything after \"{known.LastOrDefault()}\"");

            void Meet(string step)
            {
                newcomer.IsAway = !known.Contains(step);
                if (newcomer.IsAway)
                    known.Add(step);
            }
        }
        Assert.Contains(GachaRewardsScene.Name, known);
        Assert.True(known.Count >= 6, string.Join("\n", known));
    }

    /// <summary>
    /// Looks through the usable main buttons for a place the pointer can reach, and takes the last
    /// one found. Null means that there is none, and the callers then tap (540, 900).
    /// </summary>
    static SKPoint? OrangeButton(TestGame game) => game.Runtime.Scenes.FindAll<ButtonFace>()
        .Where(face => face.Look == ButtonLook.Main && face.Object.Get<Button>() is { CanBeUsed: true })
        .Select(face => new Pointer(game.Runtime).Reach(face))
        .LastOrDefault(place => place != null) is { } reached ? new SKPoint(reached.X, reached.Y) : null;

    static void Play(string language, bool savePictures)
    {
        using var game = TestGame.Play(backend: options => options with { MatchPauses = false });
        var newcomer = new Newcomer(new Seat(game));
        var seat = newcomer.Seat;
        // Stays null without pictures, which turns each album call below into nothing.
        var album = savePictures ? new Album(game, $"newcomer-{language}") : null;
        List<string> screens = [];
        List<string> visited = [];
        newcomer.Reading = () => album?.Take();
        // A move with a managerSequence is noted by that name, another by its path without the
        // prefix: /frontend/rewards becomes /rewards, and /frontend itself an empty string.
        game.Get<INavigationService>().OnLocationChanged += (url, parameters) =>
            visited.Add(parameters?.GetParam<string>("managerSequence") ?? url.AbsolutePath.Replace("/frontend", ""));
        game.Tap("Kick off");
        game.Runtime.Texts.Selected = game.Runtime.Texts.Find(language);

        game.StepUntil(() => newcomer.IsSpokenTo, "The welcome");
        while (newcomer.IsSpokenTo)
            newcomer.Act();
        game.Tap(game.See<FrontendTabViewModel>(tab => tab.Model!.Type == FrontendTab.Store).Object.FindAll<LockedHint>().Single());
        game.See(game.Runtime.Texts.Get("academy.locked"));
        game.Tap(game.See<AcademyMatchOptionItemViewModel>(lesson => lesson.Model!.Locked).Object.FindAll<LockedHint>().Single());
        game.See(game.Runtime.Texts.Get("errors.academy_stage_locked.description"));
        game.Step(0.3);
        album?.Take();

        var started = Stopwatch.GetTimestamp();
        // The check inside fails once 200 steps and three minutes of real time have both gone by;
        // 500 steps in one minute are still fine.
        for (var steps = 0; !IsInFriendly(); steps++)
        {
            // Game time runs on while other threads draw the pack that he is about to open.
            Assert.True(steps < 200 || Stopwatch.GetElapsedTime(started) < TimeSpan.FromMinutes(3), "He is going round in circles.");
            GoOn();
        }
        PlayToTheEnd();
        seat.Leave();

        Assert.All(game.Get<IFrontendService>().AcademyStagesChanged.Value!, lesson => Assert.True(lesson.Completed));
        // He is asked for a name when he comes home again: from his friendly, or from what a rare card in his pack brings before it.
        string[][] ways =
        [
            ["academy-completed", "/rewards", "friendly-match", "/deck-selection", "/matchmaking/Friendly", "/match"],
            ["academy-completed", "name-change", "/name-change", "/news"],
        ];
        var places = visited.SkipWhile(place => place != "academy-completed")
            .Select(place => place.StartsWith("/news/") ? "/news" : place).Distinct().ToList();
        // Repeats were dropped after their first place, and here what belongs to the other way is
        // ignored, so the two ways may interleave freely while each keeps its own order.
        Assert.All(ways, way => Assert.Equal(way, places.Where(way.Contains)));

        // A match before the name change popup doesn't count as the friendly yet; GoOn plays it to
        // the end and leaves it.
        bool IsInFriendly() => seat.Player.Screen != null && screens.Contains("NameChangePopup");

        // He listens to whoever speaks, plays when there is a match, and otherwise presses the orange button.
        void GoOn()
        {
            game.Step(1);
            var screen = game.Runtime.Scenes.Active!.Name;
            // Notes changes of screen, so a screen that stays up over several steps is entered
            // once.
            if (screens.LastOrDefault() != screen)
            {
                screens.Add(screen);
                if (screen is not ("Match" or "Manager" or "Matchmaking"))
                    album?.Take();
            }
            seat.Player.Act();
            if (newcomer.IsSpokenTo)
                newcomer.Act();
            else if (screen == "Matchmaking")
                game.StepUntil(() => game.Runtime.Scenes.Active?.Name != screen, "An opponent");
            else if (seat.Player.Screen == null)
                game.Tap(OrangeButton(game) ?? new SKPoint(540, 900));
            else if (!IsInFriendly())
            {
                PlayToTheEnd();
                seat.Leave();
            }
        }

        void PlayToTheEnd() => seat.PlayUntil(() => seat.IsAtEnd, () =>
        {
            if (album?.IsLooking() == true)
                return;
            album?.TryInVain(seat);
            newcomer.Act();
        });
    }
}
