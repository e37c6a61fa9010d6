namespace Fieldmark.Game.Network;

/// <summary>The way to the backend.</summary>
public interface IRequestSettings
{
    IObservable<ApiSettings> ApiSettings { get; }
}
