using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Platform;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Errors;
using Fieldmark.Game.Collection;
using Fieldmark.Game.Frontend;
using Fieldmark.Game.Match;
using Fieldmark.Game.Rewards;
using Fieldmark.Game.Store;
using Fieldmark.Game.Trading;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Game.App.Entry;

/// <summary>The root of the composition: binds every service at once, and sets going what must run before the first screen.</summary>
public sealed class EntryInstaller(Runtime runtime, GameOptions options) : Component
{
    /// <summary>Known from the beginning: services that come with the installation already go by them.</summary>
    readonly BehaviorSubject<string[]> _configOverrides = new(options.ConfigOverrides);

    readonly BehaviorSubject<bool> _enableLogging = new(true);
    readonly CompositeDisposable _disposables = [];
    IConfigService _config = null!;
    IAssetDownloadService _downloads = null!;
    IAssetCache[] _assetCaches = [];

    /// <summary>What was downloaded stands before what came with the game.</summary>
    void Initialise(IConfigService config, IAssetDownloadService downloads, FileAssetCache downloaded, WebRequestAssetCache packaged) =>
        (_config, _downloads, _assetCaches) = (config, downloads, [downloaded, packaged]);

    /// <summary>Binds the services; none is asked for yet.</summary>
    /// <param name="replace">Binds over them; the last binding of a contract wins.</param>
    public IContainer Install(Action<ContainerBuilder> replace)
    {
        var store = new PersistentStore(options.DataFolder ?? runtime.Device.Folders.Data, runtime.Device.Folders.Content);
        Directory.CreateDirectory(store.InternalStorage);
        runtime.Sounds.Events = SoundSet.Events;

        var builder = new ContainerBuilder();
        builder.RegisterServiceMiddlewareSource(new Injector());
        builder.RegisterInstance(runtime).ExternallyOwned();
        builder.RegisterInstance(runtime.TimeProvider).ExternallyOwned();
        builder.RegisterInstance(options);
        builder.RegisterInstance(store);
        builder.RegisterInstance(_disposables);
        builder.RegisterInstance(new CheatCollection(GameClient.Floors));
        builder.Register(CreateLogger).SingleInstance();
        builder.Register(CreateConfigService).SingleInstance();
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
        replace(builder);
        return builder.Build();
    }

    /// <summary>Lays these documents over all others of the configuration, the last one on top, in place of the earlier ones.</summary>
    public void Override(string[] documents) => _configOverrides.OnNext(documents);

    protected override void Awake()
    {
        _disposables.Add(_config.GetConfig<GlobalConfiguration>("/")
            .Subscribe(global => _enableLogging.OnNext(global.IsDebugEnabled || options.Log)));
        foreach (var cache in _assetCaches)
            cache.Initialise();
        _downloads.Initialise(_assetCaches);
    }

    /// <summary>The one logger of the game. It can be switched off, but failures are always worth a line.</summary>
    IGameLogger CreateLogger(IComponentContext context)
    {
        var logger = new SwitchableLogger { Failures = runtime.Log };
        _disposables.Add(_enableLogging.Subscribe(isEnabled => logger.Logger = isEnabled ? runtime.Log : null));
        return logger;
    }

    /// <summary>
    /// Merges the configuration from its layers, lowest first: "config.json" of the game's content, the providers by their weight, and
    /// the overrides. Every change merges them anew.
    /// </summary>
    IConfigService CreateConfigService(IComponentContext context)
    {
        var services = context.Resolve<ILifetimeScope>();
        var logger = context.Resolve<IGameLogger>();
        var packaged = Content.Read(
            Path.Join(context.Resolve<PersistentStore>().InternalStreamingAssets, "config.json"), JSONConfig.Parse);
        var overrides = _configOverrides.SelectMany(texts => Try(() => texts.Select(JSONConfig.Parse).ToArray()));
        var layers = Observable.Defer(() => services.Resolve<IEnumerable<IConfigProvider>>()
            .OrderBy(provider => provider.ConfigurationWeight)
            .Select(provider => provider.Configuration)
            .Prepend(Observable.Return<JToken?>(packaged))
            .CombineLatest());
        return new ConfigService(logger, layers
            .CombineLatest(overrides, (layers, overrides) => layers.Concat(overrides).Where(layer => layer != null))
            .SelectMany(all => Try(() => all.Aggregate((JToken?)new JObject(), JSONConfig.Merge))));

        // What can't be read or merged leaves everything as it was.
        IObservable<T> Try<T>(Func<T> read)
        {
            try
            {
                return Observable.Return(read());
            }
            catch (Exception e) when (e is JsonException or ArgumentException)
            {
                logger.ErrorFormat("Error parsing overrides: {0}", e);
                return Observable.Empty<T>();
            }
        }
    }
}
