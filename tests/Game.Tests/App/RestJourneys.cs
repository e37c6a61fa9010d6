/*
 * Plays through the start, the tabs, a pack and a match while a SkippedFrames watches the runtime.
 * The judgement on stale frames is left to that object, and the tests only have to bring the
 * screens about. It is declared after the game, so it is disposed of first, while the game still
 * runs.
 */
using Fieldmark.Game.Tests.Match.Flow;
using Fieldmark.Game.Tests.Rewards;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>The window leaves out frames that show nothing new, and only those.</summary>
public class RestJourneys
{
    [Fact]
    public void No_frame_of_the_start_and_the_tabs_stays_stale_and_each_page_comes_to_rest()
    {
        using var game = TestGame.Play(player: Player.Rich);
        using var frames = new SkippedFrames(game.Runtime);
        game.GoHome();
        foreach (var tab in (string[])["Store", "Cards", "Market", "Home"])
        {
            game.Tap(tab);
            game.Step(1);
            game.WaitForPictures();
            // At rest means at most 3 frames drawn in a second of play. Each try of the condition
            // itself steps the game by that second.
            game.StepUntil(() => DrawnWithin(1) <= 3, $"The rest of {tab}", limit: 10);
        }

        int DrawnWithin(double seconds)
        {
            var before = frames.Drawn;
            game.Step(seconds);
            return frames.Drawn - before;
        }
    }

    [Fact]
    public void No_frame_of_a_pack_stays_stale()
    {
        using var game = TestGame.AtHome();
        using var frames = new SkippedFrames(game.Runtime);
        game.Award(new() { Packs = { game.Pack(1, 9) } });
        while (!game.Shows("Continue"))
        {
            game.Step(2);
            game.Tap(Opening.Middle);
        }
        game.Step(2);
    }

    [Fact]
    public void No_frame_of_the_first_turn_of_a_match_stays_stale() => PlayMatch(seat => seat.Shown > 25 || seat.IsAtEnd);

    [Fact(Explicit = true)]
    public void No_frame_of_a_whole_match_stays_stale() => PlayMatch(seat => seat.IsAtEnd);

    /// <summary>
    /// The condition gets the seat as an argument, since the seat is only made in here.
    /// </summary>
    static void PlayMatch(Func<Seat, bool> isEnough)
    {
        using var game = TestGame.AtHome(backend: options => options with { MatchPauses = false });
        var seat = new Seat(game);
        using var frames = new SkippedFrames(game.Runtime);
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => isEnough(seat));
    }
}
