namespace Fieldmark.Client.Ui.Audio;

/// <summary>Starts the menu music once, however often it is asked for, until it is stopped.</summary>
public sealed class MusicService : IMusicService
{
    Runtime _runtime = null!;
    bool _musicPlaying;

    void Initialise(Runtime runtime) => _runtime = runtime;

    public void StartMenuMusic() => Set(true, AudioIds.EVENTS.MENUMUSIC);

    public void StopMenuMusic() => Set(false, AudioIds.EVENTS.STOP_MENUMUSIC);

    void Set(bool playing, uint sound)
    {
        if (_musicPlaying == playing)
            return;
        _musicPlaying = playing;
        _runtime.Sounds.Post(sound);
    }
}
