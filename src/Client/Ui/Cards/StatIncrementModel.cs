namespace Fieldmark.Client.Ui.Cards;

/// <summary>What is added to a number.</summary>
public sealed record StatIncrementModel(int Value);
