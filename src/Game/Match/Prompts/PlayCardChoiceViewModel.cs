/*
 * Puts the two uses of a dropped card side by side, each a button with its rule below, and
 * forwards the answer to the model. Show fills in the card's name and the energy; the rule for the
 * boost is fixed text. It starts hidden, and an answer does not hide it.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Asks whether to replace or to boost, and says what each does. Whoever shows it hides it again.</summary>
public sealed class PlayCardChoiceViewModel : ModelView<PlayCardChoiceModel>
{
    readonly Label _sentence = Text("", Letters.Condensed(44, Palette.Quiet)), _placeRule = Rule("");

    public PlayCardChoiceViewModel()
    {
        var place = Button("prompts.choice.place", ButtonLook.RaisedOnPanel);
        var boost = Button("prompts.choice.boost");
        var popup = new Popup(Text("prompts.choice.title", Letters.Dela(60)), null,
            _sentence.Tall(60),
            Gap(),
            new Row { Spacing = 16 }.Tall(230).Children(
                Answer(place, _placeRule),
                Answer(boost, Rule("prompts.choice.boostRule"))));
        boost.Clicked += () => Model?.SkillBoost?.Invoke();
        place.Clicked += () => Model?.PlaceCard?.Invoke();
        // Neither answer cancels, so the popup's close button is what leads to Cancel here.
        popup.CloseButton.Clicked += () => Model?.Cancel?.Invoke();
        this.Hidden().Children(popup.Blurred());
    }

    protected override void Show(PlayCardChoiceModel model) => (_sentence.LocText, _placeRule.LocText) =
        (new("prompts.choice.text", model.CardName), new("prompts.choice.placeRule", model.Energy));

    static Label Rule(LocalizedString text) => Text(text, Letters.Condensed(34, Palette.Quiet), TextAlign.Centre);

    /// <summary>
    /// Two answers of 412 with the row's spacing of 16 make 840 across. The rule begins 14 below
    /// the button of 116 and ends at 230, the height given to the row.
    /// </summary>
    static SceneObject Answer(Button button, Label rule) =>
        new SceneObject("Answer", button.Tall(116), rule.At(8, 130, 396, 100)).Wide(412);
}
