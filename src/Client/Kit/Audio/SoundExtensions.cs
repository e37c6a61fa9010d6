using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Kit.Audio;

public static class SoundExtensions
{
    /// <summary>Posts a sound on the component's object. Components leave the sounds they don't have empty.</summary>
    public static void PostSound(this Component component, SoundId? sound)
    {
        if (sound is { } id)
            component.Runtime.Sounds.Post(id, component.Object);
    }
}
