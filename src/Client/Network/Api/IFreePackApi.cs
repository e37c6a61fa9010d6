using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The pack that is free every few hours.</summary>
public interface IFreePackApi
{
    IObservable<Unit> Claim();
}
