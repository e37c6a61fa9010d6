namespace Fieldmark.Engine;

/// <summary>Where everything in the game logs to. May be called from any thread.</summary>
public interface IGameLogger
{
    void ErrorFormat(string format, params object?[] args);
    void Error(object? message, SceneObject? context = null);
    void InfoFormat(string format, params object?[] args);
    void Info(object? message, SceneObject? context = null);
    void WarningFormat(string format, params object?[] args);
    void Warning(object? message, SceneObject? context = null);
    void Exception(Exception e);
}
