using Autofac;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.MatchState.Session;

namespace Fieldmark.Client.MatchState;

/// <summary>Binds the match session and its state.</summary>
public sealed class MatchStateModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // A document of its own for each match.
        builder.RegisterGeneric(typeof(DeltaStore<>));
        builder.RegisterType<GameStateStore>().As<IGameStateStore>();
        builder.RegisterType<MatchService>().AsSelf().As<IMatchService>().SingleInstance();
        // It has to be there before the first match, to remember it.
        builder.RegisterType<MatchReconnectService>().As<IMatchReconnectService>().SingleInstance().AutoActivate();
        builder.RegisterType<DummyTrafficSerialiser>().As<IDebugTrafficSerialiser>().SingleInstance();
        builder.Register(services => Path.Join(services.Resolve<PersistentStore>().InternalStorage, "delta-updates-log.txt"))
            .Named<string>("networkTrafficFile");
    }
}
