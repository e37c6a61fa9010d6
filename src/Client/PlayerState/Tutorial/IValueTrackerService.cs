using System.Reactive;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>Counts by name what happened on this device.</summary>
public interface IValueTrackerService
{
    /// <summary>Says nothing before the counts have been read.</summary>
    IObservable<IReadOnlyDictionary<string, int>> ValueTrackers { get; }

    /// <summary>Adds to a count. Does nothing before the counts have been read.</summary>
    void ChangeValue(string key, int value);

    /// <summary>Forgets all counts. Done once the answer has been subscribed.</summary>
    IObservable<Unit> DeleteValueTrackers();
}
