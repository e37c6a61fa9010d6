/*
 * Keeps named running totals in one saved dictionary. Initialise attaches the record to its store
 * before loading it, and observers follow the totals through the record's own change stream.
 */
using System.Reactive;
using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>Keeps the counts in "valueTrackers.sav".</summary>
public sealed class ValueTrackerService : IValueTrackerService, IDisposable
{
    public const string ValueTrackersDataFilename = "valueTrackers.sav";

    readonly DeviceRecord<Dictionary<string, int>> _valueTrackers = new(ValueTrackersDataFilename, () => []);

    void Initialise(PersistentStore store, IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        _valueTrackers.Attach(store, fileIo, logger, runtime);
        _valueTrackers.Load();
    }

    public IObservable<IReadOnlyDictionary<string, int>> ValueTrackers => _valueTrackers.Changed;

    /// <summary>
    /// Adds to the count rather than setting it; an unknown key starts from 0, so 3 stored and -2
    /// given leaves 1. The sum goes into a copy, leaving the present dictionary unaltered.
    /// </summary>
    public void ChangeValue(string key, int value) =>
        _valueTrackers.Change(new(_valueTrackers.Value) { [key] = _valueTrackers.Value.GetValueOrDefault(key) + value });

    public IObservable<Unit> DeleteValueTrackers() => _valueTrackers.Delete();

    public void Dispose() => _valueTrackers.Dispose();
}
