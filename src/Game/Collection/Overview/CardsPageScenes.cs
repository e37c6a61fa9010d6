/*
 * Builds test scenes of the cards page, its single card views and its questions from fixed example
 * data, without the player's state or services. The page scenes go through PageOf, which makes a
 * whole screen model for a tab and its drawer. The others wrap one view model with Over. Nearly
 * everything shows the same example card, and Offer is the common release offer that some scenes
 * vary with a copy.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Collection.CardView;
using Fieldmark.Game.Collection.Drawers;
using Fieldmark.Game.Collection.Releasing;
using Fieldmark.Game.Collection.Transfers;
using static Fieldmark.Game.Collection.CardExamples;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>The cards page and its popups, to look at and to press.</summary>
static class CardsPageScenes
{
    static readonly ReleaseInfo Offer = new(CardTier.Tier2, 25, 1296);

    /// <summary>
    /// Zero cards is what makes PageOf fill in EmptyReason, so this scene shows the notice in place
    /// of the grid.
    /// </summary>
    [TestScene("cards-page-empty")]
    static SceneObject Empty() => PageOf(CardCollectionTab.View, null, cards: 0);

    [TestScene("cards-page-printing")]
    static SceneObject Printing() => PageOf(CardCollectionTab.Printing, new CardCollectionPrintingDrawerModel(Small(3, 2), "114,45 €"));

    [TestScene("cards-page-releasing")]
    static SceneObject Releasing() =>
        PageOf(CardCollectionTab.Releasing, new CardCollectionReleaseDrawerModel(new(["Base", "Tier 2"], 1), 25, Offer, false));

    [TestScene("cards-page-transfers")]
    static SceneObject Transfers() =>
        PageOf(CardCollectionTab.Transfers, new CardCollectionTransfersDrawerModel(new LargeCapacityCardCollectionCardContainerModel([])));

    [TestScene("cards-page-decks")]
    static SceneObject Decks()
    {
        // Observable.Return gives its value to each subscriber, so the three match types can share
        // it and all show the same two broken rules.
        var broken = Observable.Return<IReadOnlyList<string>?>(["deck_goalkeeper", "deck_size"]);
        return PageOf(CardCollectionTab.Decks, new CardCollectionDecksDrawerModel(
            "", "Deck 1", 20, new(Small(6, 1)), new(["Deck 1", "Deck 2", "Deck 3"], 0),
            new() { Models = [new(MatchType.Training, broken), new(MatchType.Friendly, broken), new(MatchType.Competitive, broken)] }));
    }

    [TestScene("card-view")]
    static SceneObject View() => Over(new CardCollectionViewCardViewModel
    {
        Model = new(FullCardModel.Of(Card), null, 4, 2) { GlobalDigitalCount = 12480, GlobalPhysicalCount = 312, PrintPrice = "2,49 €" },
    });

    [TestScene("card-release")]
    static SceneObject Release() =>
        Over(new CardCollectionReleaseCardViewModel { Model = new(FullCardModel.Of(Card), null, Offer with { Reward = 120 }) });

    /// <summary>
    /// Passing Card makes this the question about one card; the bulk question below leaves it out.
    /// </summary>
    [TestScene("card-release-question")]
    static SceneObject ReleaseQuestion() =>
        Over(new ConfirmReleasePopupViewModel
        {
            Model = new(Observable.Return(Offer with { Next = ReleasedCopy.Listed }), () => { }, Card),
        });

    [TestScene("cards-release-question")]
    static SceneObject BulkReleaseQuestion() => Over(new ConfirmReleasePopupViewModel { Model = new(Observable.Return(Offer), () => { }) });

    [TestScene("card-transfer")]
    static SceneObject Transfer() =>
        Over(new CardCollectionTransferCardViewModel { Model = new(FullCardModel.Of(Card), null, new(1, 12)) });

    [TestScene("card-transfer-question")]
    static SceneObject TransferQuestion() => Over(new ConfirmTransferPopupViewModel());

    /// <summary>
    /// The tiles all show one card, so each gets its index as CardId to tell them apart: three
    /// cards have "0", "1" and "2".
    /// </summary>
    static CardCollectionCardModel[] Small(int cards, int copies) => Enumerable.Range(0, cards)
        .Select(i => new CardCollectionCardModel(Card, CardCollectionCardMode.Remove, copies) { CardId = $"{i}" }).ToArray();

    /// <summary>
    /// By default nine tiles fill three rows of the grid. They are one and the same record
    /// repeated, so a change to the tile shows in all of them.
    /// </summary>
    static SceneObject PageOf(CardCollectionTab tab, CardCollectionDrawerModel? drawer, int cards = 9)
    {
        // The cast carries the tab's number over to the card mode, so the two enums must keep
        // matching values. Reordering one of them would still compile but give the tiles of
        // another tab.
        var tile = new CardCollectionCardModel(Card, (CardCollectionCardMode)tab, 2) { PrintPrice = "12,49 €" };
        // Takes the tabs from the enum itself, so a new value appears in these scenes without a
        // change here. Only the tab asked for is selected.
        var tabs = Enum.GetValues<CardCollectionTab>().Select(type => new CardCollectionTabModel(type) { Selected = type == tab });
        return new CardCollectionScreenViewModel
        {
            Model = new()
            {
                Mode = tab,
                TabContainerModel = new() { Models = [.. tabs] },
                CardCollectionFilterModel = new(),
                CardCollectionSeasonPickerModel = new(new SeasonButtonModel("Season 3", InfoEnabled: true), true, false),
                CollectionValueModel = new(1240, true),
                CardList = [.. Enumerable.Repeat(tile, cards)],
                EmptyReason = cards == 0 ? new LocalizedString("collection.empty.printing") : null,
                Drawer = drawer,
            },
        }.Object.WithPicturesOf(CardExamples.Card);
    }
}
