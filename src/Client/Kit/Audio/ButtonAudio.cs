using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Kit.Audio;

/// <summary>Lets a button or a switch be heard when it is pressed and when it does something. One that is off stays silent.</summary>
public sealed class ButtonAudio : Component, IPointerPress, IPointerClick
{
    Widget? _button;

    public SoundId? AudioEventOnPress { get; set; } = AudioIds.EVENTS.UI_BTN_PRESS;

    public SoundId? AudioEventOnClick { get; set; } = AudioIds.EVENTS.UI_BTN_STANDARD_RELEASE;

    public void OnPress(PointerData pointer) => Post(AudioEventOnPress);

    /// <summary>A button that is clicked may be gone a moment later, so it says so itself, also when a key has clicked it.</summary>
    public void OnClick(PointerData pointer)
    {
        if (_button is not Engine.Widgets.Button)
            Post(AudioEventOnClick);
    }

    protected override void Awake()
    {
        _button = Object.Get<Widget>();
        if (_button is Button button)
            button.Clicking += () => Post(AudioEventOnClick);
    }

    void Post(SoundId? sound)
    {
        if (_button is { CanBeUsed: true })
            this.PostSound(sound);
    }
}
