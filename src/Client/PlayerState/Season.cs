using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>A season of the game, with cards of its own.</summary>
/// <param name="Currency">The season's own currency.</param>
public sealed record Season(string Id, string DisplayName, DateTime? StartsAt, DateTime? EndsAt, int SeasonNumber, string Currency)
{
    public Schedule Schedule => new(StartsAt, EndsAt);

    /// <summary>Where its popup lies.</summary>
    public string InfoUrl => $"/frontend/season-info/{Uri.EscapeDataString(Id)}";

    public static Season From(SeasonInfo message) => new(
        message.SeasonId,
        message.DisplayName,
        message.Schedule?.StartTime?.ToDateTime(),
        message.Schedule?.EndTime?.ToDateTime(),
        message.SeasonNumber,
        message.Currency);
}

/// <summary>How far the player's collection of one season has come.</summary>
/// <param name="Season">The season's number.</param>
public sealed record SeasonCardCollection(int Season, int Points, int Level);
