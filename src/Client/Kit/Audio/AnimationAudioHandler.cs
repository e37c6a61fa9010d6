namespace Fieldmark.Client.Kit.Audio;

/// <summary>Plays the sounds that an animation names.</summary>
public sealed class AnimationAudioHandler : Component
{
    public void PlayAudioFromAnimationEvent(string audioName) => this.PostSound(audioName);
}
