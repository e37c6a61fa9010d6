using System.Reactive;
using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Client.Core.Data;

/// <summary>
/// A record that this device keeps in a file of its own. Every change is published at once and saved a second later, or when the game
/// pauses. A file that can't be read is set aside, and the record begins anew. Games that run on the same folder keep each other's changes.
/// </summary>
public sealed class DeviceRecord<T>(string fileName, Func<T> create) : IDisposable where T : class
{
    static readonly TimeSpan Quiet = TimeSpan.FromSeconds(1);

    readonly BehaviorSubject<T> _value = new(create());
    readonly SerialDisposable _nextSave = new();
    string _path = "";
    bool _isSavePending;
    IFileIo _fileIo = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    public void Attach(PersistentStore store, IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        _path = Path.Join(store.InternalStorage, fileName);
        (_fileIo, _logger, _runtime) = (fileIo, logger, runtime);
        runtime.Paused += SavePending;
    }

    public bool IsLoaded { get; private set; }

    /// <summary>The record as it is; a new one before it has been loaded.</summary>
    public T Value => _value.Value;

    /// <summary>The record now and after every change. Says nothing before it has been loaded.</summary>
    public IObservable<T> Changed => _value.Where(_ => IsLoaded);

    /// <summary>Never fails: a game must start without this file too.</summary>
    public void Load()
    {
        SavePending();
        T? record = null;
        try
        {
            record = _fileIo.LoadAtOnce<T>(_path);
        }
        catch (Exception)
        {
            DamagedFile.SetAside(_path, _logger);
        }
        IsLoaded = true;
        _value.OnNext(record ?? create());
    }

    /// <summary>Does nothing before the record has been loaded.</summary>
    public void Change(T value)
    {
        if (!IsLoaded)
            return;
        _isSavePending = true;
        _nextSave.Disposable = _runtime.MainThread.Schedule(Quiet, SavePending);
        _value.OnNext(value);
        // Game time stands still while the game is paused, and nobody knows how it will end.
        if (_runtime.IsPaused)
            SavePending();
    }

    public IObservable<Unit> Save() => Observable.Defer(() => Saved(_fileIo.SaveShared(Value, [_path])));

    /// <summary>Begins anew. The new record is written after everything that is being written now, so nothing old comes back.</summary>
    public IObservable<Unit> Delete() => Observable.Defer(() =>
    {
        IsLoaded = true;
        _value.OnNext(create());
        return Saved(_fileIo.Save(Value, _path));
    });

    public void Dispose()
    {
        SavePending();
        _runtime.Paused -= SavePending;
        _nextSave.Dispose();
    }

    /// <summary>Writes at once what would be written a moment later.</summary>
    public void SavePending()
    {
        // Whoever writes has logged a failure.
        if (_isSavePending)
            Save().Subscribe(static _ => { }, static _ => { });
    }

    /// <summary>What the disk doesn't take is tried again with the next change, with the next pause, and at the end.</summary>
    IObservable<Unit> Saved(IObservable<Unit> writing)
    {
        _isSavePending = false;
        return writing.Do(static _ => { }, _ => _isSavePending = true);
    }
}
