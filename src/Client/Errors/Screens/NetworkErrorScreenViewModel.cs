using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Errors.Screens;

/// <summary>Covers the game while the backend doesn't answer. After some attempts it gives the player a button to press.</summary>
public sealed class NetworkErrorScreenViewModel : Component, IViewModel<NetworkErrorScreenModel>
{
    /// <summary>The attempts after which it no longer looks as if waiting would do.</summary>
    public const int PatientRetries = 3;

    NetworkErrorScreenModel? _model;

    public required Label Title { get; init; }

    public required Label Description { get; init; }

    public required SceneObject Spinner { get; init; }

    public required Button RetryButton { get; init; }

    public NetworkErrorScreenModel Model
    {
        set
        {
            _model = value;
            var isWaiting = value.RetryCount < PatientRetries;
            Title.LocText = isWaiting ? "connectionLost.title" : "connectionLost.retryTitle";
            Description.LocText = isWaiting ? "connectionLost.description" : "connectionLost.retryDescription";
            Spinner.Active = isWaiting;
            RetryButton.Object.Active = !isWaiting;
        }
    }

    protected override void Awake() => RetryButton.Clicked += () => _model?.OnRetryClicked();
}
