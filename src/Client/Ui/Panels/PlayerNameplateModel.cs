using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState.Account;

namespace Fieldmark.Client.Ui.Panels;

/// <summary>A player as the nameplate shows them.</summary>
public sealed record PlayerNameplateModel
{
    public PlayerNameplateModel() { }

    public PlayerNameplateModel(PlayerProfile profile)
    {
        (Name, AvatarId, BannerId) = (profile.DisplayName, profile.AvatarId, profile.BannerId);
        if (profile.Competition is not { } standing)
            return;
        CompetitionActive = true;
        (LeagueIndex, Points, Wins) = (standing.CurrentLeague, standing.CurrentPoints, standing.CurrentWins);
        (Draws, Loses, GoalDifference) = (standing.CurrentDraws, standing.CurrentLoses, standing.CurrentGoalDifference);
    }

    public PlayerNameplateModel(TeamModel team) : this(new PlayerProfile(
        team.Data.Name,
        team.Data.Customisation?.Avatar ?? "",
        team.Data.Customisation?.Banner ?? "",
        team.Data.Competition is { } standing
            ? new(
                standing.CurrentLeague, standing.CurrentPoints, standing.CurrentWins, standing.CurrentDraws, standing.CurrentLoses,
                standing.CurrentGoalDifference)
            : null))
    {
    }

    public string Name { get; init; } = "";

    public string AvatarId { get; init; } = "";

    public string BannerId { get; init; } = "";

    /// <summary>What the player has to do with this screen, such as "sells this card".</summary>
    public LocTextData? Line { get; init; }

    /// <summary>Whether there is a record to show.</summary>
    public bool CompetitionActive { get; init; }

    public int LeagueIndex { get; init; }

    public int Points { get; init; }

    public int Wins { get; init; }

    public int Loses { get; init; }

    public int Draws { get; init; }

    public int GoalDifference { get; init; }

    /// <summary>Whether something new waits behind the nameplate.</summary>
    public bool ShowCTA { get; init; }

    /// <summary>The name stays as it is.</summary>
    public bool Locked { get; init; }

    public Action? OnNameplateClicked { get; init; }

    public Action<string>? OnNameEditSubmitted { get; init; }

    /// <summary>Players who have not played yet have no wins and losses to show.</summary>
    public bool IsExtendedStats => Draws + Wins + Loses > 0;
}
