namespace Fieldmark.Game.Match.Prompts;

/// <summary>The question before a match is given up.</summary>
public sealed class SurrenderConfirmationScreenModel
{
    public string OpponentName { get; init; } = "";

    public Action? Confirm { get; set; }

    public Action? Cancel { get; set; }
}
