using Games.Corvane.TesselMobilePresentation.Profile.V1;

namespace Fieldmark.Client.PlayerState.Account;

/// <summary>A player as everybody sees them.</summary>
/// <param name="AvatarId">Asset of the picture that the player has put on.</param>
/// <param name="Competition">None while the player doesn't compete.</param>
/// <param name="Locked">Whether the name stays as it is.</param>
public sealed record PlayerProfile(
    string DisplayName = "", string AvatarId = "", string BannerId = "", PlayerProfile.CompetitionStatus? Competition = null,
    bool Locked = false)
{
    /// <summary>A player's standing in the weekly competition.</summary>
    public sealed record CompetitionStatus(
        int CurrentLeague, int CurrentPoints, int CurrentWins, int CurrentDraws, int CurrentLoses, int CurrentGoalDifference);

    public static PlayerProfile From(Profile message) => new(
        message.DisplayName,
        message.AvatarId,
        message.BannerId,
        message.Competition is { } standing
            ? new(
                standing.CurrentLeague, standing.CurrentPoints, standing.CurrentWins, standing.CurrentDraws, standing.CurrentLoses,
                standing.CurrentGoalDifference)
            : null,
        message.Locked);
}
