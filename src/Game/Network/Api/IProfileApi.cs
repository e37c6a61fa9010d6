using System.Reactive;

namespace Fieldmark.Game.Network.Api;

/// <summary>The player as others see them.</summary>
public interface IProfileApi
{
    IObservable<Unit> SetDisplayName(string displayName);
}
