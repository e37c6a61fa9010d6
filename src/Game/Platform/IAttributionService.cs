namespace Fieldmark.Game.Platform;

/// <summary>Tells whoever brought the player here how far the player has come.</summary>
public interface IAttributionService
{
    /// <summary>Names the player that later events are about.</summary>
    void Initialise(string playerId);

    /// <param name="properties">Keys and values, in turns.</param>
    void SendEvent(string eventType, params string[] properties);
}
