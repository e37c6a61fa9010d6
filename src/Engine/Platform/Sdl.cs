using System.Collections.Concurrent;
using SDL;
using static SDL.SDL3;

namespace Fieldmark.Engine.Platform;

/// <summary>
/// The one place where the process talks to its display. Games on several threads share it: windows and contexts are made and
/// ended, and events fetched, under one lock, since two threads doing so at once bring the process down.
/// </summary>
static unsafe class Sdl
{
    public static readonly Lock Gate = new();

    static readonly AutoResetEvent Alarm = new(false);
    static readonly Dictionary<SDL_WindowID, ConcurrentQueue<WindowEvent>> Queues = [];
    static bool _hasStarted, _hasInput;

    /// <summary>Call while holding the gate. What the first call starts lasts until the process ends.</summary>
    public static void Start()
    {
        if (_hasStarted)
            return;
        SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
        SDL_SetHint(SDL_HINT_APP_NAME, "Fieldmark");
        SDL_SetHint(SDL_HINT_APP_ID, "fieldmark");
        // Whether the screen may go to sleep is the system's business, unless a scene says otherwise.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new NoWindowException($"Fieldmark found no screen to open its window on ({SDL_GetError()}).");
        (_hasStarted, _hasInput) = (true, SDL_GetCurrentVideoDriver() != "offscreen");
    }

    public static ConcurrentQueue<WindowEvent> Listen(SDL_WindowID window) => Queues[window] = new ConcurrentQueue<WindowEvent>();

    public static void Forget(SDL_WindowID window) => Queues.Remove(window);

    /// <summary>Fetches what the player did and hands each event to the window it belongs to.</summary>
    public static void Pump()
    {
        lock (Gate)
        {
            SDL_Event e;
            while (SDL_PollEvent(&e))
            {
                if (e.Type == SDL_EventType.SDL_EVENT_QUIT)
                {
                    foreach (var all in Queues.Values)
                        all.Enqueue(new WindowEvent(e, null));
                    continue;
                }
                // The text lives only until the next call into the display.
                var text = e.Type == SDL_EventType.SDL_EVENT_TEXT_INPUT ? e.text.GetText() : null;
                if (Queues.TryGetValue(e.window.windowID, out var queue))
                    queue.Enqueue(new WindowEvent(e, text));
            }
        }
    }

    /// <summary>Sleeps until the display has an event, somebody calls <see cref="Wake"/>, or the time is over.</summary>
    public static void Wait(double seconds)
    {
        lock (Gate)
        {
            if (_hasInput && Queues.Count == 1)
            {
                SDL_WaitEventTimeout(null, (int)Math.Ceiling(seconds * 1000));
                return;
            }
        }
        // Without a screen the library would look for events every millisecond. Beside other games the gate has to stay free.
        Alarm.WaitOne(TimeSpan.FromSeconds(_hasInput ? Math.Min(seconds, 0.008) : seconds));
    }

    /// <summary>From any thread.</summary>
    public static void Wake()
    {
        var nothing = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_USER };
        SDL_PushEvent(&nothing);
        Alarm.Set();
    }

    internal readonly record struct WindowEvent(SDL_Event Event, string? Text);
}
