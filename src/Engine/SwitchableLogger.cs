namespace Fieldmark.Engine;

/// <summary>Passes log lines on while it has a logger, and drops them while it has none.</summary>
public sealed class SwitchableLogger(IGameLogger? logger = null) : IGameLogger
{
    public IGameLogger? Logger { get; set; } = logger;

    /// <summary>Where failures go while there is no logger: whoever looks for the reason of one can't switch the past on.</summary>
    public IGameLogger? Failures { get; init; }

    public void ErrorFormat(string format, params object?[] args) => (Logger ?? Failures)?.ErrorFormat(format, args);

    public void Error(object? message, SceneObject? context = null) => (Logger ?? Failures)?.Error(message, context);

    public void InfoFormat(string format, params object?[] args) => Logger?.InfoFormat(format, args);

    public void Info(object? message, SceneObject? context = null) => Logger?.Info(message, context);

    public void WarningFormat(string format, params object?[] args) => Logger?.WarningFormat(format, args);

    public void Warning(object? message, SceneObject? context = null) => Logger?.Warning(message, context);

    public void Exception(Exception e) => (Logger ?? Failures)?.Exception(e);
}
