using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Errors.Screens;

/// <summary>Tells of an error that nothing on the present screen can go on with.</summary>
public sealed class ErrorScreenViewModel : Component, IViewModel<ErrorScreenModel>
{
    ErrorScreenModel? _model;

    public required Label Title { get; init; }

    public required Label Description { get; init; }

    /// <summary>Shows the code and the instance, and copies both when it is pressed.</summary>
    public required Button Codes { get; init; }

    public required Label Code { get; init; }

    public required Label InstanceId { get; init; }

    public required Button UpdateButton { get; init; }

    public required Button CommunityButton { get; init; }

    public required Button DismissButton { get; init; }

    public ErrorScreenModel Model
    {
        set
        {
            _model = value;
            Title.LocText = value.Title;
            Description.LocText = value is { IsVersionError: true, OnUpdateAppClicked: null }
                ? "errorScreen.updateByHand"
                : value.Description;
            Code.Text = value.Code ?? "null";
            // The first part of a number is enough to tell two errors apart; whoever helps gets all of it from the clipboard.
            InstanceId.Text = Guid.TryParse(value.InstanceId, out _) ? value.InstanceId.Split('-')[0] : value.InstanceId;
            Codes.Object.Active = value.ShowErrorCodes;
            UpdateButton.Object.Active = value.IsVersionError && value.OnUpdateAppClicked != null;
            CommunityButton.Object.Active = value.IsMaintenanceMode && value.OnCommunityClicked != null;
            DismissButton.Label().LocText = value switch
            {
                { StartsAgain: true } => "errorScreen.startAgain",
                { TriesAgain: true } => "common.retry",
                _ => "errorScreen.goOn",
            };
            DismissButton.Object.Active = value.CanDismiss;
        }
    }

    protected override void Awake()
    {
        Codes.Clicked += () => Runtime.Device.Clipboard = $"{_model?.Code} {_model?.InstanceId}";
        UpdateButton.Clicked += () => _model?.OnUpdateAppClicked?.Invoke();
        CommunityButton.Clicked += () => _model?.OnCommunityClicked?.Invoke();
        DismissButton.Clicked += () => _model?.OnDismissClicked();
    }
}
