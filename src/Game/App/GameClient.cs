using System.Reflection;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.App.Entry;

namespace Fieldmark.Game.App;

/// <summary>One running client: all services, and the scenes that they drive. Whoever made the runtime steps it.</summary>
public sealed class GameClient : IDisposable
{
    readonly Runtime _runtime;
    readonly Action<ContainerBuilder>? _replace;
    GameOptions _options;
    EntryInstaller _installer = null!;
    IContainer _services = null!;
    bool _isRestarting;

    /// <param name="replace">Binds over the game's own services; the last binding of a contract wins.</param>
    public GameClient(Runtime runtime, GameOptions options, Action<ContainerBuilder>? replace = null)
    {
        (_runtime, _options, _replace) = (runtime, options, replace);
        LoadEntryScene();
    }

    /// <summary>The client's two assemblies, for whoever looks for marked methods.</summary>
    public static IReadOnlyList<Assembly> Floors { get; } = [typeof(Injector).Assembly, typeof(GameClient).Assembly];

    public T Get<T>() where T : notnull => _services.Resolve<T>();

    /// <summary>Lays these documents over all others of the configuration, in place of the earlier ones.</summary>
    public void Override(params string[] documents)
    {
        _options = _options with { ConfigOverrides = documents };
        _installer.Override(documents);
    }

    /// <summary>Begins anew, as if the game had been closed and opened: only what is saved stays.</summary>
    public async void Restart()
    {
        if (_isRestarting)
            return;
        _isRestarting = true;
        try
        {
            Get<IMusicService>().StopMenuMusic();
            await new BootLoader(async () =>
            {
                _services.Dispose();
                // What was changed a moment ago must be in the files before they are read again.
                await _runtime.Frames.Until(() => _runtime.Saves.AreDone);
                GC.Collect();
                LoadEntryScene();
            }).Boot(_runtime);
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

    void LoadEntryScene()
    {
        _installer = new EntryInstaller(_runtime, _options);
        _services = _installer.Install(builder =>
        {
            builder.RegisterInstance(this).ExternallyOwned();
            _replace?.Invoke(builder);
        });
        Get<EntryScene>().Load(_installer, Get<SceneLoader>(), Get<IEnumerable<EntryLayer>>(), _options);
    }
}
