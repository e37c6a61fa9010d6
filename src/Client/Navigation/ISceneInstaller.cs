using Autofac;

namespace Fieldmark.Client.Navigation;

/// <summary>A component that binds what only its own scene has, for all others in there that ask for it.</summary>
public interface ISceneInstaller
{
    void InstallBindings(ContainerBuilder container);
}
