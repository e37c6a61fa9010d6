namespace Fieldmark.Game.Network;

/// <summary>The metadata of calls.</summary>
public interface IRequestOptions
{
    IObservable<ApiOptions> ApiOptions { get; }
}
