namespace Fieldmark.Client.PlayerState.Competition;

/// <summary>Where a week takes a player.</summary>
public enum PromotionState
{
    None = 0,
    Promotion = 1,
    Relegation = 2,
}
