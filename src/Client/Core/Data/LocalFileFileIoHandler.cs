using System.Collections.Concurrent;
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Data;

/// <summary>Saves and loads records as indented JSON files, one at a time in the whole process, first come first served.</summary>
public sealed class LocalFileFileIoHandler : IFileIo
{
    /// <summary>Less than a closing window gives its saves.</summary>
    static readonly TimeSpan LongestTurnOfOthers = TimeSpan.FromSeconds(2);

    static readonly Lock LockFileSave = new();

    /// <summary>Nulls are never written, so one that is read says nothing either: the record keeps its default.</summary>
    static readonly JsonSerializerSettings Settings = new()
    {
        Formatting = Formatting.Indented, NullValueHandling = NullValueHandling.Ignore,
    };

    static readonly JsonSerializer Serialiser = JsonSerializer.Create(Settings);
    static Task _last = Task.CompletedTask;

    /// <summary>
    /// What this game would have written when it last read or wrote each file. Other versions of it know more members, or fewer, and those
    /// are no changes of its own.
    /// </summary>
    readonly ConcurrentDictionary<string, Func<string>> _known = [];

    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    string _lock = null!;

    void Initialise(PersistentStore store, IGameLogger logger, Runtime runtime) =>
        (_lock, _logger, _runtime) = (Path.Join(store.InternalStorage, "saves.lock"), logger, runtime);

    public IObservable<Unit> Save(object? dataToSave, string fileName) => Observable.Defer(() =>
    {
        var text = Logged(fileName, () => TextOf(dataToSave));
        return Queue(() => Logged(fileName, () => Write(fileName, text, text)));
    });

    public IObservable<Unit> SaveShared(object dataToSave, string[] fileNames, Action<JObject>? amend) => Observable.Defer(() =>
    {
        var own = Logged(fileNames[0], () => TextOf(dataToSave));
        return Queue(() =>
        {
            // Without a turn it is saved all the same: two games seldom save at the same moment, and one that never saves loses everything.
            using var turn = MachineLock.Take(_lock, LongestTurnOfOthers);
            var text = Logged(fileNames[0], () => Complete(fileNames[0], own, amend));
            Exception? failure = null;
            foreach (var fileName in fileNames)
                try
                {
                    Logged(fileName, () => Write(fileName, text, own));
                }
                catch (Exception e)
                {
                    failure ??= e;
                }
            return failure == null ? Unit.Default : throw failure;
        });
    });

    public IObservable<T?> Load<T>(string fileName) => Observable.Defer(() => Queue(() => Read<T>(fileName)));

    public T? LoadAtOnce<T>(string fileName)
    {
        Task last;
        lock (LockFileSave)
            last = _last;
        Task.WaitAny(last);
        return Read<T>(fileName);
    }

    public IObservable<Unit> Delete(string fileName) => Observable.Defer(() => Queue(() =>
    {
        File.Delete(fileName);
        return Unit.Default;
    }));

    T? Read<T>(string fileName)
    {
        try
        {
            var text = ContentOf(fileName);
            var record = JsonConvert.DeserializeObject<T>(text, Settings);
            _known[fileName] = () => TextOf(JsonConvert.DeserializeObject<T>(text, Settings));
            return record;
        }
        catch (Exception e)
        {
            _logger.Error($"Unable to deserialize '{fileName}' - Message: '{e.Message}'");
            throw;
        }
    }

    /// <summary>The record may change as soon as a save has been asked for, so its text is made at once and not beside the game.</summary>
    static string TextOf(object? record)
    {
        using var writer = new StringWriter { NewLine = "\n" };
        Serialiser.Serialize(writer, record);
        return writer.ToString();
    }

    string Complete(string fileName, string own, Action<JObject>? amend)
    {
        var record = Parse(own)!;
        if (Parse(ContentOf(fileName)) is { } others && others.Type == record.Type)
            record = ThreeWayMerge.Merge(Parse(_known.GetValueOrDefault(fileName, static () => "")()), record, others)!;
        amend?.Invoke((JObject)record);
        return TextOf(record);
    }

    /// <summary>Dates stay the texts that they are.</summary>
    static JToken? Parse(string text)
    {
        try
        {
            return JsonConvert.DeserializeObject<JToken>(text, new JsonSerializerSettings { DateParseHandling = DateParseHandling.None });
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static string ContentOf(string fileName) => File.Exists(fileName) ? File.ReadAllText(fileName) : "";

    Unit Write(string fileName, string text, string own)
    {
        WholeFile.Write(fileName, Encoding.UTF8.GetBytes(text));
        _known[fileName] = () => own;
        return Unit.Default;
    }

    T Logged<T>(string fileName, Func<T> save)
    {
        try
        {
            return save();
        }
        catch (Exception e)
        {
            _logger.Error($"Unable to save '{fileName}' - Message: '{e.Message}'");
            throw;
        }
    }

    IObservable<T> Queue<T>(Func<T> work)
    {
        Task<T> task;
        lock (LockFileSave)
            _last = task = _last.ContinueWith(_ => work(), TaskScheduler.Default);
        _runtime.Saves.Add(task);
        return task.ToObservable().ObserveOn(_runtime.MainThread);
    }
}
