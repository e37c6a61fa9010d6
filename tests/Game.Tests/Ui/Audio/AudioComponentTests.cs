/*
 * Checks which sounds the controls, popups, drags and menus post, and in which order. The
 * constructor gives the runtime its sound events and writes the name of each posted sound into a
 * list, which the tests compare as a whole. Input helpers step the runtime by one short frame, so
 * a sound that came a frame late would be missing.
 */
using Fieldmark.Client.Kit;
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Engine;
using Fieldmark.Engine.Dragging;
using Fieldmark.Game.Match;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui.Audio;

public sealed class AudioComponentTests : IDisposable
{
    readonly Runtime _runtime = new();
    readonly List<string> _heard = [];

    public AudioComponentTests()
    {
        // The events are set before a scene is loaded, so that components find their sounds by
        // name.
        _runtime.Sounds.Events = SoundSet.Events;
        _runtime.Sounds.Posted += (sound, _) => _heard.Add(sound.Name);
    }

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void A_button_is_heard_in_the_frame_of_its_press_unless_it_is_off()
    {
        var button = Controls.CloseButton().At(100, 100, 84, 84);
        Load(new SceneObject("root", button));
        Press(140, 140);
        Assert.Equal(["UI_BTN_PRESS"], _heard);
        Release(140, 140);
        Assert.Equal(["UI_BTN_PRESS", "UI_BTN_BACK_RELEASE"], _heard);

        // The count stays at two, as neither the press nor the release of a disabled button is
        // heard.
        button.Interactable = false;
        Press(140, 140);
        Release(140, 140);
        Assert.Equal(2, _heard.Count);
    }

    /// <summary>
    /// A click without a pointer has no press sound. The release must be heard even though the
    /// handler destroys the button during that click.
    /// </summary>
    [Fact]
    public void A_button_is_heard_that_a_key_clicks_or_that_goes_with_its_click()
    {
        var button = Controls.CloseButton().At(100, 100, 84, 84);
        Load(new SceneObject("root", button));
        button.Clicked += button.Object.Destroy;
        button.Click();
        Assert.Equal(["UI_BTN_BACK_RELEASE"], _heard);
    }

    [Fact]
    public void A_popup_is_heard_when_it_comes_and_when_it_goes()
    {
        var popup = new SceneObject("popup").And(new PopupAudio());
        Load(new SceneObject("root", popup));
        // No frame follows, so the closing sound has to come with the destruction itself.
        popup.Destroy();
        Assert.Equal(["POPUP_OPEN", "POPUP_CLOSE"], _heard);
    }

    [Fact]
    public void A_drag_is_heard_each_time_that_it_leaves_its_card()
    {
        var audio = new DragAudio { TapAudioEvent = "UI_CARD_TAP", DragAudioEvent = "UI_CARD_MOVE", ReleaseAudioEvent = "UI_CARD_RELEASE" };
        var card = new SceneObject("card").And(new DraggableElement()).And(audio).Blocking().At(100, 100, 200, 200);
        Load(new SceneObject("root", card));
        Press(200, 200);
        Move(250, 250);
        // The card reaches from 100 to 300, so a move to 250 stays inside and is silent.
        Assert.Equal(["UI_CARD_TAP"], _heard);
        Move(600, 600);
        Move(700, 700);
        Move(200, 200);
        Move(600, 600);
        Release(600, 600);
        // The move to 700 adds nothing, as the drag is already outside. Coming back to 200 arms
        // the sound again, and the next exit is heard.
        Assert.Equal(["UI_CARD_TAP", "UI_CARD_MOVE", "UI_CARD_MOVE", "UI_CARD_RELEASE"], _heard);
    }

    /// <summary>
    /// The game has a runtime of its own, so its sounds need a second subscription. A repeated
    /// start and a stop without music post nothing.
    /// </summary>
    [Fact]
    public void The_menus_share_one_music()
    {
        using var game = new TestGame();
        game.Runtime.Sounds.Posted += (sound, _) => _heard.Add(sound.Name);
        var music = game.Get<IMusicService>();
        music.StopMenuMusic();
        music.StartMenuMusic();
        music.StartMenuMusic();
        music.StopMenuMusic();
        music.StopMenuMusic();
        Assert.Equal(["MENUMUSIC", "STOP_MENUMUSIC"], _heard);
    }

    [Fact]
    public void An_animation_names_its_sound_in_any_case()
    {
        var handler = new AnimationAudioHandler();
        Load(new SceneObject("root").And(handler));
        handler.PlayAudioFromAnimationEvent("vfx_CameraFlash");
        Assert.Equal(["VFX_CAMERAFLASH"], _heard);
    }

    /// <summary>
    /// The frame after loading lets the scene settle before the first input.
    /// </summary>
    void Load(SceneObject root)
    {
        _runtime.Scenes.Load("test", root);
        _runtime.Step(0.01);
    }

    /// <summary>
    /// Presses, moves and releases use the same pointer, 0, so they join into one gesture.
    /// </summary>
    void Press(float x, float y)
    {
        _runtime.Input.Press(0, new SKPoint(x, y));
        _runtime.Step(0.01);
    }

    void Move(float x, float y)
    {
        _runtime.Input.Move(0, new SKPoint(x, y));
        _runtime.Step(0.01);
    }

    void Release(float x, float y)
    {
        _runtime.Input.Release(0, new SKPoint(x, y));
        _runtime.Step(0.01);
    }
}
