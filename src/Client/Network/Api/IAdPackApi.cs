using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The pack for watching an advert.</summary>
public interface IAdPackApi
{
    IObservable<Unit> Claim();
}
