/*
 * Shows a card beside the number of its spare copies and a button with what one of them brings.
 * Each new model fills all of these again.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>Offers to release a card's spare copies, one at a time.</summary>
public sealed class CardCollectionReleaseCardViewModel : ModelView<CardCollectionReleaseCardModel>
{
    readonly SpinningCard _card = new(330);
    readonly Label _spareText = Text("", Letters.Condensed(40, Palette.Quiet));
    readonly StoreCostViewModel _releaseButton = new(40);

    public CardCollectionReleaseCardViewModel() =>
        this.Children(CardPopup.Beside(_card, "release.title", _spareText, _releaseButton.Tall(112)));

    protected override void Show(CardCollectionReleaseCardModel model)
    {
        _card.Show(model.FullCardModel, model.CardBackId);
        _spareText.LocText = model.Offer.CardCount > 0 ? new("release.spare", model.Offer.CardCount) : new LocTextData("release.noSpare");
        // The reward is that of one copy, however many are spare. At a count of 0 ReleaseCost sets
        // CanBuy to false.
        _releaseButton.Model = ReleaseCost.Of(model.Offer, "release.one", model.OnReleasePressed);
    }
}
