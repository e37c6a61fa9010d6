using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The player as others see them.</summary>
public interface IProfileApi
{
    IObservable<Unit> SetDisplayName(string displayName);
}
