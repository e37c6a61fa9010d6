using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend;

/// <summary>Hands what goes wrong in a backend to whoever runs it, as plain text.</summary>
public sealed class LineLog(Action<string> write) : ILoggerProvider, ILogger
{
    public ILogger CreateLogger(string categoryName) => this;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Error;

    public void Log<TState>(
        LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (!IsEnabled(logLevel))
            return;
        try
        {
            write($"Backend: {formatter(state, exception)}{(exception is null ? "" : $": {exception}")}");
        }
        catch (IOException)
        {
            // The log may lie on the same full disk, which is no reason to answer a call otherwise.
        }
    }

    public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

    public void Dispose() { }
}
