using System.Reflection;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Platform;
using Fieldmark.Client.Platform.Cheats;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui;
using Fieldmark.Game.App.Entry;
using Fieldmark.Game.Collection;
using Fieldmark.Game.Frontend;
using Fieldmark.Game.Match;
using Fieldmark.Game.Rewards;
using Fieldmark.Game.Store;
using Fieldmark.Game.Trading;

namespace Fieldmark.Game.App;

/// <summary>One running client: all services, composed here, and the scenes that they drive. Whoever made the runtime steps it.</summary>
public sealed class GameClient : IDisposable
{
    readonly Runtime _runtime;
    readonly Action<ContainerBuilder>? _replace;
    GameOptions _options;
    IContainer _services;
    bool _isRestarting;

    /// <param name="replace">Binds over the game's own services; the last binding of a contract wins.</param>
    public GameClient(Runtime runtime, GameOptions options, Action<ContainerBuilder>? replace = null)
    {
        (_runtime, _options, _replace) = (runtime, options, replace);
        _services = Begin();
    }

    /// <summary>The client's two assemblies, for whoever looks for marked methods.</summary>
    public static IReadOnlyList<Assembly> Floors { get; } = [typeof(Injector).Assembly, typeof(GameClient).Assembly];

    public T Get<T>() where T : notnull => _services.Resolve<T>();

    /// <summary>Lays these documents over all others of the configuration, in place of the earlier ones.</summary>
    public void Override(params string[] documents)
    {
        _options = _options with { ConfigOverrides = documents };
        Get<ConfigService>().Override(documents);
    }

    /// <summary>Begins anew, as if the game had been closed and opened: only what is saved stays.</summary>
    public async void Restart()
    {
        if (_isRestarting)
            return;
        _isRestarting = true;
        try
        {
            // Whoever asks for it is a part of what ends.
            await _runtime.Frames.Next();
            Get<IMusicService>().StopMenuMusic();
            for (var i = _runtime.Scenes.Count - 1; i >= 0; i--)
                _runtime.Scenes.Unload(_runtime.Scenes[i]);
            _services.Dispose();
            // What was changed a moment ago must be in the files before they are read again.
            await _runtime.Frames.Until(() => _runtime.Saves.AreDone);
            GC.Collect();
            _services = Begin();
        }
        catch (Exception e)
        {
            // Without services there is nothing to go on with.
            _runtime.Log.Exception(e);
            _runtime.Quit();
        }
        _isRestarting = false;
    }

    public void Dispose() => _services.Dispose();

    IContainer Begin()
    {
        var store = new PersistentStore(_options.DataFolder ?? _runtime.Device.Folders.Data, _runtime.Device.Folders.Content);
        Directory.CreateDirectory(store.InternalStorage);
        var logger = new SwitchableLogger(_runtime.Log);
        _runtime.Sounds.Events = SoundSet.Events;

        var builder = new ContainerBuilder();
        builder.RegisterServiceMiddlewareSource(new Injector());
        builder.RegisterInstance(this).ExternallyOwned();
        builder.RegisterInstance(_runtime).ExternallyOwned();
        builder.RegisterInstance(_runtime.TimeProvider).ExternallyOwned();
        builder.RegisterInstance(_options);
        builder.RegisterInstance(store);
        builder.RegisterInstance(new CheatCollection(Floors));
        builder.RegisterInstance<IGameLogger>(logger);
        // The order counts only where several bindings share a contract, as the layers of the configuration do.
        builder.RegisterModule<CoreModule>();
        builder.RegisterModule<ErrorsModule>();
        builder.RegisterModule<NetworkModule>();
        builder.RegisterModule<LiveAssetsModule>();
        builder.RegisterModule<PlayerStateModule>();
        builder.RegisterModule<MatchStateModule>();
        builder.RegisterModule<PlatformModule>();
        builder.RegisterModule<UiModule>();
        builder.RegisterModule<MatchModule>();
        builder.RegisterModule<FrontendModule>();
        builder.RegisterModule<CollectionModule>();
        builder.RegisterModule<StoreModule>();
        builder.RegisterModule<RewardsModule>();
        builder.RegisterModule<TradingModule>();
        builder.RegisterModule<NavigationModule>();
        builder.RegisterModule<AppModule>();
        _replace?.Invoke(builder);
        var services = builder.Build();
        LiveAssetsModule.Begin(services);

        services.Resolve<ConfigService>().GetConfig<GlobalConfiguration>("/")
            .Subscribe(global => logger.Logger = global.IsDebugEnabled ? _runtime.Log : null);
        services.Resolve<EntryScene>().Load(services.Resolve<SceneLoader>(), services.Resolve<IEnumerable<EntryLayer>>(), _options);
        return services;
    }
}
