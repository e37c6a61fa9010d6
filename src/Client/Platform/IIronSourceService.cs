using System.Reactive;

namespace Fieldmark.Client.Platform;

/// <summary>Adverts that players watch for a reward.</summary>
public interface IIronSourceService
{
    /// <summary>Yields at once, and whenever it is worth asking again whether there is an advert.</summary>
    IObservable<Unit> AdAvailabilityChanged { get; }

    /// <summary>Whether an advert covers the game.</summary>
    IObservable<bool> AdPlaying { get; }

    event Action? OnRewardedVideoAdOpened;

    event Action? OnRewardedVideoAdClosed;

    event Action? OnRewardedVideoAdStarted;

    event Action? OnRewardedVideoAdEnded;

    event Action<bool>? OnRewardedVideoAvailabilityChanged;

    /// <summary>The player has watched all of it.</summary>
    event Action<AdPlacement>? OnRewardedVideoAdRewarded;

    event Action<AdError>? OnRewardedVideoAdFailed;

    void Initialise(IronSourceConfiguration config, string userId);

    /// <param name="placementId">Names the place in the game that offers the advert.</param>
    bool IsRewardedVideoAvailableForPlacement(string placementId);

    void PlayRewardedVideo(string placementId);
}

/// <param name="AppId">Names the game to whoever supplies the adverts; without one there are none.</param>
public readonly record struct IronSourceConfiguration(string AppId, bool DebugAdapters, bool EnableIntegrationHelper);

/// <summary>What is given for an advert.</summary>
public sealed record AdPlacement(string PlacementName, string RewardName, int RewardAmount);

/// <summary>Why an advert could not be shown.</summary>
public sealed record AdError(int Code, string Description)
{
    public override string ToString() => $"{Code}: {Description}";
}
