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
    /// The same for a record that is kept in several files and shared with other running games. It can be amended from what they have
    /// written: that happens beside the game, while none of them writes.
    /// </summary>
    IObservable<Unit> Save(object dataToSave, string[] fileNames, Action<JObject> amend);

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
