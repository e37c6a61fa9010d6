using Autofac;
using Fieldmark.Engine;
using Fieldmark.Game.App.Configuration;
using Fieldmark.Game.App.Data;
using Fieldmark.Game.App.Entry;
using Fieldmark.Game.Collection;
using Fieldmark.Game.Errors;
using Fieldmark.Game.Frontend;
using Fieldmark.Game.LiveAssets;
using Fieldmark.Game.Match;
using Fieldmark.Game.Navigation;
using Fieldmark.Game.Network;
using Fieldmark.Game.Platform;
using Fieldmark.Game.PlayerState;
using Fieldmark.Game.Store;
using Fieldmark.Game.Trading;
using Fieldmark.Game.Ui;

namespace Fieldmark.Game.App;

/// <summary>One running client: all services, composed here, and the scenes that they drive. Whoever made the runtime steps it.</summary>
public sealed class GameClient : IDisposable
{
    readonly IContainer _services;

    /// <param name="replace">Binds over the game's own services; the last binding of a contract wins.</param>
    public GameClient(Runtime runtime, GameOptions options, Action<ContainerBuilder>? replace = null)
    {
        var store = new PersistentStore(options.DataFolder ?? runtime.Device.Folders.Data, runtime.Device.Folders.Content);
        Directory.CreateDirectory(store.InternalStorage);
        var logger = new SwitchableLogger(runtime.Log);
        runtime.Sounds.Events = SoundSet.Events;

        var builder = new ContainerBuilder();
        builder.RegisterServiceMiddlewareSource(new Injector());
        builder.RegisterInstance(runtime).ExternallyOwned();
        builder.RegisterInstance(runtime.TimeProvider).ExternallyOwned();
        builder.RegisterInstance(options);
        builder.RegisterInstance(store);
        builder.RegisterInstance<IGameLogger>(logger);
        // The order counts only where several bindings share a contract, as the layers of the configuration do.
        builder.RegisterModule<ErrorsModule>();
        builder.RegisterModule<NetworkModule>();
        builder.RegisterModule<LiveAssetsModule>();
        builder.RegisterModule<PlayerStateModule>();
        builder.RegisterModule<PlatformModule>();
        builder.RegisterModule<UiModule>();
        builder.RegisterModule<MatchModule>();
        builder.RegisterModule<FrontendModule>();
        builder.RegisterModule<CollectionModule>();
        builder.RegisterModule<StoreModule>();
        builder.RegisterModule<TradingModule>();
        builder.RegisterModule<NavigationModule>();
        builder.RegisterModule<AppModule>();
        replace?.Invoke(builder);
        _services = builder.Build();

        var configuration = _services.Resolve<ConfigService>();
        configuration.GetConfig<GlobalConfiguration>("/").Subscribe(global => logger.Logger = global.IsDebugEnabled ? runtime.Log : null);
        _services.Resolve<EntryScene>().Load(_services.Resolve<SceneLoader>());
    }

    public T Get<T>() where T : notnull => _services.Resolve<T>();

    public void Dispose() => _services.Dispose();
}
