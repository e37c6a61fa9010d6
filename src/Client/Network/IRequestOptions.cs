namespace Fieldmark.Client.Network;

/// <summary>The metadata of calls.</summary>
public interface IRequestOptions
{
    IObservable<ApiOptions> ApiOptions { get; }
}
