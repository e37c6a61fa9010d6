using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.PlayerState.Services;

/// <summary>Tells how the game is played. Nothing that names a person or opens an account belongs into it.</summary>
public interface IAnalyticsService
{
    /// <param name="properties">Keys and values, in turns.</param>
    void SendEvent(string eventName, params string[] properties);

    /// <summary>For properties that are more than texts.</summary>
    void SendEvent(string eventName, JObject properties);

    /// <summary>Goes with every later event.</summary>
    void SetData(string key, string value);

    void ForceFlush();
}
