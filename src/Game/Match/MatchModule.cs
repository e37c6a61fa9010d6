using Autofac;

namespace Fieldmark.Game.Match;

/// <summary>Binds the match session and its state.</summary>
public sealed class MatchModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
