using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>Writes down what goes to and comes from the match server, for whoever develops the game.</summary>
public interface IDebugTrafficSerialiser : IDisposable
{
    void Close();

    void Received(object info, string operation);

    void Sent(object info, string operation);
}

/// <summary>Writes nothing. What players get.</summary>
public sealed class DummyTrafficSerialiser : IDebugTrafficSerialiser
{
    public void Close() { }

    public void Received(object info, string operation) { }

    public void Sent(object info, string operation) { }

    public void Dispose() { }
}

/// <summary>Writes one line of JSON for every entry, into a file that begins anew with the game.</summary>
public sealed class DebugTrafficSerialiser : IDebugTrafficSerialiser
{
    readonly Lock _writeLock = new();
    StreamWriter? _writer;

    public DebugTrafficSerialiser(IGameLogger logger, string outputFileName)
    {
        try
        {
            _writer = new StreamWriter(Path.GetFullPath(outputFileName), append: false) { AutoFlush = true };
        }
        catch (Exception e)
        {
            logger.Error($"Failed to log traffic: {e}");
        }
    }

    public void Received(object info, string operation) => Write(info, operation, CommunicationDirection.Received);

    public void Sent(object info, string operation) => Write(info, operation, CommunicationDirection.Sent);

    public void Close()
    {
        lock (_writeLock)
        {
            _writer?.Dispose();
            _writer = null;
        }
    }

    public void Dispose() => Close();

    void Write(object info, string operation, CommunicationDirection direction)
    {
        lock (_writeLock)
            _writer?.WriteLine(JsonConvert.SerializeObject(new TrafficLogEntry(operation, info, direction, DateTime.UtcNow)));
    }
}

/// <summary>Which way an entry went.</summary>
[JsonConverter(typeof(StringEnumConverter))]
public enum CommunicationDirection
{
    Received = 0,
    Sent = 1,
}

/// <summary>One line of the traffic log.</summary>
public sealed record TrafficLogEntry(string Operation, object Data, CommunicationDirection Direction, DateTime TimeStamp);
