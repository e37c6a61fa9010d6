using Autofac;

namespace Fieldmark.Game.Errors;

/// <summary>Binds the error service, its handlers and their tables.</summary>
public sealed class ErrorsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ErrorService>().As<IErrorService>().SingleInstance();
        builder.RegisterInstance(new ErrorHandlerMapping(new ErrorHandler()));
    }
}
