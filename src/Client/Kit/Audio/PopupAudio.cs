using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Kit.Audio;

/// <summary>Lets a popup be heard when it opens and when it closes.</summary>
public sealed class PopupAudio : Component
{
    public SoundId? PopupOpenAudioEvent { get; set; } = AudioIds.EVENTS.POPUP_OPEN;

    public SoundId? PopupCloseAudioEvent { get; set; } = AudioIds.EVENTS.POPUP_CLOSE;

    protected override void OnEnable() => this.PostSound(PopupOpenAudioEvent);

    protected override void OnDisable() => this.PostSound(PopupCloseAudioEvent);
}
