/*
 * Asks before a release, either of one copy of a card or of many cards, depending on whether the
 * model has a Card. The constructor builds one layout for both, and Show hides the card and sets
 * the height of the row to match. Show then follows the offer, so price, question and button can
 * change while the popup is open. The buy button answers with the model's OnReleasePressed.
 */
using Fieldmark.Art;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>Asks before cards are given up for good.</summary>
public sealed class ConfirmReleasePopupViewModel : EmbeddedPopup<ConfirmReleasePopupModel>
{
    const float CardWidth = 240;

    readonly Label _title = Text("", Letters.Dela(60));
    readonly Label _description = Text("", Letters.Condensed(44, Palette.Quiet));
    readonly FullCardViewModel _card = new();
    readonly Row _question = new() { Spacing = 40 };
    readonly Button _cancelButton = Button("release.keepOne", ButtonLook.RaisedOnPanel);
    readonly StoreCostViewModel _releaseButton = new();

    public ConfirmReleasePopupViewModel()
    {
        (_title.Wrap, _description.VerticalAlign) = (false, 0);
        _releaseButton.BuyButton.Object.Get<ButtonAudio>()!.AudioEventOnClick = AudioIds.EVENTS.UI_DECK_CARD_DESTROY;
        _question.Children(_card.Sized(CardWidth, CardLayout.HeightAt(CardWidth)), _description.Grow());
        var buttons = new Row { Spacing = 16 }.Tall(116).Children(_cancelButton.Wide(404), _releaseButton.Wide(420));
        Embed(new Popup(_title, null, _question, Gap(), buttons), _cancelButton);
        Answer(_releaseButton.BuyButton, model => model.OnReleasePressed());
    }

    protected override void Show(ConfirmReleasePopupModel model)
    {
        _card.Object.Active = model.Card != null;
        _question.Tall(model.Card != null ? CardLayout.HeightAt(CardWidth) : 110);
        if (model.Card != null)
            _card.ShowIfOther(FullCardModel.Of(model.Card));
        Follow(model.Offer, offer =>
        {
            // No action is passed here, since the constructor has tied the buy button to the
            // answer.
            _releaseButton.Model = ReleaseCost.Of(offer, "release.get");
            // With a card the question stands at once, and speaks of a digital copy until the
            // offer is known. Without one the title needs the count, so a null offer leaves the
            // texts as they are, while the button above is already off.
            if (model.Card is { } card)
                Ask("release.oneTitle", QuestionOf(card, offer?.Next ?? ReleasedCopy.Digital), "release.keepOne");
            else if (offer != null)
                Ask(new("release.manyTitle", offer.CardCount), "release.manyQuestion", "release.keepMany");
        });
    }

    /// <summary>
    /// The name of the enum value is part of the key: Printable leads to
    /// "release.question.Printable". A new or renamed value needs a text to match.
    /// </summary>
    static LocTextData QuestionOf(CardData card, ReleasedCopy copy)
    {
        // A tier that has no counterpart among the filter tiers goes by the name of Collector.
        var tier = card.Tier.ToFilterCardTier() ?? Client.PlayerState.Inventory.CardTier.Collector;
        return new($"release.question.{copy}", $"{card.FirstName} {card.SecondName}", tier.GetName(FilterNames.TierNamesOf(card.Season)));
    }

    void Ask(LocTextData title, LocTextData description, LocTextData cancel) =>
        (_title.LocText, _description.LocText, _cancelButton.Label().LocText) = (title, description, cancel);
}
