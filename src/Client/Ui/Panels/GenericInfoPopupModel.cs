namespace Fieldmark.Client.Ui.Panels;

/// <summary>What happens when a notice has been read.</summary>
/// <param name="FtueParam">What the notice explained to a new player, if anything.</param>
public sealed record GenericInfoPopupModel(bool CloseOnPressed = true, string? FtueParam = null)
{
    public Action? OnPressed { get; init; }
}
