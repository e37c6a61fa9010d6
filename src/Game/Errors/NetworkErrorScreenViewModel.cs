using Fieldmark.Engine;
using Fieldmark.Game.Mvvm;

namespace Fieldmark.Game.Errors;

/// <summary>Covers the game while the backend doesn't answer.</summary>
public sealed class NetworkErrorScreenViewModel : Component, IViewModel<NetworkErrorScreenModel>
{
    public NetworkErrorScreenModel Model { private get; set; } = null!;
}
