using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>A step of the table with its prizes.</summary>
/// <param name="Locked">It lies above the player's.</param>
public sealed record RewardBracketModel(CompetitionLeaderboardBracket Bracket, bool Locked)
{
    public RewardBracketPrizeContainerModel RewardBracketPrizeContainerModel { get; } = new(Bracket.Rewards, Locked);

    /// <summary>The player's place, if this is the step that he has reached.</summary>
    public int? PlayerPosition => Locked ? null : Bracket.Entries.FirstOrDefault(entry => entry.IsPlayer)?.Position;
}

/// <summary>The steps that win something, from the top. The player's own and all below it are his.</summary>
public sealed class RewardBracketContainerModel : BaseContainerModel<RewardBracketModel>
{
    public RewardBracketContainerModel(CompetitionLeaderboardBracket[] brackets, bool canWin)
    {
        var current = canWin ? Array.FindIndex(brackets, bracket => bracket.Entries.Any(entry => entry.IsPlayer)) : -1;
        Models =
        [
            .. brackets.Select((bracket, index) => new RewardBracketModel(bracket, current < 0 || index < current))
                .Where(step => step.Bracket.Rewards.Length > 0),
        ];
    }
}
