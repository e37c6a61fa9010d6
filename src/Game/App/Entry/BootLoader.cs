namespace Fieldmark.Game.App.Entry;

/// <summary>All that the boot scene does: it puts the entry scene, which stays for the whole run, in the place of everything else.</summary>
public sealed class BootLoader(Func<Task> entryScene) : Component
{
    readonly TaskCompletionSource _loading = new();

    /// <summary>Seconds for which what is on the stage goes on.</summary>
    public double Delay { get; init; } = 0.1;

    /// <summary>Loads the boot scene. Ends when the entry scene is there, or with the reason why it isn't.</summary>
    public Task Boot(Runtime runtime)
    {
        runtime.Scenes.Load("Boot", Object);
        return _loading.Task;
    }

    protected override async void Start()
    {
        try
        {
            if (Delay > 0)
                await Runtime.Frames.Delay(Delay);
            var boot = Object.Scene!;
            foreach (var other in Runtime.Scenes.Reverse().Where(scene => scene != boot).ToArray())
                Runtime.Scenes.Unload(other);
            await entryScene();
            Runtime.Scenes.Unload(boot);
            _loading.SetResult();
        }
        catch (Exception e)
        {
            _loading.SetException(e);
        }
    }
}
