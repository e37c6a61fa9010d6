using Autofac;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Binds delivery and loading of live art and data.</summary>
public sealed class LiveAssetsModule : Module
{
    /// <summary>Opens the caches: what was downloaded stands before what came with the game.</summary>
    public static void Begin(IComponentContext services)
    {
        IAssetCache[] caches = [services.Resolve<FileAssetCache>(), services.Resolve<WebRequestAssetCache>()];
        foreach (var cache in caches)
            cache.Initialise();
        services.Resolve<IAssetDownloadService>().Initialise(caches);
    }

    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<FileAssetCache>().SingleInstance();
        builder.RegisterType<WebRequestAssetCache>().SingleInstance();
        builder.RegisterType<AssetDownloadService>().As<IAssetDownloadService>().SingleInstance();
        builder.RegisterType<AssetLoaderOptions>().As<IBaseAssetLoaderOptions<AssetType>>().SingleInstance();
        builder.RegisterType<AssetLoaderService>().As<IBaseAssetLoaderService<AssetType>>().SingleInstance();
    }
}
