using System.Reactive;

namespace Fieldmark.Client.Network;

/// <summary>The backend's time, which this machine's clock may be far from. Everything that begins or ends goes by it.</summary>
public interface INetworkTimeService
{
    /// <summary>Now, in UTC.</summary>
    DateTime Date { get; }

    /// <summary>Whether <see cref="Date"/> is confirmed. Until then it is the best guess.</summary>
    bool IsServerTime { get; }

    /// <summary>Yields at once and whenever the time was set anew.</summary>
    IObservable<Unit> TimeSynced { get; }
}
