namespace Fieldmark.Game.Match.Prompts;

/// <summary>The question before a card is discarded.</summary>
public sealed class DiscardConfirmationScreenModel
{
    public string CardName { get; init; } = "";

    public Action? Confirm { get; set; }

    public Action? Cancel { get; set; }
}
