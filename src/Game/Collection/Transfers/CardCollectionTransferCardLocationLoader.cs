/*
 * Builds the scene that puts a printable or a digital copy of a card on the transfer list.
 * CreateModel joins the card, the card back and the transfer list, so the numbers of free copies
 * follow the list. A press goes to Transfer, which lists at once or opens the question first. Both
 * ways end in List, which closes the scene.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection.Transfers;

/// <summary>Lists one copy of the card that is named by "CardId"; the last free one only after a question.</summary>
public sealed class CardCollectionTransferCardLocationLoader(ConfirmTransferPopupViewModel question)
    : BaseScreenLocationLoader<CardCollectionTransferCardViewModel, CardCollectionTransferCardModel>
{
    ICardCollectionService _collection = null!;
    ICosmeticsService _cosmetics = null!;
    ITradingService _trading = null!;
    /// <summary>
    /// Set by the first listing and never cleared, so a second press before the scene has closed
    /// doesn't list another copy.
    /// </summary>
    bool _hasListed;

    public static SceneObject Build()
    {
        var question = new ConfirmTransferPopupViewModel();
        return new CardCollectionTransferCardLocationLoader(question) { ViewModel = new(), NavigateBackOnError = true }
            .AsScene("Transfer", question);
    }

    void Initialise(ICardCollectionService collection, ICosmeticsService cosmetics, ITradingService trading) =>
        (_collection, _cosmetics, _trading) = (collection, cosmetics, trading);

    /// <summary>
    /// An id without a card ends the stream with an error in place of a model.
    /// </summary>
    protected override Task<IObservable<CardCollectionTransferCardModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_collection.GetCard(CardPopup.CardIdOf(parameters, this))
            .Select(card => card ?? throw new InvalidIdClientException(this))
            .CombineLatest(_cosmetics.SelectedCardBackId, _trading.OnTransferListChanged, ModelOf));

    CardCollectionTransferCardModel ModelOf(CardCollectionCardData card, string? cardBackId, TransferList transferList)
    {
        var free = FreeCopies.Of(card, transferList);
        return new(FullCardModel.Of(card.CardData), cardBackId, free)
        {
            OnPrintableTransferPressed = () => Transfer(printable: true),
            OnDigitalTransferPressed = () => Transfer(printable: false),
        };

        void Transfer(bool printable)
        {
            // Copies of both kinds count together: with one printable and one digital copy free
            // there are 2, and either is listed without a question. At 1 the question comes first.
            // The service is asked at the press, as the numbers in the model date from when it was
            // made.
            if (_trading.CountFree(card.InstanceIds) > 1)
                List(card.CardData.Id, printable);
            else
                question.Open(new(() => List(card.CardData.Id, printable)));
        }
    }

    void List(string cardId, bool printable)
    {
        if (!_hasListed)
            _trading.AddCardToTransferList(cardId, printable);
        _hasListed = true;
        Close();
    }
}
