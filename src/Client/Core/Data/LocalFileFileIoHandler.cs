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
    static readonly Lock LockFileSave = new();
    /// <summary>Nulls are never written, so one that is read says nothing either: the record keeps its default.</summary>
    static readonly JsonSerializerSettings Settings = new()
    {
        Formatting = Formatting.Indented, NullValueHandling = NullValueHandling.Ignore,
    };
    static readonly JsonSerializer Serialiser = JsonSerializer.Create(Settings);
    static Task _last = Task.CompletedTask;

    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(IGameLogger logger, Runtime runtime) => (_logger, _runtime) = (logger, runtime);

    public IObservable<Unit> Save(object? dataToSave, string fileName) => Observable.Defer(() =>
    {
        string text;
        try
        {
            // The record may change as soon as this returns, so its text is made here and not beside the game.
            using var writer = new StringWriter { NewLine = "\n" };
            Serialiser.Serialize(writer, dataToSave);
            text = writer.ToString();
        }
        catch (Exception e)
        {
            LogFailure(fileName, e);
            return Observable.Throw<Unit>(e);
        }
        return Queue(() =>
        {
            try
            {
                WholeFile.Write(fileName, Encoding.UTF8.GetBytes(text));
                return Unit.Default;
            }
            catch (Exception e)
            {
                LogFailure(fileName, e);
                throw;
            }
        });
    });

    public IObservable<Unit> Save(object dataToSave, string[] fileNames, Action<JObject> amend) => Observable.Defer(() =>
    {
        var record = JObject.FromObject(dataToSave, Serialiser);
        return Queue(() =>
        {
            using var turn = MachineLock.Take(fileNames[0]);
            amend(record);
            var content = Encoding.UTF8.GetBytes(record.ToString().ReplaceLineEndings("\n"));
            Exception? failure = null;
            foreach (var fileName in fileNames)
                try
                {
                    WholeFile.Write(fileName, content);
                }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException)
                {
                    LogFailure(fileName, e);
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

    T? Read<T>(string fileName)
    {
        try
        {
            return File.Exists(fileName) ? JsonConvert.DeserializeObject<T>(File.ReadAllText(fileName), Settings) : default;
        }
        catch (Exception e)
        {
            _logger.Error($"Unable to deserialize '{fileName}' - Message: '{e.Message}'");
            throw;
        }
    }

    public IObservable<Unit> Delete(string fileName) => Observable.Defer(() => Queue(() =>
    {
        File.Delete(fileName);
        return Unit.Default;
    }));

    void LogFailure(string fileName, Exception e) => _logger.Error($"Unable to save '{fileName}' - Message: '{e.Message}'");

    IObservable<T> Queue<T>(Func<T> work)
    {
        Task<T> task;
        lock (LockFileSave)
            _last = task = _last.ContinueWith(_ => work(), TaskScheduler.Default);
        _runtime.Saves.Add(task);
        return task.ToObservable().ObserveOn(_runtime.MainThread);
    }
}
