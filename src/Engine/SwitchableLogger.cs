namespace Fieldmark.Engine;

/// <summary>Passes log lines on while it has a logger, and drops them while it has none.</summary>
public sealed class SwitchableLogger(IGameLogger? logger = null) : IGameLogger
{
    public IGameLogger? Logger { get; set; } = logger;

    public void ErrorFormat(string format, params object?[] args) => Logger?.ErrorFormat(format, args);

    public void Error(object? message, SceneObject? context = null) => Logger?.Error(message, context);

    public void InfoFormat(string format, params object?[] args) => Logger?.InfoFormat(format, args);

    public void Info(object? message, SceneObject? context = null) => Logger?.Info(message, context);

    public void WarningFormat(string format, params object?[] args) => Logger?.WarningFormat(format, args);

    public void Warning(object? message, SceneObject? context = null) => Logger?.Warning(message, context);

    public void Exception(Exception e) => Logger?.Exception(e);
}
