namespace Fieldmark.Client.Ui.Errors;

/// <summary>An error as it is told to the player.</summary>
/// <param name="InstanceId">Names this one occurrence, for whoever helps.</param>
public sealed record ErrorScreenModel(string InstanceId, string? Code, LocalizedString Title, LocalizedString Description)
{
    /// <summary>The servers are being looked after.</summary>
    public bool IsMaintenanceMode { get; init; }

    /// <summary>This game is too old for the backend; there is no way on with it.</summary>
    public bool IsVersionError { get; init; }

    /// <summary>The way on leads through the start of the game.</summary>
    public bool StartsAgain { get; init; }

    /// <summary>There is no way on but to do the same again.</summary>
    public bool TriesAgain { get; init; }

    public bool ShowErrorCodes => !IsMaintenanceMode && !IsVersionError;

    public bool CanDismiss => !IsVersionError;

    /// <summary>None when there is no page to get a new version from.</summary>
    public Action? OnUpdateAppClicked { get; init; }

    /// <summary>None when there is no page that tells how the maintenance goes.</summary>
    public Action? OnCommunityClicked { get; init; }

    public required Action OnDismissClicked { get; init; }
}
