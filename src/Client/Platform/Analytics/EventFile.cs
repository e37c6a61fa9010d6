using Fieldmark.Client.Core.Data;
using Fieldmark.Client.PlayerState.Services;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Platform.Analytics;

/// <summary>
/// Takes the place of the services that games report to: "events.jsonl" among the player's files, with one event in a line. Nobody waits
/// for it. What can't be written is lost, and the log says so once. It goes with the account of whoever deletes his.
/// </summary>
public sealed class EventFile : IPlayerMemory
{
    public const string FileName = "events.jsonl";

    /// <summary>A game that begins with a larger file puts it aside, in place of the one before.</summary>
    const long Largest = 4_000_000;

    readonly Lock _gate = new();
    string _path = "";
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    List<string> _waiting = [];
    bool _isWriting, _isToBeDeleted, _hasFailed, _hasBegun;

    void Initialise(PersistentStore store, IGameLogger logger, Runtime runtime) =>
        (_path, _logger, _runtime) = (Path.Join(store.InternalStorage, FileName), logger, runtime);

    /// <summary>Whom the events are about: somebody unknown, until the player is.</summary>
    public string DistinctId { get; set; } = Guid.NewGuid().ToString();

    /// <param name="service">Who would have been told.</param>
    /// <param name="global">Properties that go with every event; those of the event itself come first.</param>
    public void Write(string service, string eventName, JObject global, JObject properties)
    {
        var all = new JObject(global);
        all.Merge(properties);
        var line = new JObject
        {
            ["time"] = _runtime.TimeProvider.GetUtcNow().UtcDateTime, ["service"] = service, ["event"] = eventName,
            ["distinct_id"] = DistinctId,
        };
        if (all.Count > 0)
            line["properties"] = all;
        lock (_gate)
        {
            _waiting.Add(line.ToString(Formatting.None));
            BeginWriting();
        }
    }

    /// <summary>Deletes everything: what was noted before a player was known may be about him, too.</summary>
    public void Forget(string playerId)
    {
        DistinctId = Guid.NewGuid().ToString();
        lock (_gate)
        {
            _waiting.Clear();
            _isToBeDeleted = true;
            BeginWriting();
        }
    }

    void BeginWriting()
    {
        if (_isWriting)
            return;
        _isWriting = true;
        _runtime.Saves.Add(Task.Run(WriteWaiting));
    }

    void WriteWaiting()
    {
        while (true)
        {
            List<string> lines;
            bool isToBeDeleted;
            lock (_gate)
            {
                if (_waiting.Count == 0 && !_isToBeDeleted)
                {
                    _isWriting = false;
                    return;
                }
                (lines, _waiting, isToBeDeleted, _isToBeDeleted) = (_waiting, [], _isToBeDeleted, false);
            }
            try
            {
                if (isToBeDeleted)
                {
                    File.Delete(_path + ".old");
                    File.Delete(_path);
                }
                if (lines.Count == 0)
                    continue;
                if (!_hasBegun && new FileInfo(_path) is { Exists: true, Length: > Largest })
                    File.Move(_path, _path + ".old", overwrite: true);
                _hasBegun = true;
                File.AppendAllLines(_path, lines);
            }
            catch (Exception e)
            {
                if (!_hasFailed)
                    _logger.Error($"Events can't be written: {e.Message}");
                _hasFailed = true;
            }
        }
    }
}
