using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Network.Api;
using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>Lets a test add its own messages to what the backend tells of the player. Without a backend they are all there is.</summary>
sealed class MessageTap(IFrontendApi? backend = null) : IFrontendApi
{
    /// <summary>The first message of the backend, which has every part.</summary>
    public WatchResponse? Whole { get; private set; }

    public Subject<WatchResponse> Messages { get; } = new();

    public Subject<WatchCardInventoryResponse> Cards { get; } = new();

    public IObservable<WatchResponse> WatchFrontend(string currencyCode, string countryCode) =>
        backend?.WatchFrontend(currencyCode, countryCode).Do(message => Whole ??= message).Merge(Messages) ?? Messages;

    public IObservable<WatchCardInventoryResponse> WatchCardInventory() => backend?.WatchCardInventory().Merge(Cards) ?? Cards;
}
