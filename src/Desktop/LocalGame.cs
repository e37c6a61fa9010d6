using System.Reactive;
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Backend;
using Fieldmark.Backend.Storage;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Platform.Notifications;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Fieldmark.Game.App;
using ErrorCodes = Fieldmark.Client.Errors.ErrorCodes;

namespace Fieldmark.Desktop;

/// <summary>The game, joined to its household's backend and led to the screen that was asked for.</summary>
sealed class LocalGame : IDisposable
{
    const string Home = "/frontend";

    readonly Runtime _runtime;
    readonly GameClient _client;
    readonly string? _route;

    /// <summary>Nothing on this device opens an account, or it has never had one.</summary>
    readonly bool _isNew;

    readonly TaskCompletionSource _isReady = new();
    bool _isAtHome, _isBusy, _hasStood;

    public LocalGame(Runtime runtime, Household household, Arguments arguments, EngineLogger log)
    {
        (_runtime, _route) = (runtime, arguments.Route);
        var player = household.Guest;
        _isNew = LocalGameDataService.IsNewIn(household.Folder);
        _client = new GameClient(runtime, new GameOptions
        {
            DataFolder = household.Folder,
            OwnCluster = arguments.Backend == null ? "local" : null,
            Ready = _isReady.Task,
            CheckBackend = household.CheckBackend,
            // Whoever asks for a screen or for a rich player wants to get there.
            BeginAtOnce = arguments.Picture != null || arguments.Route != null || player == "rich",
            SkipTutorial = player == "rich",
            Log = arguments.Log,
            SplashTimeSeconds = arguments is { Route: null, Picture: null } ? 3 : 0,
        }, services =>
        {
            // Only this machine's own player has to do with its keyring and its notifications.
            if (player != null)
                services.Register(context => context.Resolve<FileKeyStore>()).As<IKeyStore>();
            else if (OperatingSystem.IsLinux())
                services.RegisterType<LinuxNotifier>().As<IDesktopNotifier>().SingleInstance();
        });
        _client.Get<ISceneNavigator>().IsBusy.Subscribe(isBusy =>
        {
            if (_isAtHome && _isBusy && !isBusy && !_hasStood)
            {
                _hasStood = true;
                runtime.Log.Info("The home screen is there.");
            }
            _isBusy = isBusy;
        });
        _client.Get<IConfigService>().GetConfig<GlobalConfiguration>("/")
            .Subscribe(global => log.IsVerbose = arguments.Log || global.IsDebugEnabled);
        _client.Get<INavigationService>().OnLocationChanged += Follow;
        Join(household);
    }

    /// <summary>The screen that was asked for stands. A search is only the way to its match.</summary>
    public bool HasArrived => _isAtHome && !_isBusy && _runtime.Scenes.Active?.Name != "Matchmaking";

    /// <summary>Every screen needs what the way home loads, so the one that was asked for opens from there.</summary>
    void Follow(Uri url, Parameters? parameters)
    {
        if (_isAtHome || url.AbsolutePath.TrimEnd('/') != Home)
            return;
        _isAtHome = true;
        if (_route != null && _route != Home)
            _runtime.MainThread.Post(() => _client.Get<INavigationService>().PushState(_route));
    }

    /// <summary>The splash stays until the backend is there too.</summary>
    async void Join(Household household)
    {
        for (BackendAddress? address = null; address == null;)
            try
            {
                address = await household.Join();
                _client.Override(address.Configuration);
            }
            catch (Exception e)
            {
                _runtime.Log.Error(e.Message);
                // The player may make room on the disk or have a friend start his backend, and then try again.
                await _client.Get<IErrorService>().ReportException(
                    e is IOException ? new ClientException(ErrorCodes.FolderNotWritable, e.Message, e) : e);
            }
        if (household.Backend is { } own)
            await TellOfLoss(await own, household);
        else if (household.IsForgotten)
            await Tell("account_missing", "Another backend than before answers at this address.");
        _isReady.SetResult();
    }

    async Task TellOfLoss(LocalBackend backend, Household household)
    {
        if (backend.Damage == Damage.Restored)
            _ = Tell("players_restored", "The file of the players was damaged.");
        // Before a new account begins. When this device still knows one, the start misses it.
        if (_isNew && backend.Damage == Damage.Lost)
            await Tell("players_lost", "The file of the players was damaged.");
        if (_isNew && backend.HadAccounts && !await household.IsPlayedElsewhere())
            await Tell("saved_data_missing", "The backend has accounts, and nothing here opens them.");
    }

    IObservable<Unit> Tell(string code, string what) => _client.Get<IErrorService>().ReportException(new ClientException(code, what));

    public void Dispose() => _client.Dispose();
}
