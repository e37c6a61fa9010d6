namespace Fieldmark.Client.Network;

/// <summary>Covers the game while the backend doesn't answer.</summary>
public interface INetworkErrorScreen
{
    NetworkErrorScreenModel? Model { set; }

    bool IsShown { set; }
}
