namespace Fieldmark.Client.PlayerState.Services;

/// <summary>Whoever keeps something of a player on this device that has to go with his account.</summary>
public interface IPlayerMemory
{
    void Forget(string playerId);
}
