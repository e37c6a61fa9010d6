/*
 * Builds the settings popup from kit parts with fixed sample values, so that its look can be
 * judged without real settings behind it. TestScenes finds Build by its attribute and turns it
 * into a delegate, so it has to stay static, without parameters, and return a SceneObject.
 */
namespace Fieldmark.Game.Ui.Kit;

/// <summary>The frame of the settings popup, composed from the kit alone.</summary>
static class SettingsScene
{
    [TestScene("settings-frame")]
    static SceneObject Build()
    {
        // Out hands back the controls from inside the nested calls, so that their values can be
        // set once the popup stands. Both rows are 840 wide: 560 + 20 + 260 and 410 + 20 + 410.
        var popup = Popup("settings.title",
            SettingRow("music-notes", "settings.music", Slider().Out(out var music), Switch(true)),
            SettingRow("speaker-high", "settings.effects", Slider().Out(out var effects), Switch(true)),
            Gap(),
            SettingRow("globe", "settings.language", Dropdown("English").Out(out var language)),
            SettingRow("tag", "settings.currency", Dropdown("Euro").Out(out var currency)),
            SettingRow("battery-medium", "settings.powerSaving", Button("settings.powerSavingOff", ButtonLook.RaisedOnPanel, 34).Sized(420, 84)),
            Separator(),
            Text("settings.code", Letters.Condensed(38, Palette.Quiet)).Tall(44),
            new Row { Spacing = 20 }.Tall(104).Children(
                new SceneObject("Code", Field("settings.codeHint").Fill(new Insets(0, 0, 0, 4))).Wide(560),
                Button("settings.redeem", ButtonLook.Lamp, 38).Wide(260)),
            Gap(),
            new Row { Spacing = 20 }.Tall(112).Children(
                Button("settings.help", ButtonLook.RaisedOnPanel, 40, "lifebuoy").Wide(410),
                Button("settings.legal", ButtonLook.RaisedOnPanel, 40, "scroll").Wide(410)));
        (music.Value, effects.Value, language.Selected, currency.Selected) = (0.7f, 0.9f, 0, 0);
        return new SceneObject("Scene", App.Start.StartFrame.Try(), popup.Blurred());
    }
}
