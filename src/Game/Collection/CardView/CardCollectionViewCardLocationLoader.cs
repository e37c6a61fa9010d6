/*
 * Feeds the page of a single card with a model that is rebuilt whenever the card, the selected
 * card back, the printing summary or the global counts change. CreateModel reads the parameters
 * and joins these four streams, and ModelOf turns their latest values into one model. That model's
 * print action leads to Print, which fills the basket and moves on to the printing tab.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Collection.Overview;
using Games.Corvane.TesselMobilePresentation.Inventory.V1;

namespace Fieldmark.Game.Collection.CardView;

/// <summary>Shows the card that is named by "CardId", from the printing tab with the face that will be printed.</summary>
public sealed class CardCollectionViewCardLocationLoader
    : BaseScreenLocationLoader<CardCollectionViewCardViewModel, CardCollectionViewCardModel>
{
    ICardCollectionService _collection = null!;
    ICardPrintingService _printing = null!;
    ICosmeticsService _cosmetics = null!;
    IFrontendService _frontend = null!;
    IInventoryService _inventory = null!;

    public static SceneObject Build() =>
        new CardCollectionViewCardLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene("Card");

    void Initialise(
        ICardCollectionService collection, ICardPrintingService printing, ICosmeticsService cosmetics, IFrontendService frontend,
        IInventoryService inventory) =>
        (_collection, _printing, _cosmetics, _frontend, _inventory) = (collection, printing, cosmetics, frontend, inventory);

    protected override Task<IObservable<CardCollectionViewCardModel>?> CreateModel(Parameters? parameters)
    {
        // Throws at once when the parameters or the ID are missing, before any stream is opened.
        var cardId = CardPopup.CardIdOf(parameters, this);
        // Without parameters the comparison with null is false, and the card shows its ordinary
        // face.
        var isPrintingMode = parameters?.GetParam<CardCollectionTab>("CardCollectionTab") == CardCollectionTab.Printing;
        // The card doesn't wait for the server's count.
        var counts = _inventory.WatchGlobalCardCount(cardId).StartWith((WatchGlobalCardCountResponse?)null).DistinctUntilChanged();
        // CombineLatest gives nothing until each source has spoken, which is why counts begins
        // with null. An ID that the collection doesn't know gives a null card, and the throw ends
        // the stream with an error.
        return AtOnce(_collection.GetCard(cardId)
            .Select(card => card ?? throw new InvalidIdClientException(this))
            .CombineLatest(_cosmetics.SelectedCardBackId, _frontend.OnPrintingSummaryChanged, counts, (card, back, summary, count) =>
                ModelOf(card, isPrintingMode, back, summary, count)));
    }

    /// <summary>
    /// Summary and counts may be null: the price is then an empty string and both global counts are
    /// null, until a later value builds the model anew.
    /// </summary>
    CardCollectionViewCardModel ModelOf(
        CardCollectionCardData card, bool isPrintingMode, string? cardBackId, PrintingSummary? summary, WatchGlobalCardCountResponse? counts) =>
        new(FullCardModel.Of(card.CardData, isPrintingMode), cardBackId, card.Copies, card.PrintableCopies)
        {
            GlobalDigitalCount = counts?.Digital,
            GlobalPhysicalCount = counts?.Printed,
            PrintPrice = summary?.PriceOf(card.CardData.Tier) ?? "",
            OnPrintPressed = () => Print(card.CardData.Id),
        };

    void Print(string cardId)
    {
        // A press that arrives while another page is in front must neither add the card to the
        // basket nor navigate.
        if (!IsInFront)
            return;
        // The card goes into the basket before the printing tab opens, so the order of these two
        // calls matters.
        _printing.AddToBasket(cardId);
        CardsPage.Open(NavigationService, CardCollectionTab.Printing);
    }
}
