/*
 * Asks for three agreements before an order may go on. Each toggle re-evaluates the continue
 * button, which runs the model's OnPressed and can be pressed only while all three are on. Show
 * resets both toggles and button, so agreement given earlier doesn't carry over to the next time.
 */
namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>What follows when the player has agreed to everything.</summary>
public sealed record CardPrintingOrderTermsConditionsPopupModel(Action OnPressed);

/// <summary>Three things to agree to before an order, anew each time.</summary>
public sealed class CardPrintingOrderTermsConditionsPopupViewModel : EmbeddedPopup<CardPrintingOrderTermsConditionsPopupModel>
{
    readonly Toggle[] _toggles = [Switch(), Switch(), Switch()];
    readonly Button _continueButton = Button("basket.terms.continue");

    public CardPrintingOrderTermsConditionsPopupViewModel()
    {
        var decline = Button("basket.terms.decline", ButtonLook.RaisedOnPanel);
        var popup = Popup("basket.terms.title",
            Point("scroll", "basket.terms.conditions", _toggles[0]),
            Point("identification-card", "basket.terms.age", _toggles[1]),
            Point("lock-key", "basket.terms.privacy", _toggles[2]),
            Gap(),
            new Row { Spacing = 16 }.Tall(116).Children(decline.Wide(404), _continueButton.Wide(420)));
        Embed(popup, decline);
        Answer(_continueButton, model => model.OnPressed());
        // All toggles are checked at each change, so switching one off again also locks the
        // button.
        foreach (var toggle in _toggles)
            toggle.Changed += _ => _continueButton.Interactable = _toggles.All(one => one.IsOn);
    }

    protected override void Show(CardPrintingOrderTermsConditionsPopupModel model)
    {
        foreach (var toggle in _toggles)
            toggle.SetWithoutNotify(false);
        // SetWithoutNotify doesn't raise Changed, so the handler above doesn't run and the button
        // has to be locked here.
        _continueButton.Interactable = false;
    }

    static SceneObject Point(string icon, LocalizedString sentence, Toggle toggle) =>
        SideBySide(24).Tall(150)
            .Children(Icon(icon, 48, Palette.Quiet), Text(sentence, Letters.Condensed(38)).Wide(636), toggle);
}
