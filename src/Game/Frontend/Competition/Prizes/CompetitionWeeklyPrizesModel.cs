using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>The prizes of one week.</summary>
/// <param name="Table">Null for an ended week whose table can't be had.</param>
/// <param name="ShowCollectButton">The week has ended, and the only way leads on.</param>
/// <param name="HasWon">The ended week has brought the player something.</param>
public sealed record CompetitionWeeklyPrizesModel(
    CompetitionLeaderboard? Table, PlayerNameplateModel PlayerNameplateModel, bool ShowCollectButton, bool HasWon, Action OnCollectPressed)
{
    /// <summary>Whoever has not played wins nothing, wherever that leaves him in the table.</summary>
    public RewardBracketContainerModel RewardBracketContainerModel =>
        new(Table?.Brackets ?? [], canWin: ShowCollectButton ? HasWon : HasPlayed);

    public bool HasPlayed => Table?.Player?.HasPlayed == true;
}
