using System.Reactive;

namespace Fieldmark.Game.Network.Api;

/// <summary>The pack for watching an advert.</summary>
public interface IAdPackApi
{
    IObservable<Unit> Claim();
}
