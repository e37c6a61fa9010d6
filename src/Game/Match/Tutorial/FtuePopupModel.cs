namespace Fieldmark.Game.Match.Tutorial;

/// <summary>A panel of a lesson that is open.</summary>
public sealed class FtuePopupModel
{
    public Action? OnClosed { get; set; }
}
