using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.NameChange;

/// <summary>The team's name as it is being written.</summary>
/// <param name="IsFtuePopup">The tutorial asks for the name, so the popup doesn't go away by accident.</param>
/// <param name="Locked">The name stays as it is.</param>
public sealed record NameChangePopupModel(
    PlayerNameplateModel PlayerNameplateModel, bool IsFtuePopup, bool Locked, Action OnConfirmClicked, Action OnRandomizeClicked,
    Action OnCloseClicked)
{
    /// <summary>The backend is looking at the name.</summary>
    public bool IsSending { get; init; }
}
