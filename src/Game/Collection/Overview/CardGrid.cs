/*
 * Turns the state of the cards page into the tiles of its grid. Of picks a Mode for the present
 * tab: a test for which cards it offers, a way to make a tile, and a text for when it offers none.
 * The Mode is built anew from each state, so its closures hold that state's basket, decks and
 * transfer list. Presses on the tiles then go to the services, to the popups or to openCard.
 * Copies on the transfer list don't count as free, which the releasing, transfers and decks tabs
 * all build on.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Game.Collection.Releasing;
using Fieldmark.Game.Collection.Transfers;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>Which cards each tab of the cards page offers, and what their tiles do.</summary>
sealed class CardGrid(
    IDecksService decks, ICardPrintingService printing, ICardReleasingService releasing, ITradingService trading,
    CardsPagePopups popups, Action<string, string> openCard)
{
    /// <summary>A deck may grow beyond its size while the player is choosing, up to this.</summary>
    const int LargestDraft = 50;

    /// <summary>What has to stay off the transfer list, so that the player can field a team.</summary>
    const int GoalkeepersNeeded = 1, OutfieldPlayersNeeded = 19;

    /// <summary>What the tab adds to the player's own filter.</summary>
    public static CardFilterParameters OverrideOf(CardCollectionTab tab) => tab switch
    {
        CardCollectionTab.Printing => CardFilterParameters.PrintableOnly,
        CardCollectionTab.Releasing => CardFilterParameters.DuplicatesOnly,
        CardCollectionTab.Transfers => CardFilterParameters.OwnedOnly,
        CardCollectionTab.Decks => CardFilterParameters.OwnedNonCollectorOnly,
        _ => default,
    };

    /// <summary>The tiles, and the reason if there are none.</summary>
    public (CardCollectionCardModel[] Tiles, LocalizedString? EmptyReason) Of(CardsPageState state)
    {
        var mode = state.Tab switch
        {
            CardCollectionTab.Printing => Printing(state),
            CardCollectionTab.Releasing => Releasing(state),
            CardCollectionTab.Transfers => Transfers(state),
            CardCollectionTab.Decks => Decks(state),
            _ => new Mode(static _ => true, ViewTile, "collection.empty.view"),
        };
        // The player's filter has already been applied to Filtered; the mode's own test comes on
        // top of it.
        CardCollectionCardModel[] tiles = [.. state.Cards.Filtered.Cards.Where(mode.Offers).Select(mode.Tile)];
        if (tiles.Length > 0)
            return (tiles, null);
        // Looks past the filter at the whole season to tell two empty lists apart. If an owned
        // card would be offered there, the filter is what hides it; if not, the tab gives its own
        // reason. The check on Copies matters for the view tab, whose test accepts every card,
        // even one the player doesn't own.
        var isFilteredAway = state.Cards.OfSeason.Any(card => card.Copies > 0 && mode.Offers(card));
        return (tiles, isFilteredAway ? "collection.empty.filtered" : mode.EmptyReason);
    }

    /// <param name="EmptyReason">For when it offers no card, whatever the filter says.</param>
    sealed record Mode(
        Func<CardCollectionCardData, bool> Offers, Func<CardCollectionCardData, CardCollectionCardModel> Tile, string EmptyReason);

    CardCollectionCardModel ViewTile(CardCollectionCardData card) => new(card.CardData, CardCollectionCardMode.View, card.Copies)
    {
        OnCardPressed = card.Copies > 0 ? Opening(CollectionRoutes.ViewCard, card) : null,
    };

    /// <summary>
    /// Offers what can still be put in the basket. With 3 printable copies and 2 in the basket the
    /// tile shows 1; with the third in the basket Left is 0 and the tile goes. Once the season is
    /// inactive no card is offered, so that reason is checked before the one about the basket.
    /// </summary>
    Mode Printing(CardsPageState state)
    {
        var (basket, _, summary) = state.Printing;
        var hasRoom = basket.Copies < printing.MaxBasketSize;
        return new(
            card => state.Seasons.IsActive && Left(card) > 0,
            card => new(card.CardData, CardCollectionCardMode.Printing, Left(card))
            {
                PrintPrice = summary?.PriceOf(card.CardData.Tier),
                CanPrint = hasRoom,
                OnCardPressed = Opening(CollectionRoutes.ViewCard, card),
                OnPrintPressed = () => printing.AddToBasket(card.CardData.Id),
            },
            !state.Seasons.IsActive ? "collection.empty.seasonOver"
            : basket.Copies > 0 ? "collection.empty.allInBasket"
            : "collection.empty.printing");

        int Left(CardCollectionCardData card) => card.PrintableCopies - basket.CopiesOf(card.CardData.Id);
    }

    Mode Releasing(CardsPageState state)
    {
        // One free copy always stays with the player, so a card needs at least two to be offered,
        // and the tile shows one less than is free. With 4 copies and 1 on the transfer list, 3
        // are free and the tile shows 2.
        var free = FreeCopiesIn(state);
        return new(
            card => card.CardData is { Variant: null, Tier: not CardTier.Exclusive } && free(card) > 1,
            card => new(card.CardData, CardCollectionCardMode.Releasing, free(card) - 1)
            {
                OnCardPressed = Opening(CollectionRoutes.ReleaseCard, card),
                OnReleasePressed = () => popups.ConfirmRelease.Open(ConfirmReleasePopupModel.Of(card.CardData, releasing)),
            },
            "collection.empty.releasing");
    }

    /// <summary>
    /// A card that is in any deck keeps one copy back. With 2 free copies it shows 1 to spare; with
    /// 1 free copy it shows none and has no tile. A card can also be offered and yet be held back,
    /// when its last free copy is needed for a team.
    /// </summary>
    Mode Transfers(CardsPageState state)
    {
        var free = FreeCopiesIn(state);
        var inDecks = state.Decks.All.SelectMany(deck => deck.CardIds).ToHashSet();
        // The counts must be above the need, not equal to it, because listing a last copy takes
        // one player away. With 19 usable outfield players none can be spared; with 20 one can.
        var hasSpareGoalkeeper = trading.GetUsableCardCountInDeck(state.Cards.OfSeason, true) > GoalkeepersNeeded;
        var hasSpareOutfieldPlayer = trading.GetUsableCardCountInDeck(state.Cards.OfSeason, false) > OutfieldPlayersNeeded;
        return new(card => Spare(card) > 0, Tile, "collection.empty.transfers");

        int Needed(CardCollectionCardData card) => inDecks.Contains(card.CardData.Id) ? 1 : 0;

        int Spare(CardCollectionCardData card) => free(card) - Needed(card);

        CardCollectionCardModel Tile(CardCollectionCardData card)
        {
            var isGoalkeeper = card.CardData.Position == Client.PlayerState.PlayerPosition.Goalkeeper;
            // No deck takes a card that is all picture, so none needs it.
            var canTransfer = free(card) > 1 || FullCardViewModel.IsCollectorStyleTier(card.CardData.Tier)
                || (isGoalkeeper ? hasSpareGoalkeeper : hasSpareOutfieldPlayer);
            // A card that is held back still gets a tile, so that a press on it can explain the
            // limit instead of opening the transfer view.
            return new(card.CardData, CardCollectionCardMode.Transfers, Spare(card))
            {
                CanTransfer = canTransfer,
                OnCardPressed = canTransfer ? Opening(CollectionRoutes.TransferCard, card) : () => popups.ShowLimit(isGoalkeeper),
                OnTransferPressed = () =>
                {
                    // Counted now, since the tile may be a press behind.
                    if (trading.CountFree(card.InstanceIds) - Needed(card) > 1)
                        Transfer();
                    else
                        popups.ConfirmTransfer.Open(new(Transfer));
                },
            };

            void Transfer() => TransferCard(card.CardData.Id, FreeCopies.Of(card, state.Cards.TransferList));
        }
    }

    /// <summary>
    /// Offers cards that are not in the deck yet and have a free copy. The tile shows 1 however
    /// many are free, since a card goes into the deck once.
    /// </summary>
    Mode Decks(CardsPageState state)
    {
        var (free, deck) = (FreeCopiesIn(state), state.Deck);
        var inDeck = deck.CardIds.ToHashSet();
        return new(
            card => !inDeck.Contains(card.CardData.Id) && free(card) > 0 && !FullCardViewModel.IsCollectorStyleTier(card.CardData.Tier),
            card => new(card.CardData, CardCollectionCardMode.Decks, 1)
            {
                CanAdd = deck.CardIds.Count < LargestDraft,
                OnCardPressed = Opening(CollectionRoutes.ViewCard, card),
                OnAddPressed = () =>
                {
                    // A second click may come before the tile has gone.
                    if (inDeck.Add(card.CardData.Id))
                        decks.AddCard(deck.Id, card.CardData.Id, deck.Season);
                },
            },
            deck.CardIds.Count > 0 ? "collection.empty.decks" : "collection.empty.view");
    }

    void TransferCard(string cardId, FreeCopies free)
    {
        // Asks which kind to list only if both are free. With one kind there is nothing to choose:
        // 0 printable and 2 digital copies list a digital one at once. With no free copy nothing
        // happens.
        if (free is { Printable: > 0, DigitalOnly: > 0 })
            popups.ChoosePrintableCopy.Open(new(() => List(printable: true), () => List(printable: false)));
        else if (free.All > 0)
            List(free.Printable > 0);

        void List(bool printable) => trading.AddCardToTransferList(cardId, printable);
    }

    Action Opening(string route, CardCollectionCardData card) => () => openCard(route, card.CardData.Id);

    /// <summary>Counts the copies of a card that are not on the transfer list, without going through the list for each card.</summary>
    static Func<CardCollectionCardData, int> FreeCopiesIn(CardsPageState state)
    {
        // Sums the copies per card first, as a card may have several entries: entries of 2 and 1
        // copies make 3, which leaves 2 free out of 5. A card without an entry counts 0 as listed.
        var listed = state.Cards.TransferList.Entries
            .AggregateBy(entry => entry.CardId, 0, (copies, entry) => copies + entry.CardInstanceIds.Count).ToDictionary();
        return card => card.Copies - listed.GetValueOrDefault(card.CardData.Id);
    }
}
