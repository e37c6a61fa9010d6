using System.Globalization;

namespace Fieldmark.Engine;

/// <summary>Writes log lines to a text writer, by default the standard error output.</summary>
public class EngineLogger(TextWriter? output = null) : IGameLogger
{
    readonly TextWriter _output = TextWriter.Synchronized(output ?? Console.Error);

    /// <summary>Off, only errors and exceptions are written.</summary>
    public bool IsVerbose { get; set; } = true;

    public void ErrorFormat(string format, params object?[] args) => Write("error", Format(format, args), null);

    public void Error(object? message, SceneObject? context = null) => Write("error", message, context);

    public void InfoFormat(string format, params object?[] args) => Write("info", Format(format, args), null);

    public void Info(object? message, SceneObject? context = null) => Write("info", message, context);

    public void WarningFormat(string format, params object?[] args) => Write("warning", Format(format, args), null);

    public void Warning(object? message, SceneObject? context = null) => Write("warning", message, context);

    public void Exception(Exception e) => Write("exception", e, null);

    static string Format(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);

    void Write(string level, object? message, SceneObject? context)
    {
        if (!IsVerbose && level is not ("error" or "exception"))
            return;
        try
        {
            _output.WriteLine(context == null ? $"{level}: {message}" : $"{level}: {message} ({context.Path})");
        }
        catch (IOException)
        {
            // A desktop keeps the output in a file, and its disk may be full: whoever logs that must not fail over it.
        }
    }
}
