using Autofac;
using Fieldmark.Game.App.Data;
using Fieldmark.Game.Match.Session;

namespace Fieldmark.Game.Match;

/// <summary>Binds the match session and its state.</summary>
public sealed class MatchModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<MatchService>().AsSelf().As<IMatchService>().SingleInstance();
        // It has to be there before the first match, to remember it.
        builder.RegisterType<MatchReconnectService>().As<IMatchReconnectService>().SingleInstance().AutoActivate();
        builder.RegisterType<DummyTrafficSerialiser>().As<IDebugTrafficSerialiser>().SingleInstance();
        builder.Register(services => Path.Join(services.Resolve<PersistentStore>().InternalStorage, "delta-updates-log.txt")).Named<string>("networkTrafficFile");
    }
}
