/*
 * Gathers as text whatever a backend logs at level Error or above; one object is both the provider
 * and the logger of every category, so all of it lands in one queue that several threads may fill
 * at once.
 */
using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Game.Tests.Match;

/// <summary>Keeps what a backend complains about.</summary>
sealed class BackendLog : ILoggerProvider, ILogger
{
    public ConcurrentQueue<string> Errors { get; } = new();

    public ILogger CreateLogger(string categoryName) => this;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Error;

    public void Log<TState>(
        LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (IsEnabled(logLevel))
            Errors.Enqueue($"{formatter(state, exception)}\n{exception}");
    }

    public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

    public void Dispose() { }
}
