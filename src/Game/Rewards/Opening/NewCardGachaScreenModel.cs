namespace Fieldmark.Game.Rewards.Opening;

/// <summary>Whether the card that is shown is the player's first copy of it.</summary>
public sealed record NewCardGachaScreenModel(bool IsNewCard);
