/*
 * Hands the clipboard, the screen saver and the opening of addresses to SDL, holding the same lock
 * that the window takes when it is made and disposed of.
 */
using static SDL.SDL3;

namespace Fieldmark.Engine.Platform;

/// <summary>The machine behind a window: the clipboard and the browser that other programs share.</summary>
public sealed class DesktopDevice : Device
{
    public override string Clipboard
    {
        get { lock (Sdl.Gate) return SDL_GetClipboardText() ?? ""; }
        set { lock (Sdl.Gate) SDL_SetClipboardText(value); }
    }

    public override bool KeepsAwake
    {
        get => base.KeepsAwake;
        set
        {
            // The base keeps the value for the getter; SDL is only told of it.
            base.KeepsAwake = value;
            lock (Sdl.Gate)
            {
                if (value)
                    SDL_DisableScreenSaver();
                else
                    SDL_EnableScreenSaver();
            }
        }
    }

    protected override bool Open(Uri address)
    {
        lock (Sdl.Gate)
            return SDL_OpenURL(address.AbsoluteUri);
    }
}
