using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Frontend.Legal;

/// <summary>Legal texts, and a button to delete the account.</summary>
public sealed class LegalPopupViewModel : ModelView<LegalPopupModel>
{
    public required Button DeleteCloudSaveButton { get; init; }

    protected override void Awake() => DeleteCloudSaveButton.Clicked += () => Model?.OnDeleteCloudSavePressed();

    protected override void Show(LegalPopupModel model) => DeleteCloudSaveButton.Interactable = model.CanDeleteCloudSave;
}
