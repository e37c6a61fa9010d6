namespace Fieldmark.Game.Frontend.Review;

/// <summary>The player's three answers.</summary>
/// <param name="NeverAskAgain">The question doesn't come up again.</param>
public sealed record ReviewApplicationPopupModel(bool NeverAskAgain, Action OnYesRatePressed, Action OnNoRatePressed, Action OnAskLaterPressed);
