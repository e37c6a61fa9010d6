using System.Globalization;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.MatchState.Document;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>
/// Keeps a JSON document that arrives in numbered batches of changes, and publishes it as a typed state after each. A batch is
/// applied whole or not at all. States wait for the first observer.
/// </summary>
public sealed class DeltaStore<T> : IObservable<T> where T : IDeltaState
{
    static readonly IGameLogger Silent = new SwitchableLogger();

    readonly IGameLogger _logger;
    ReliableSubject<T> _subject = new();

    /// <summary>
    /// The document, and an equal one to try the next batch on: copying it every time would take longer than all the rest.
    /// </summary>
    JObject _currentValue = [], _spare = [];

    int _maxDeltaIndex = -1;
    int _updateCounter = -1;

    public DeltaStore(IGameLogger logger)
    {
        _logger = logger;
        Cleanup();
    }

    /// <summary>The latest state.</summary>
    public T CurrentState { get; private set; } = default!;

    public IDisposable Subscribe(IObserver<T> observer) => _subject.Subscribe(observer);

    /// <summary>
    /// Applies a batch unless its changes are already in. A negative index stands for the next one. When it fails, the document and
    /// the index stay as they were, so that the same batch can be tried again.
    /// </summary>
    public void ApplyDelta(int index, IEnumerable<Delta>? deltas)
    {
        if (index < 0)
            index = _maxDeltaIndex + 1;
        if (deltas == null || index <= _maxDeltaIndex)
            return;
        _logger.InfoFormat("Processing delta update <color=teal>{0}</color> - <b>start</b>", _updateCounter);
        JObject changed;
        T state;
        try
        {
            deltas = [.. deltas];
            changed = Apply(_spare, deltas, _logger);
            state = Read(changed, index);
        }
        catch
        {
            _spare = (JObject)_currentValue.DeepClone();
            throw;
        }
        (_spare, _currentValue, _maxDeltaIndex) = (Apply(_currentValue, deltas, Silent), changed, index);
        _updateCounter++;
        Publish(state);
        _logger.InfoFormat("<color=teal>{0}</color> Processing delta update <b>END</b>", _updateCounter);
    }

    /// <summary>Ends the stream of its observers, and begins again with an empty document.</summary>
    public void Cleanup()
    {
        _subject.OnCompleted();
        _subject.Dispose();
        (_subject, _currentValue, _spare, _maxDeltaIndex) = (new(), [], [], -1);
        Publish(Read(_currentValue, -1));
    }

    void Publish(T state)
    {
        CurrentState = state;
        _subject.OnNext(state);
    }

    static T Read(JObject document, int index)
    {
        var state = document.ToObject<T>(MatchJson.Serialiser)!;
        state.UpdateIndex = index;
        return state;
    }

    static JObject Apply(JObject document, IEnumerable<Delta> deltas, IGameLogger logger)
    {
        foreach (var delta in deltas)
            document = Apply(document, delta, logger) as JObject ?? throw new InvalidDataException("The document has to be an object.");
        return document;
    }

    /// <summary>
    /// Both documents get the same deltas, so neither may take a value in as it is: a later delta would change it for both.
    /// </summary>
    static JToken? Apply(JObject document, Delta delta, IGameLogger logger)
    {
        switch (delta.DeltaType)
        {
            case DeltaType.Replace when delta.Path.Length == 0:
                return delta.Value?.DeepClone();
            case DeltaType.Replace:
                SetField(document, delta.Value?.DeepClone(), delta.Path, logger);
                return document;
            case DeltaType.Object:
                if (GetField(document, delta.Path) is not JObject record)
                    throw new InvalidDataException($"There is no object at {FormatPath(delta.Path)}.");
                foreach (var name in delta.ToDelete)
                    record.Remove(name);
                foreach (var (name, value) in delta.ToSet)
                {
                    record.Remove(name);
                    record.Add(name, value.DeepClone());
                }
                return document;
            case DeltaType.Array:
                if (GetField(document, delta.Path) is JArray list)
                    Change(list, delta, logger);
                return document;
            default:
                throw new InvalidDataException($"Unexpected Delta Type '{(int)delta.DeltaType}'");
        }
    }

    static void Change(JArray list, Delta delta, IGameLogger logger)
    {
        foreach (var index in delta.ToRemove)
            if (index >= 0 && index < list.Count)
                list.RemoveAt(index);
            else
                logger.WarningFormat(
                    "Failed to remove item at [{0}] from an array of [{1}] elements. Path: {2}", index, list.Count, FormatPath(delta.Path));
        foreach (var (index, value) in delta.ToInsert)
            if (index >= 0 && index <= list.Count)
                list.Insert(index, value.DeepClone());
            else
                logger.ErrorFormat("Applying delta - array insert failed {0}, index out of range", index);
    }

    /// <summary>What the path leads to. A member that is missing on the way is made, as an empty array.</summary>
    static JToken GetField(JToken token, ReadOnlySpan<JToken> path)
    {
        foreach (var step in path)
        {
            if (token is JObject record)
            {
                var name = Text(step);
                token = record[name] ?? (record[name] = new JArray());
            }
            else if (token is JArray list)
                token = list[(int)step];
            else
                throw new InvalidDataException($"The path {FormatPath(path)} leads through a value.");
        }
        return token;
    }

    static void SetField(JObject document, JToken? value, ReadOnlySpan<JToken> path, IGameLogger logger)
    {
        var last = path[^1];
        switch (GetField(document, path[..^1]))
        {
            case JObject record:
                record[Text(last)] = value;
                break;
            case JArray list when (int)last < list.Count:
                list[(int)last] = value ?? JValue.CreateNull();
                break;
            case JArray list:
                logger.WarningFormat("Unable to set [{0}] on {1}, because the array only has {2} elements", last, list, list.Count);
                break;
            case var parent:
                logger.WarningFormat(
                    "Unable to set property. Field cannot be cast to an array nor an object./nfield: {0}/ntype: {1}/nvalue: {2}",
                    document, parent.GetType().Name, value);
                break;
        }
    }

    static string Text(JToken step) => step.Value<string>() ?? "";

    static string FormatPath(ReadOnlySpan<JToken> path) =>
        string.Join("/", path.ToArray().Select(step => Convert.ToString(step, CultureInfo.InvariantCulture)));
}
