namespace Fieldmark.Client.Kit.Audio;

/// <summary>The music of the menus. Every screen that wants it starts it; it goes on from one to the next.</summary>
public interface IMusicService
{
    void StartMenuMusic();

    void StopMenuMusic();
}
