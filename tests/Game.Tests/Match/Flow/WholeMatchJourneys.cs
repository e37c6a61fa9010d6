/*
 * Plays whole matches through one shared seat and then searches the log for refused moves. Both
 * loops keep the same order for each match: Search, play to the end, Leave. Calmly, the seat's
 * player acts alone; wildly, WildPointer.Act runs in his place on each step and either spoils the
 * pointer or hands the step on to him. xUnit builds the class anew for each test, so only matches
 * within one test share a game and its log.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Whole matches against the computer, played with nothing but a pointer.</summary>
public sealed class WholeMatchJourneys : IDisposable
{
    /// <summary>
    /// The order counts: PlayCalmly uses the remainder by 2 to leave out the last entry, so the
    /// competitive type has to stay at the end.
    /// </summary>
    static readonly MatchType[] Types = [MatchType.Training, MatchType.Friendly, MatchType.Competitive];

    readonly TestGame _game = TestGame.AtHome(Player.Rich, backend: options => options with { MatchPauses = false });
    readonly Seat _seat;

    public WholeMatchJourneys()
    {
        _game.TakeEveryMoveDeck();
        _seat = new Seat(_game);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_move_can_be_made_in_every_mode_as_either_team() => PlayCalmly(Types.Length);

    [Fact(Explicit = true)]
    public void Fifty_matches_in_a_row() => PlayCalmly(50);

    [Fact]
    public void A_wild_pointer_breaks_nothing() => PlayWildly(1);

    [Fact(Explicit = true)]
    public void A_wild_pointer_breaks_nothing_in_many_matches() => PlayWildly(30);

    [Fact]
    public void What_is_drawn_for_the_driver_has_gone_before_the_match_is_seen()
    {
        _seat.Search(MatchType.Friendly);
        var frames = 0;
        _game.StepUntil(() =>
        {
            var isDrawn = _game.Runtime.Scenes.FindAll<DrawnAhead>().Any(ahead => ahead is { IsLive: true, Object.Scene.Name: "Match" });
            frames += isDrawn ? 1 : 0;
            // The navigator must still be busy in each frame that has the object live; otherwise
            // the match could be seen with it.
            Assert.False(isDrawn && !_game.First(_game.Get<ISceneNavigator>().IsBusy));
            return frames > 0 && !isDrawn;
        }, "What is drawn behind the loading screen");
        Assert.True(frames > 3, $"It was drawn for {frames} frames only.");
    }

    [Fact(Explicit = true)]
    public void Films_a_match()
    {
        _seat.Search(MatchType.Friendly);
        _seat.PlayUntil(() => _seat.IsAsked);
        _game.SaveFilm("match-clock", 5, 60, part: SKRect.Create(0, 1190, Stage.Width, 180), eachStep: _ => _seat.Player.Act());
        for (var film = 0; film < 10 && !_seat.IsAtEnd; film++)
            _game.SaveFilm($"match-{film}", 8.5, 18, eachStep: _ => _seat.Player.Act());
        _seat.PlayUntil(() => _seat.Newest!.EndState != null);
        for (var film = 0; film < 3; film++)
            _game.SaveFilm($"match-end-{film}", 6, 24);
    }

    /// <summary>Chance deals cards and sides, so he plays on until he has seen everything.</summary>
    void PlayCalmly(int matches)
    {
        var (missing, sides) = (Enum.GetValues<Move>().ToHashSet(), new HashSet<int>());
        _seat.Player.Moved += move => missing.Remove(move);
        for (var played = 0; played < matches || missing.Count > 0 || sides.Count < 2; played++)
        {
            // With 3 matches asked for, up to 23 are played before this gives up.
            Assert.True(played < matches + 20, $"He never got to: {string.Join(", ", missing)}");
            // There is energy for a few competitive matches only.
            var type = Types[played < 9 ? played % 3 : played % 2];
            // Matches 0 to 8 run through all three types, so 2, 5 and 8 are competitive; from 9
            // on, friendly and training take turns.
            _seat.Search(type);
            _seat.PlayToTheEnd();
            sides.Add(_seat.PlayerIndex);
            _seat.Leave();
            Assert.Equal((GameMode)type, _game.Get<ILocalGameDataService>().LastPlayedGameMode);
        }
        AssertNothingWasRefused();
        Assert.Contains(_game.Log.All, line => line.Contains("Setting analytic property: card_id=CARD_"));
    }

    void PlayWildly(int matches)
    {
        var wild = new WildPointer(_game.Runtime, _seat.Player, new Random(1));
        for (var played = 0; played < matches; played++)
        {
            _seat.Search(MatchType.Friendly);
            while (!_seat.IsAtEnd)
            {
                var calmDown = _seat.Shown + 12;
                // A wild stretch ends once Shown has grown by more than 12 and the player is
                // asked, or at the end of the match. The fit is dropped before Escape, so that it
                // cannot run on into the look at rest.
                _seat.PlayUntil(() => _seat.IsAtEnd || (_seat.Shown > calmDown && _seat.IsAsked), wild.Act);
                if (_seat.IsAtEnd)
                    break;
                wild.Interrupt();
                _game.Key("Escape");
                if (_seat.IsAsked)
                    _seat.LookAtRest();
            }
            // A concession by the opponent passes here; only one by the player's own team fails
            // the test.
            Assert.Null(_seat.Newest!.TeamConceded is { } conceded && conceded.Team == _seat.PlayerIndex ? conceded : null);
            wild.Interrupt();
            _seat.Leave();
        }
        AssertNothingWasRefused();
    }

    void AssertNothingWasRefused() => Assert.DoesNotContain(_game.Log.All, line => line.StartsWith("warning: MatchService."));
}
