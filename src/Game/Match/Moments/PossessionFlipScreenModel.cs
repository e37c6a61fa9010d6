/*
 * Works out in its constructor what the flip screen shows for a game. A game whose flip is
 * missing, undecided or already in the last state leaves PossessionDecided false and the cards and
 * nameplates null, so check that first.
 */
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The flip that decides who kicks off, in the first state that has it.</summary>
public sealed class PossessionFlipScreenModel
{
    public PossessionFlipScreenModel(GameModel game)
    {
        // A negative team means none. A draw still counts as decided once the empty deck names a
        // team.
        if (game.State.PossessionFlip is not { } flip || flip is { WinningTeam: < 0, WinningTeamOnEmptyDeck: < 0 })
            return;
        if (game.LastState?.PossessionFlip is { } last && last.Id == flip.Id)
            return;
        PossessionDecided = true;
        (PlayerNameplate, OpponentNameplate) = (new(game.PlayerTeam), new(game.OpponentTeam));
        // The flip holds one entry for each team, an index into that team's own cards.
        PlayerCard = new(game.PlayerTeam.Cards[flip.Cards[game.PlayerIndex]]);
        OpponentCard = new(game.OpponentTeam.Cards[flip.Cards[game.OpponentIndex]]);
        PlayerWon = flip.WinningTeam == game.PlayerIndex;
        // With WinningTeam -1 and WinningTeamOnEmptyDeck equal to PlayerIndex, PlayerWon is false
        // but PlayerKicksOff is true.
        PlayerHasPocessionOnDrew = flip.WinningTeam < 0 && flip.WinningTeamOnEmptyDeck == game.PlayerIndex;
        OpponentHasPocessionOnDrew = flip.WinningTeam < 0 && flip.WinningTeamOnEmptyDeck == game.OpponentIndex;
        ShowFtue = game.Ftue.Stage == "possessionFlip";
    }

    public bool PossessionDecided { get; }

    public PlayerNameplateModel? PlayerNameplate { get; }

    public PlayerNameplateModel? OpponentNameplate { get; }

    public PossessionFlipCardModel? PlayerCard { get; }

    public PossessionFlipCardModel? OpponentCard { get; }

    public bool PlayerWon { get; }

    public bool PlayerHasPocessionOnDrew { get; }

    public bool OpponentHasPocessionOnDrew { get; }

    public bool PlayerKicksOff => PlayerWon || PlayerHasPocessionOnDrew;

    public bool ShowFtue { get; }
}
