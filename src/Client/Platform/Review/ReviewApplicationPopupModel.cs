namespace Fieldmark.Client.Platform.Review;

/// <summary>The question what the player thinks of the game.</summary>
/// <param name="NeverAskAgain">It has come up for the last time.</param>
public sealed record ReviewApplicationPopupModel(
    bool NeverAskAgain, Action OnYesRatePressed, Action OnNoRatePressed, Action OnAskLaterPressed)
{
    /// <summary>There is a page where the game can be rated.</summary>
    public bool HasPage { get; init; }
}
