using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>The rows that play for the same prizes.</summary>
public sealed class LeaderboardBracketModel : BaseContainerModel<LeaderboardEntryModel>
{
    public LeaderboardBracketModel(CompetitionLeaderboardBracket bracket, bool isExtendedStats)
    {
        Name = bracket.DisplayName;
        CurrentBracket = bracket.Entries.Any(entry => entry.IsPlayer);
        Models = [.. bracket.Entries.Select(entry => new LeaderboardEntryModel(entry, isExtendedStats))];
        Promotion = Models.Select(row => row.Promotion).Distinct().ToArray() is [var shared] ? shared : PromotionState.None;
    }

    public string Name { get; }

    /// <summary>The player is in it.</summary>
    public bool CurrentBracket { get; }

    /// <summary>Where all of its rows go, if they go the same way.</summary>
    public PromotionState Promotion { get; }
}

/// <summary>The brackets from the top.</summary>
public sealed class LeaderboardBracketContainerModel : BaseContainerModel<LeaderboardBracketModel>
{
    public LeaderboardBracketContainerModel(CompetitionLeaderboard? table) =>
        Models = table?.Brackets.Select(bracket => new LeaderboardBracketModel(bracket, table.IsExtendedStats)).ToArray();
}
