/*
 * Plays matches through the whole game, from the search to the way home, and checks the screens
 * that matter on the way: the duel, the end, the academy's hints and a card opened from the hand.
 * A Seat searches, plays until a condition holds and leaves again, with a Newcomer doing the
 * playing in the academy. PlayAndCheckDuels plays a match to its end and compares every resolved
 * duel with its totals. Two long runs are explicit and start only when asked for.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Tests.Match.Flow;
using Fieldmark.Game.Tests.Match.Tutorial;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Duel;

/// <summary>The big moments inside real matches.</summary>
public sealed class DuelJourneys : IDisposable
{
    readonly TestGame _game = TestGame.AtHome(Player.Rich, backend: options => options with { MatchPauses = false });

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_end_screen_shows_the_record_that_the_backend_books()
    {
        var seat = new Seat(_game);
        seat.Search(MatchType.Competitive);
        PlayAndCheckDuels(seat);
        _game.Step(1);
        _game.SavePicture("match-end-real");
        // The numbers are taken from the end screen before the seat leaves it. Afterwards a
        // nameplate at home has to show the same five.
        var shown = seat.Player.Screen!.EndScreen.Model!.PlayerState!.NameplateModel;

        seat.Leave();

        _game.See<PlayerNameplateViewModel>(plate => plate.Model is { } home
            && (home.Points, home.Wins, home.Draws, home.Loses) == (shown.Points, shown.Wins, shown.Draws, shown.Loses)
            && home.GoalDifference == shown.GoalDifference);
    }

    [Fact]
    public void The_academy_explains_its_first_duel_step_by_step()
    {
        var newcomer = new Newcomer(new Seat(_game));
        List<string> hints = [];
        // Listening begins before the match is opened, so that the first hint isn't missed. Only
        // keys of exactly three parts under academy.duel count, and a hint that comes again is not
        // added twice, so the list holds the order of first appearance.
        using var listening = _game.Get<ITooltipService>().TooltipModel.Subscribe(hint =>
        {
            if (hint?.Text.Key?.Split('.') is ["academy", "duel", var name] && !hints.Contains(name))
                hints.Add(name);
        });
        _game.Get<INavigationService>().PushState("/matchmaking/Academy", new() { { "FtueId", "first-match" } });

        // PlayUntil returns as soon as there are more hints than before, and the short step lets
        // the hint appear for its picture. The loop ends once "firstWin" has come.
        for (var seen = 0; !hints.Contains("firstWin"); seen = hints.Count)
        {
            newcomer.PlayUntil(() => hints.Count > seen);
            _game.Step(0.4);
            _game.SavePicture($"duel-hint-{hints[^1]}");
        }

        string[] expected =
        [
            "intro", "totals", "skillTypes", "skillTypesIcon", "skillTypesOnPitch",
            "firstFlip", "flippedSkill", "flippedSkillMatched", "opponentMatchBonus", "playerMatchBonus", "firstWin",
        ];
        Assert.Equal(expected, hints);
    }

    [Fact]
    public void A_card_in_the_hand_opens_large_and_Escape_puts_it_away_unless_a_popup_lies_over_it()
    {
        var seat = new Seat(_game);
        seat.Search(MatchType.Friendly);
        // The empty callback plays nothing while waiting, so the hand is still untouched when a
        // card is tapped.
        seat.PlayUntil(() => _game.Seen<MatchScreenViewModel>().Any() && seat.IsAsked, eachFrame: () => { });
        _game.Tap(_game.See<MatchScreenViewModel>().PlayerHand.Object.FindAll<HandCardViewModel>().Last(card => card.IsLive));
        var detail = _game.See<DetailCardViewModel>();
        _game.WaitForPictures();
        _game.Step(0.3);
        _game.SavePicture("card-detail-real");
        Assert.True(detail.IsLive);
        _game.Get<INavigationService>().PushState("/frontend/support", new() { { "Dialog", true } });
        _game.See("Find answers");
        _game.Step(1);

        // The first Escape may close only the popup. The second of waiting shows that the detail
        // doesn't follow it late, and only another Escape puts it away.
        _game.Key("Escape");
        _game.StepUntil(() => !_game.Shows("Find answers"), "The popup to close");
        _game.Step(1);
        Assert.True(detail.IsLive);

        _game.Key("Escape");
        _game.StepUntil(() => !detail.IsLive, "The detail to close");
    }

    [Fact(Explicit = true)]
    public void The_totals_agree_with_the_winner_in_fifty_matches_on_the_real_server()
    {
        var seat = new Seat(_game);
        List<AttackScreenModel> duels = [];
        for (var played = 0; played < 50; played++)
        {
            seat.Search(MatchType.Friendly);
            duels.AddRange(PlayAndCheckDuels(seat));
            seat.Leave();
        }
        // Unless at least one duel had a shotblocker, the run has not shown that the totals are
        // right with one.
        Assert.Contains(duels, duel => duel.ShotblockerCard != null);
    }

    [Fact(Explicit = true)]
    public void Films()
    {
        var seat = new Seat(_game);
        var filmed = new Dictionary<string, (string Name, double Seconds)>
        {
            ["UI_MTCH_CONTEST_USERWHOOSHIN"] = ("possession", 3.9),
            ["UI_ATTACKSEQUENCEBEGIN"] = ("duel", 9.2),
            ["UI_GOAL_SCORED_PLAYER"] = ("goal", 3),
            ["UI_GOAL_SCORED_OPPONENT"] = ("goal-against", 3),
            ["UI_GAME_YELLOWCARD1"] = ("strike", 2.4),
        };
        (string Name, double Seconds)? due = null;
        // While a film is due, the right side isn't evaluated, so a sound that comes during the
        // filming stays in the list for another time. Removing the entry makes sure that no moment
        // is filmed twice.
        _game.Runtime.Sounds.Posted += (sound, _) => due ??= filmed.Remove(sound.Name, out var film) ? film : null;
        seat.Search(MatchType.Competitive);
        while (!seat.IsAtEnd)
        {
            seat.PlayUntil(() => seat.IsAtEnd || due != null);
            if (due is var (name, seconds))
                _game.SaveFilm($"real-{name}", seconds, 24);
            due = null;
        }
    }

    /// <summary>Plays to the end. Whenever a duel has been shown, the higher total on the screen has to be the winner's.</summary>
    static List<AttackScreenModel> PlayAndCheckDuels(Seat seat)
    {
        List<AttackScreenModel> duels = [];
        seat.PlayUntil(() => seat.IsAtEnd, () =>
        {
            // The callback has to act for the player itself, as nothing else plays the match here.
            seat.Player.Act();
            // A resolved duel stays on the screen for many frames, so one that is in the list
            // already is not checked again.
            if (seat.Player.Screen?.Attack is not { Model: { AttackResolved: true } duel } screen || duels.Contains(duel))
                return;
            duels.Add(duel);
            var (player, opponent) = screen.Totals;
            // Equal totals ask for null, a duel without a winner; 7 to 5 asks for true and 5 to 7
            // for false.
            Assert.Equal(duel.PlayerWon, player == opponent ? null : player > opponent);
        });
        return duels;
    }
}
