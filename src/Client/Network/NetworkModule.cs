/*
 * Registers the client's network services with Autofac as single instances, so the signed-in
 * tokens, the connection and the error monitor's state are shared by whoever resolves them.
 */
using Autofac;

namespace Fieldmark.Client.Network;

/// <summary>Binds requests, authentication and one facade for each service of the backend.</summary>
public sealed class NetworkModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<RequestOptions>().As<IRequestOptions>().SingleInstance();
        builder.RegisterType<RequestSettings>().As<IRequestSettings>().SingleInstance();
        builder.RegisterType<RequestAuthentication>().As<IRequestAuthentication>().SingleInstance();
        builder.RegisterType<RequestProvider>().AsSelf().As<IRequestProvider>().SingleInstance();
        builder.RegisterType<NetworkErrorMonitor>().SingleInstance();
        builder.RegisterType<NetworkTimeService>().As<INetworkTimeService>().SingleInstance();
        // Facades are found by their closed BaseApi<> type: a new one in this assembly is bound to
        // its interfaces without a line here.
        builder.RegisterAssemblyTypes(ThisAssembly).Where(type => type.IsClosedTypeOf(typeof(BaseApi<>))).AsImplementedInterfaces()
            .SingleInstance();
    }
}
