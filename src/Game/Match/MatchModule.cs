using Autofac;

namespace Fieldmark.Game.Match;

/// <summary>Binds the way into a match, and the match itself.</summary>
public sealed class MatchModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
