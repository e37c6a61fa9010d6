/*
 * Registers the live asset caches, download service and loaders with Autofac, each as one shared
 * instance, so that whoever resolves them works on the same lists of files.
 */
using Autofac;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Binds delivery and loading of live art and data.</summary>
public sealed class LiveAssetsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Without As, both caches resolve by their concrete types, not as IAssetCache; this one is
        // disposed together with the container.
        builder.RegisterType<FileAssetCache>().SingleInstance();
        builder.RegisterType<WebRequestAssetCache>().SingleInstance();
        builder.RegisterType<AssetDownloadService>().As<IAssetDownloadService>().SingleInstance();
        builder.RegisterType<AssetLoaderOptions>().As<IBaseAssetLoaderOptions<AssetType>>().SingleInstance();
        builder.RegisterType<AssetLoaderService>().As<IBaseAssetLoaderService<AssetType>>().SingleInstance();
    }
}
