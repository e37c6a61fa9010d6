using System.Reactive;

namespace Fieldmark.Game.Network.Api;

/// <summary>The pack that is free every few hours.</summary>
public interface IFreePackApi
{
    IObservable<Unit> Claim();
}
