/*
 * Lays out a test board with a button for each event in SoundSet, and sliders and a switch that
 * set parameters and a state those events depend on. A click on a button posts the event by its
 * name. To hear the reveal of tier 5, say, move the tier slider there first and then click the
 * event.
 */
using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Kit.Audio;

/// <summary>Every sound of the game to listen to, with what they depend on.</summary>
static class SoundScenes
{
    [TestScene("sounds")]
    static SceneObject Board()
    {
        var buttons = new Grid { CellSize = new Vector2(330, 76), Spacing = new Vector2(13, 12), Columns = 3 }
            .And(new ContentSizeFitter { VerticalFit = FitMode.PreferredSize }).Tied(Vector2.Zero, new Vector2(1, 0));
        buttons.Object.Pivot = new Vector2(0.5f, 0);
        foreach (var sound in SoundSet.Events)
            buttons.Children(ButtonFor(sound));
        return Page(
            Plain("Sounds", Letters.Dela(64)).At(32, 40, 600, 88),
            Plain("Card tier").At(32, 150, 200, 60), Follow(1, 12, "ITEMTIER", 9).At(230, 150, 290, 60),
            Plain("Card spin").At(560, 150, 200, 60), Follow(0, 100, "CARDSPIN", 60).At(750, 150, 290, 60),
            Plain("Near a goal").At(32, 230, 200, 60), CrowdSwitch().At(230, 230, 108, 60),
            Plain("Volume").At(560, 230, 200, 60), Follow(0, 100, "MASTER_VOLUME", 100).At(750, 230, 290, 60),
            new ScrollView { Content = buttons }.And(new Mask()).Blocking().At(32, 330, 1016, 1570).Children(buttons));
    }

    static Button ButtonFor(SoundEvent sound)
    {
        var name = Plain(sound.Name.ToLowerInvariant().Replace('_', ' '), Letters.Condensed(30), TextAlign.Centre);
        // A loop is tested for first, then an event that stops another, so UI_GACHA_CARD_SLAM
        // looks like a stop although it also sounds.
        var button = Pressable(
            sound.Loops ? ButtonLook.Go : sound.Stops != null ? ButtonLook.Main : ButtonLook.Raised, name.Fill(new Insets(10, 0)),
            look => name.Colour = look.Text);
        // Without this the ordinary press and click sounds would mix with the one being tried;
        // PostSound passes over a null sound.
        button.Object.Get<ButtonAudio>()!.AudioEventOnPress = button.Object.Get<ButtonAudio>()!.AudioEventOnClick = null;
        button.Clicked += () => button.PostSound(sound.Name);
        return button;
    }

    static Slider Follow(float min, float max, string parameter, float value)
    {
        var slider = Slider(min, max, wholeNumbers: true);
        // Shows the value without raising Changed, so this slider first writes the parameter when
        // it is moved.
        slider.SetWithoutNotify(value);
        slider.Changed += next => slider.Runtime.Sounds.SetParameter(parameter, next);
        return slider;
    }

    static Toggle CrowdSwitch()
    {
        var toggle = Switch();
        toggle.Changed += isNear => toggle.Runtime.Sounds.SetState("CROWDENERGY", isNear ? "ENERGETIC" : "CALM");
        return toggle;
    }
}
