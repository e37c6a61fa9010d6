using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>What the player decorates the profile with.</summary>
public interface ICosmeticsApi
{
    IObservable<Unit> EquipCosmetic(string cosmeticId);
}
