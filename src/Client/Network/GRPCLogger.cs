using Microsoft.Extensions.Logging;

namespace Fieldmark.Client.Network;

/// <summary>Brings what the gRPC library reports about a channel into the game's log. Its details count as information there.</summary>
public sealed class GRPCLogger(IGameLogger logger) : ILogger, ILoggerFactory
{
    public void Log<TState>(
        LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (!IsEnabled(logLevel))
            return;
        var line = $"gRPC: {formatter(state, exception)}";
        if (logLevel >= LogLevel.Error)
            logger.Error(line);
        else if (logLevel == LogLevel.Warning)
            logger.Warning(line);
        else
            logger.Info(line);
        // What the library takes for information, such as a call that was cancelled, is no error of the game.
        if (exception != null && logLevel >= LogLevel.Warning)
            logger.Exception(exception);
    }

    // Traces tell of every message, and would drown all else.
    public bool IsEnabled(LogLevel logLevel) => logLevel is not (LogLevel.Trace or LogLevel.None);

    public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

    public ILogger CreateLogger(string categoryName) => this;

    public void AddProvider(ILoggerProvider provider) { }

    public void Dispose() { }
}
