namespace Fieldmark.Game.Platform;

/// <summary>Tells how the game is played.</summary>
public interface IAnalyticsService
{
    /// <param name="properties">Keys and values, in turns.</param>
    void SendEvent(string eventName, params string[] properties);

    /// <summary>Goes with every later event.</summary>
    void SetData(string key, string value);

    void ForceFlush();
}
