using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Tells the hands where things lie on the pitch.</summary>
public sealed class MatchInstaller(CardGridViewModel slotGrid) : Component, ISceneInstaller
{
    public void InstallBindings(ContainerBuilder container) => container.RegisterInstance<ISlotLocator>(slotGrid).ExternallyOwned();
}
