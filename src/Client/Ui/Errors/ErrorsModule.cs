/*
 * Registers one shared error service, ready-made mapping tables, and two handlers keyed by
 * ErrorHandlerType, so that a handler can be looked up by its kind. The covering views are single
 * instances too: the EntryLayer that wraps one and the class that injects it work on the same
 * object.
 */
using Autofac;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>Binds the error service, its handlers, their tables and their screens.</summary>
public sealed class ErrorsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ErrorService>().As<IErrorService>().SingleInstance();
        builder.RegisterInstance(ErrorOptions.ErrorHandlerMapping);
        builder.RegisterInstance(ErrorOptions.ErrorCodeMapping);
        builder.RegisterInstance(ErrorOptions.ErrorPopupMapping);
        builder.RegisterType<GenericErrorHandler>().Keyed<IErrorHandler>(ErrorHandlerType.Generic).SingleInstance();
        // GenericErrorPopupLocationLoader asks for the concrete class to report opening and
        // closing. As one registration with a single instance, it reaches the very handler that is
        // found by key.
        builder.RegisterType<PopupErrorHandler>().AsSelf().Keyed<IErrorHandler>(ErrorHandlerType.Popup).SingleInstance();

        builder.RegisterType<NetworkErrorScreenViewModel>().AsSelf().As<INetworkErrorScreen>().SingleInstance();
        builder.Register(services => new EntryLayer(services.Resolve<NetworkErrorScreenViewModel>(), 100));
        builder.RegisterType<UnableNotice>().AsSelf().As<IUnableNotice>().SingleInstance();
        builder.Register(services => new EntryLayer(services.Resolve<UnableNotice>(), 95));
        builder.RegisterType<ErrorScreenViewModel>().SingleInstance();
        builder.Register(services => new EntryLayer(services.Resolve<ErrorScreenViewModel>(), 200));
        builder.RegisterPopup(GenericErrorPopup.Name, GenericErrorPopup.Build, GenericErrorPopup.Route);
    }
}
