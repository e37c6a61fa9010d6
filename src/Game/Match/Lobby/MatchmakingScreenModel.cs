using Fieldmark.Client.Core;

namespace Fieldmark.Game.Match.Lobby;

/// <summary>A search for an opponent.</summary>
/// <param name="StartTime">The same for every model of one search.</param>
/// <param name="Status">What the server says about the search, if anything.</param>
public sealed record MatchmakingScreenModel(GameMode GameMode, DateTimeOffset StartTime, string? Status = null)
{
    /// <summary>The player's own picture.</summary>
    public string AvatarId { get; init; } = "";

    /// <summary>None once an opponent has been found.</summary>
    public Action? OnCancelClicked { get; init; }
}
