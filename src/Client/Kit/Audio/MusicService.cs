using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Kit.Audio;

/// <summary>Starts the menu music once, however often it is asked for, until it is stopped.</summary>
public sealed class MusicService : IMusicService
{
    MusicConfig _musicConfig = null!;
    Runtime _runtime = null!;
    bool _musicPlaying;

    void Initialise(MusicConfig musicConfig, Runtime runtime) => (_musicConfig, _runtime) = (musicConfig, runtime);

    public void StartMenuMusic() => Set(true, _musicConfig.MenuStartAudioEvent);

    public void StopMenuMusic() => Set(false, _musicConfig.MenuEndAudioEvent);

    void Set(bool playing, SoundId sound)
    {
        if (_musicPlaying == playing)
            return;
        _musicPlaying = playing;
        _runtime.Sounds.Post(sound);
    }
}
