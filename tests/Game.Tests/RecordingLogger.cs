/*
 * Collects log lines in memory in the order they come, from whichever thread, for tests to look
 * through afterwards. The formatting methods hand over to the plain ones, and the views filter the
 * one queue by level or text.
 */
using System.Collections.Concurrent;
using System.Globalization;
using Fieldmark.Client.Errors;
using Fieldmark.Engine;

namespace Fieldmark.Game.Tests;

/// <summary>Keeps what is logged, and how bad it was.</summary>
public sealed class RecordingLogger : IGameLogger
{
    readonly ConcurrentQueue<(string Level, string Text)> _lines = new();

    /// <summary>
    /// Evaluated anew on each enumeration, so a view taken early also shows lines logged later.
    /// </summary>
    public IEnumerable<string> Errors => _lines.Where(line => line.Level == "error").Select(line => line.Text);

    /// <summary>With the error codes that decide what players are told, where they have one.</summary>
    public IEnumerable<string> Exceptions => Errors.Where(text => text.Contains("Exception", StringComparison.Ordinal));

    public IEnumerable<string> All => _lines.Select(line => $"{line.Level}: {line.Text}");

    public void ErrorFormat(string format, params object?[] args) => Error(Format(format, args));
    public void Error(object? message, SceneObject? context = null) => _lines.Enqueue(("error", $"{message}"));
    public void InfoFormat(string format, params object?[] args) => Info(Format(format, args));
    public void Info(object? message, SceneObject? context = null) => _lines.Enqueue(("info", $"{message}"));
    public void WarningFormat(string format, params object?[] args) => Warning(Format(format, args));
    public void Warning(object? message, SceneObject? context = null) => _lines.Enqueue(("warning", $"{message}"));
    /// <summary>
    /// Stored as an error with type and stack trace, which is how Exceptions finds it by its text.
    /// The code line is added only if there is a code.
    /// </summary>
    public void Exception(Exception e) =>
        _lines.Enqueue(("error", ErrorDisplay.FromException(e).Code is { } code ? $"{e}\nCode: {code}" : $"{e}"));

    /// <summary>
    /// The invariant culture keeps numbers the same on every machine.
    /// </summary>
    static string Format(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);
}
