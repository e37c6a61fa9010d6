using System.Collections.Concurrent;
using System.Globalization;
using Fieldmark.Client.Errors;
using Fieldmark.Engine;

namespace Fieldmark.Game.Tests;

/// <summary>Keeps what is logged, and how bad it was.</summary>
public sealed class RecordingLogger : IGameLogger
{
    readonly ConcurrentQueue<(string Level, string Text)> _lines = new();

    public IEnumerable<string> Errors => _lines.Where(line => line.Level == "error").Select(line => line.Text);

    /// <summary>With their error codes, where they have one.</summary>
    public IEnumerable<string> Exceptions => Errors.Where(text => text.Contains("Exception", StringComparison.Ordinal));

    public IEnumerable<string> All => _lines.Select(line => $"{line.Level}: {line.Text}");

    public void ErrorFormat(string format, params object?[] args) => Error(Format(format, args));
    public void Error(object? message, SceneObject? context = null) => _lines.Enqueue(("error", $"{message}"));
    public void InfoFormat(string format, params object?[] args) => Info(Format(format, args));
    public void Info(object? message, SceneObject? context = null) => _lines.Enqueue(("info", $"{message}"));
    public void WarningFormat(string format, params object?[] args) => Warning(Format(format, args));
    public void Warning(object? message, SceneObject? context = null) => _lines.Enqueue(("warning", $"{message}"));
    public void Exception(Exception e) => _lines.Enqueue(("error", $"{e}{CodeOf(e)}"));

    static string CodeOf(Exception? e) => e switch
    {
        null => "",
        ClientException client => $"\nCode: {client.ErrorCode}",
        RequestException request => $"\nCode: {request.ErrorCode}",
        _ => CodeOf(e.InnerException),
    };

    static string Format(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);
}
