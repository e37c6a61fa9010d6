using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Fieldmark.Engine.Platform;
using SDL;
using static SDL.SDL3;

namespace Fieldmark.Engine.Sound;

/// <summary>The loudspeakers: asks the mixer for samples whenever it runs out of them.</summary>
sealed unsafe class SoundDevice : IDisposable
{
    readonly Mixer _mixer;
    readonly float[] _buffer = new float[4096];
    readonly GCHandle _self;
    readonly SDL_AudioStream* _stream;

    SoundDevice(Mixer mixer)
    {
        _mixer = mixer;
        _self = GCHandle.Alloc(this);
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, GCHandle.ToIntPtr(_self));
        if (_stream == null)
            _self.Free();
        else
            SDL_ResumeAudioStreamDevice(_stream);
    }

    /// <summary>None when this machine has nothing to play sounds on. May take a while; any thread will do.</summary>
    public static SoundDevice? Open(Mixer mixer)
    {
        lock (Sdl.Gate)
            if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
                return null;
        var device = new SoundDevice(mixer);
        if (device._stream != null)
            return device;
        lock (Sdl.Gate)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return null;
    }

    /// <summary>
    /// Whether the sound server has ended or the last loudspeakers were unplugged. The library then goes on asking for samples that nobody
    /// hears, and never looks for the next server.
    /// </summary>
    public static bool IsLost
    {
        get
        {
            int count;
            SDL_free(SDL_GetAudioPlaybackDevices(&count));
            return count == 0;
        }
    }

    /// <summary>
    /// Tries again with the same kind of server. With any kind it could take the loudspeakers for itself, and so from the server that is
    /// just starting.
    /// </summary>
    public SoundDevice? Reopen()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver());
        Dispose();
        return Open(_mixer);
    }

    public bool IsPaused
    {
        set => _ = value ? SDL_PauseAudioStreamDevice(_stream) : SDL_ResumeAudioStreamDevice(_stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint self, SDL_AudioStream* stream, int wanted, int total)
    {
        var device = (SoundDevice)GCHandle.FromIntPtr(self).Target!;
        for (var left = wanted / sizeof(float) + 1 & ~1; left > 0; left -= device._buffer.Length)
        {
            var part = device._buffer.AsSpan(0, Math.Min(left, device._buffer.Length));
            device._mixer.Mix(part);
            fixed (float* samples = part)
                SDL_PutAudioStreamData(stream, (nint)samples, part.Length * sizeof(float));
        }
    }

    public void Dispose()
    {
        // Ends the device's thread first, so that nobody asks for samples any more.
        SDL_DestroyAudioStream(_stream);
        _self.Free();
        lock (Sdl.Gate)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
