using System.Reactive;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Data;

/// <summary>
/// Saves and loads records as JSON files, away from the game's thread. Nothing happens before the stream is subscribed, and it
/// happens once for every subscription, in that order. Results arrive on the game's thread.
/// </summary>
public interface IFileIo
{
    /// <summary>Replaces the file's content with the record as it is at this moment. The file is never half written.</summary>
    IObservable<Unit> Save(object? dataToSave, string fileName);

    /// <summary>
    /// Saves a record that other running games save too: what this one hasn't changed since it last read or wrote the file stays as they
    /// have left it. It can be amended beside the game, while none of them writes. The first of several files is the one that counts.
    /// </summary>
    IObservable<Unit> SaveShared(object dataToSave, string[] fileNames, Action<JObject>? amend = null);

    /// <summary>No file, or an empty one, gives the default value.</summary>
    IObservable<T?> Load<T>(string fileName);

    /// <summary>
    /// The same without delay, for small records without which the game can't begin. Everything that is being written is in the file by
    /// then.
    /// </summary>
    T? LoadAtOnce<T>(string fileName);

    /// <summary>Removes the file, if there is one.</summary>
    IObservable<Unit> Delete(string fileName);
}
