/*
 * Builds the drawer beside the cards page from one CardsPageState, a snapshot that is only read
 * here. Of picks the builder for the tab that is shown, and each builder turns its part of the
 * state into a model whose callbacks go to the services, the popups or the dialog opener. The
 * results of those actions come back with a later state, not by changing the model. What the
 * player does here and no service keeps goes into DeckId and IsBulkReleasing, which the builders
 * write but don't read.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Decks;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Collection.Drawers;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>What the drawer of each tab of the cards page holds, and what can be done in it.</summary>
sealed class DrawerModels(
    IDecksService decks, ICardPrintingService printing, ICardReleasingService releasing, ITradingService trading, Texts texts,
    CardsPagePopups popups, Action<string, string?> openDialog)
{
    /// <summary>A tier's number is its place in the list.</summary>
    static readonly CardTier[] ReleasableTiers = [.. Enum.GetValues<CardTier>().Where(tier => tier != CardTier.Exclusive)];

    /// <summary>
    /// Null until a deck is picked in the dropdown. The drawer shows state.Deck, so a choice
    /// becomes visible only with a state that carries it.
    /// </summary>
    public ReactiveProperty<string?> DeckId { get; } = new(null);

    public ReactiveProperty<bool> IsBulkReleasing { get; } = new(false);

    public DeckVerdicts Verdicts { get; } = new(decks, MatchType.Training, MatchType.Friendly, MatchType.Competitive);

    public CardCollectionDrawerModel? Of(CardsPageState state) => state.Tab switch
    {
        CardCollectionTab.Printing => Printing(state),
        CardCollectionTab.Releasing => Releasing(state),
        CardCollectionTab.Transfers => Transfers(state),
        CardCollectionTab.Decks => Decks(state),
        _ => null,
    };

    CardCollectionPrintingDrawerModel Printing(CardsPageState state)
    {
        var (basket, status, _) = state.Printing;
        return new([.. basket.CardIds.Select(entry => BasketTile(entry.Key, entry.Value))], status.ItemTotal)
        {
            // Compares copies, not different cards, with the limit, just as
            // CardPrintingService.AddToBasket does before it refuses another one.
            IsFull = basket.Copies >= printing.MaxBasketSize,
            HasFailed = status.FailureReason != null,
            OnBasketPressed = () => openDialog(CollectionRoutes.Basket, null),
            OnOrderHistoryPressed = () => openDialog(CollectionRoutes.OrderHistory, null),
            OnInfoPressed = () => popups.ShowHelp(CardCollectionTab.Printing),
        };

        // A press on remove takes one copy out, so a tile with three copies needs three presses.
        CardCollectionCardModel BasketTile(string cardId, int copies) =>
            Tile(state, cardId, copies, () => printing.RemoveFromBasket(cardId));
    }

    CardCollectionReleaseDrawerModel Releasing(CardsPageState state)
    {
        var (estimate, batch, isRunning) = state.Releasing;
        var names = FilterNames.TierNamesOf(state.Seasons.Shown.SeasonNumber);
        // The dropdown knows only places. The tier's number selects the option, and the option's
        // place finds the tier again in ReleasableTiers, so both directions agree only while the
        // tiers that are left are numbered from 0 without a gap.
        var tiers = new DropdownModel
        {
            OptionDataList = [.. ReleasableTiers.Select(tier => tier.GetName(names)).Select(Say)],
            Value = releasing.OnUnwantedTierChanged.Select(tier => (int)tier),
            OnValueChanged = index => releasing.SetUnwantedTier(ReleasableTiers[index]),
        };
        return new(tiers, batch, estimate, isRunning)
        {
            OnReleaseUnwantedPressed = () => popups.ConfirmRelease.Open(new(releasing.OnMassReleaseInfoChanged, Release)),
            OnInfoPressed = () => popups.ShowHelp(CardCollectionTab.Releasing),
        };

        string Say(LocTextData name) => texts.Get(name.LocString ?? default, name.Arguments);

        // Season and batch are those of the state from which this drawer was built, even if
        // another state has come while the popup was open.
        void Release()
        {
            // Raised before the request starts: one that ended at once would otherwise lower the
            // flag first and leave it up for good.
            IsBulkReleasing.Value = true;
            releasing.ReleaseUnwanted(state.Seasons.Shown.Id, batch).DoOnAll(() => IsBulkReleasing.Value = false).Subscribe();
        }
    }

    CardCollectionTransfersDrawerModel Transfers(CardsPageState state)
    {
        return new(new LargeCapacityCardCollectionCardContainerModel([.. state.Cards.TransferList.Entries.Select(ListedTile)]))
        {
            OnInfoPressed = () => popups.ShowHelp(CardCollectionTab.Transfers),
        };

        // An entry stands for all listed copies of a card, but cancelling takes only its first
        // instance off the list. With three copies listed, two remain.
        CardCollectionCardModel ListedTile(TransferList.Entry entry) =>
            new(FaceOf(state, entry.CardId), CardCollectionCardMode.Remove, entry.CardInstanceIds.Count)
            {
                CardPrintableIndicatorModel = new(entry.Printable),
                OnCancelPressed = () => trading.RemoveFromTransferList(entry.CardInstanceIds[0]),
            };
    }

    CardCollectionDecksDrawerModel Decks(CardsPageState state)
    {
        // Needs at least one deck in the season shown. An unknown or missing choice falls back to
        // index 0, which an empty list doesn't have.
        var deck = state.Deck;
        // In the order of SeasonDecks, so that DeckIndex and the dropdown's index mean the same
        // deck in both lists.
        string[] names = [.. state.SeasonDecks.Select(other => decks.GetDeckName(other.Id, other.Season))];
        return new(
            DeckEdits.KeyOf(deck),
            names[state.DeckIndex],
            decks.GetMaxDeckSize(MatchType.Training),
            new([.. deck.CardIds.Select(DeckTile)], decks.DeckHasGoalkeeper(deck.Id, deck.Season)),
            new(names, state.DeckIndex) { OnValueChanged = index => DeckId.Value = state.SeasonDecks[index].Id },
            Verdicts.Of(deck))
        {
            OnHelpPressed = () => popups.ShowHelp(CardCollectionTab.Decks),
        };

        // A card that the player no longer has is veiled, so that he finds what the verdict speaks of.
        CardCollectionCardModel DeckTile(string cardId) => Tile(
            state, cardId, state.Cards.All.GetValueOrDefault(cardId)?.Copies > 0 ? 1 : 0,
            () => decks.RemoveCard(deck.Id, cardId, deck.Season));
    }

    CardCollectionCardModel Tile(CardsPageState state, string cardId, int copies, Action remove) =>
        new(FaceOf(state, cardId, isPrintingMode: state.Tab == CardCollectionTab.Printing), CardCollectionCardMode.Remove, copies)
        {
            CardId = cardId,
            OnCardPressed = () => openDialog(CollectionRoutes.ViewCard, cardId),
            OnCancelPressed = remove,
        };

    /// <summary>
    /// An id that isn't in the collection hands a null to FullCardModel.Of instead of failing at
    /// the lookup.
    /// </summary>
    static FullCardModel FaceOf(CardsPageState state, string cardId, bool isPrintingMode = false) =>
        FullCardModel.Of(state.Cards.All.GetValueOrDefault(cardId)?.CardData, isPrintingMode);
}
