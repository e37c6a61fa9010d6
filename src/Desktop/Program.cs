/*
 * Starts the game, or a single test scene, and either plays it in a window or saves one picture of
 * it. The arguments come first: whether they name a scene decides if there is a household, and
 * with it what Open builds. Play and SavePicture both go through Open and return the exit code.
 * Known failures of starting travel up to the catch clauses, which print one sentence and return
 * 1, while unreadable arguments return 2. The household is disposed last, after the game, runtime
 * and window that the two methods own.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Fieldmark.Backend;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Desktop;
using Fieldmark.Engine;
using Fieldmark.Engine.Platform;
using Fieldmark.Game.App;
using Fieldmark.Game.App.Entry;
using SkiaSharp;

Arguments arguments;
try
{
    // Asked before parsing, so that help is given even beside arguments that Parse would refuse.
    if (args.Any(static arg => arg is "--help" or "-h"))
    {
        Console.WriteLine(Arguments.Usage);
        return 0;
    }
    arguments = Arguments.Parse(args);
}
catch (FormatException e)
{
    Console.Error.WriteLine($"{e.Message}\n{Arguments.Usage}");
    return 2;
}

var log = new EngineLogger { IsVerbose = arguments.Log };
if (arguments.Scene == null)
    WarmUp.Begin(log);
Household? household = null;
try
{
    // Only the exception matters: in .NET's invariant mode this throws CultureNotFoundException,
    // before a window is opened.
    CultureInfo.GetCultureInfo("en");
    if (arguments.Scene == null)
        household = new Household(arguments, log);
    return arguments.Picture == null ? Play() : SavePicture(arguments.Picture);
}
catch (Exception e) when (e is NoWindowException or TimeoutException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
catch (CultureNotFoundException)
{
    Console.Error.WriteLine("Fieldmark can't begin: .NET was told to do without languages, by DOTNET_SYSTEM_GLOBALIZATION_INVARIANT.");
    return 1;
}
catch (ClientException e)
{
    Console.Error.WriteLine($"Fieldmark can't begin: {e.Reason}");
    return 1;
}
catch (Exception e) when (e.GetBaseException() is DamagedContentException damage)
{
    Console.Error.WriteLine($"Fieldmark can't begin: {damage.Message}");
    return 1;
}
// Later a player is told in the game, and can make room. Nobody looks at the game behind a picture.
catch (Exception e) when (e is IOException or UnauthorizedAccessException
    && (arguments.Picture != null || household is not { FindingFolder.IsCompletedSuccessfully: true }))
{
    Console.Error.WriteLine($"Fieldmark can't begin: {e.Message}");
    return 1;
}
finally
{
    household?.Dispose();
}

int Play()
{
    using var window = new GameWindow("Fieldmark");
    window.Show(Splash.Draw);
    using (var icon = Splash.DrawIcon(128))
        window.SetIcon(icon);
    using var runtime = new Runtime(AwakeTime.Provider, log) { Device = new DesktopDevice() };
    // Ctrl+C and the end of the terminal or of the desktop's session end the game as its window does, with everything saved.
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using var ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
    runtime.Log.Info("The window is open.");
    LocalGame? game = null;
    try
    {
        // The window shows the splash already, so there is nothing to wait for but the player's folder.
        var booting = new BootLoader(async () =>
        {
            // A failed search is rethrown here and fails the boot. FindingFolder has not succeeded
            // then, so the clause for file errors above reports it.
            if (household != null)
                await household.FindingFolder;
            game = await Open(runtime);
        }) { Delay = 0 }.Boot(runtime);
        if (!window.ShowUntil(booting, runtime, Splash.Draw))
            return 0;
        // Rethrows a failure of booting with its own type, not wrapped in an AggregateException,
        // so that the catch clauses above recognise it.
        booting.GetAwaiter().GetResult();
        runtime.Sounds.Open();
        window.Run(runtime);
        return 0;
    }
    finally
    {
        // Comes before the runtime and window are disposed, as their usings end with the method.
        // The game is null for a test scene, or if opening didn't get that far.
        game?.Dispose();
    }

    void End(PosixSignalContext signal)
    {
        // Without this the signal's default action would end the process, and no finally block or
        // using would run.
        signal.Cancel = true;
        runtime.Quit();
    }
}

async Task<LocalGame?> Open(Runtime runtime)
{
    runtime.Stage.Surround = new StageSurround().Draw;
    runtime.Sounds.Events = SoundSet.Events;
    if (household != null)
        return new LocalGame(runtime, household, arguments, log);
    // Having no household means that a scene was named, so Scene isn't null from here on.
    await runtime.Texts.Initialise();
    runtime.Scenes.Load(arguments.Scene!, TestScenes.All[arguments.Scene!]());
    return null;
}

int SavePicture(string file)
{
    GameWindow.UseNoScreen();
    using var window = new GameWindow("Fieldmark", new SKSizeI((int)Stage.Width, (int)Stage.Height));
    // What fails here ends the program with its sentence.
    household?.Join().GetAwaiter().GetResult();
    using var runtime = new Runtime(log: log);
    var opening = Open(runtime);
    // Nothing else drives the runtime yet, so blocking on the task at once could leave it waiting
    // for a step that never comes.
    while (!opening.IsCompleted)
        runtime.Step(0);
    using var game = opening.GetAwaiter().GetResult();
    using var picture = window.Picture(runtime, arguments.Seconds, game == null ? null : () => game.HasArrived);
    log.Info($"The picture shows {runtime.Scenes.Active?.Name}.");
    using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
    try
    {
        // GetFullPath gives a bare name such as a.png a folder too; otherwise the folder would be
        // an empty string, which CreateDirectory refuses.
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            Directory.CreateDirectory(folder);
        using var output = File.Create(file);
        data.SaveTo(output);
        return 0;
    }
    catch (Exception e) when (e is IOException or UnauthorizedAccessException)
    {
        // Caught here, because the outer clause would report it as a failure to begin.
        Console.Error.WriteLine($"The picture could not be saved: {e.Message}");
        return 1;
    }
}
