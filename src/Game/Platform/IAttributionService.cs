namespace Fieldmark.Game.Platform;

/// <summary>Tells whoever brought the player here how far the player has come.</summary>
public interface IAttributionService
{
    /// <param name="properties">Keys and values, in turns.</param>
    void SendEvent(string eventType, params string[] properties);
}
