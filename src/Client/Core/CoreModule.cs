/*
 * Registers file, JSON and secret services as one shared instance each, and chooses the key store
 * by operating system while the container is being built.
 */
using Autofac;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Secrets;

namespace Fieldmark.Client.Core;

/// <summary>Binds device files and secrets.</summary>
public sealed class CoreModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<LocalFileFileIoHandler>().As<IFileIo>().SingleInstance();
        builder.RegisterType<JSONService>().As<IJSONService>().SingleInstance();
        builder.RegisterType<SecretProtection>().SingleInstance();
        // Registered only as its own class, so this line doesn't answer a request for IKeyStore.
        builder.RegisterType<FileKeyStore>().SingleInstance();
        // On other systems this adds no IKeyStore.
        if (OperatingSystem.IsWindows())
            builder.RegisterType<WindowsKeyStore>().As<IKeyStore>().SingleInstance();
        else if (OperatingSystem.IsMacOS())
            builder.RegisterType<KeychainKeyStore>().As<IKeyStore>().SingleInstance();
        else if (OperatingSystem.IsLinux())
            builder.RegisterType<SecretServiceKeyStore>().As<IKeyStore>().SingleInstance();
    }
}
