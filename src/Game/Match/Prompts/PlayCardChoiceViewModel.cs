using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Asks whether to replace or to boost, and says what each does. Whoever shows it hides it again.</summary>
public sealed class PlayCardChoiceViewModel : ModelView<PlayCardChoiceModel>
{
    readonly Label _sentence = Text("", Letters.Condensed(44, Palette.Quiet));

    public PlayCardChoiceViewModel()
    {
        var boost = Button("prompts.choice.boost", ButtonLook.RaisedOnPanel);
        var place = Button("prompts.choice.place");
        var popup = new Popup(Text("prompts.choice.title", Letters.Dela(60)), null,
            _sentence.Tall(60),
            Gap(),
            new Row { Spacing = 16 }.Tall(230).Children(
                Answer(boost, "prompts.choice.boostRule"),
                Answer(place, "prompts.choice.placeRule")));
        boost.Clicked += () => Model?.SkillBoost?.Invoke();
        place.Clicked += () => Model?.PlaceCard?.Invoke();
        popup.CloseButton.Clicked += () => Model?.Cancel?.Invoke();
        this.Hidden().Children(popup.Blurred());
    }

    protected override void Show(PlayCardChoiceModel model) => _sentence.LocText = new("prompts.choice.text", model.CardName);

    static SceneObject Answer(Button button, LocalizedString rule) => new SceneObject("Answer",
        button.Tall(116),
        Text(rule, Letters.Condensed(34, Palette.Quiet), TextAlign.Centre).At(12, 130, 388, 100)).Wide(412);
}
