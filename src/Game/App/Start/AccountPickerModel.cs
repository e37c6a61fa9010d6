namespace Fieldmark.Game.App.Start;

/// <summary>The accounts among which the player chooses: those of this device, and those of the platform.</summary>
public sealed record AccountPickerModel(
    AccountOptionContainerModel? SecretAccountOptionsContainerModel, AccountOptionContainerModel? PlatformAccountOptionsContainerModel,
    Action OnCancelPressed);
