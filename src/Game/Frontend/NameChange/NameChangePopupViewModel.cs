using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.NameChange;

/// <summary>Lets the player write a name or draw one, and see it on the nameplate.</summary>
public sealed class NameChangePopupViewModel : ModelView<NameChangePopupModel>
{
    public required PlayerNameplateViewModel PlayerNameplateViewModel { get; init; }

    /// <summary>Only for names that may be changed.</summary>
    public required SceneObject[] UnlockedObjects { get; init; }

    /// <summary>Only for names that may not.</summary>
    public required SceneObject[] LockedObjects { get; init; }

    public required Button ConfirmButton { get; init; }

    public required Button RandomizeButton { get; init; }

    public required Button CloseButton { get; init; }

    /// <summary>Everything beside the popup.</summary>
    public required Button BackgroundButton { get; init; }

    protected override void Awake()
    {
        ConfirmButton.Clicked += () => Model?.OnConfirmClicked();
        RandomizeButton.Clicked += () => Model?.OnRandomizeClicked();
        CloseButton.Clicked += Close;
        BackgroundButton.Clicked += Close;
        PlayerNameplateViewModel.NameInput!.Confirmed += ConfirmButton.Click;
    }

    protected override void Show(NameChangePopupModel model)
    {
        PlayerNameplateViewModel.Model = model.PlayerNameplateModel;
        foreach (var item in UnlockedObjects)
            item.Active = !model.Locked;
        foreach (var item in LockedObjects)
            item.Active = model.Locked;
        ConfirmButton.Interactable = RandomizeButton.Interactable = !model.IsSending;
        BackgroundButton.Interactable = !model.IsFtuePopup;
    }

    void Close() => Model?.OnCloseClicked();
}
