namespace Fieldmark.Client.Network;

/// <summary>The way to the backend.</summary>
public interface IRequestSettings
{
    IObservable<ApiSettings> ApiSettings { get; }

    /// <summary>
    /// Breaks the present connections, so that the next call makes a new one. A machine that changes networks is left with connections
    /// that look open and lead nowhere.
    /// </summary>
    void Reconnect();
}
