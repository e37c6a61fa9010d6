using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Seasons;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Whole matches against the computer, played with nothing but a pointer.</summary>
public sealed class WholeMatchJourneys : IDisposable
{
    readonly TestGame _game = TestGame.AtHome(Player.Rich, backend: options => options with { MatchPauses = false });

    public void Dispose() => _game.Dispose();

    [Fact(Explicit = true)]
    public void Films_a_match()
    {
        var seat = new Seat(_game);
        seat.Search(MatchType.Friendly);
        seat.PlayUntil(() => seat.ShownIndex >= 1 && seat.Player.Screen != null);
        for (var film = 0; film < 8 && !seat.IsAtEnd; film++)
            _game.SaveFilm($"match-{film}", 11.5, 24, eachStep: _ => seat.Player.Act());
        seat.PlayToTheEnd();
        _game.SavePicture("match-end");
        seat.Leave();
    }
}
