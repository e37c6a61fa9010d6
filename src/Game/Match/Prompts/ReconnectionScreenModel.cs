namespace Fieldmark.Game.Match.Prompts;

/// <summary>The line to the match is being restored.</summary>
public sealed class ReconnectionScreenModel
{
    public Action? CancelClicked { get; set; }
}
