/*
 * Shows a card beside two buttons, one for a printable copy and one for a digital one. Awake ties
 * the buttons to the actions of the model, and Show fills in the card and, through ShowKind, what
 * each button says.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection.Transfers;

/// <summary>Offers to put a printable or a digital copy of a card on the transfer list.</summary>
public sealed class CardCollectionTransferCardViewModel : ModelView<CardCollectionTransferCardModel>
{
    readonly SpinningCard _card = new(330);
    /// <summary>
    /// Both labels stay empty until Show sets them, because they contain the number of copies.
    /// </summary>
    readonly Button _printableTransferButton = Button("", ButtonLook.RaisedOnPanel, 38, "printer");
    readonly Button _digitalTransferButton = Button("", textSize: 38);

    public CardCollectionTransferCardViewModel() => this.Children(CardPopup.Beside(
        _card, "transfer.title", Text("transfer.which", Letters.Condensed(40, Palette.Quiet)),
        _printableTransferButton.Tall(112), _digitalTransferButton.Tall(112)));

    protected override void Awake()
    {
        // Both handlers look up the model at the press, so they are added once and still run the
        // actions of the latest model.
        _printableTransferButton.Clicked += () => Model?.OnPrintableTransferPressed?.Invoke();
        _digitalTransferButton.Clicked += () => Model?.OnDigitalTransferPressed?.Invoke();
    }

    protected override void Show(CardCollectionTransferCardModel model)
    {
        _card.Show(model.FullCardModel, model.CardBackId);
        ShowKind(_printableTransferButton, "transfer.printable", model.Free.Printable);
        ShowKind(_digitalTransferButton, "transfer.digital", model.Free.DigitalOnly);
    }

    /// <summary>
    /// The name of the kind is put into the text "transfer.copies" together with the number. At 0
    /// the button still says so, but can't be pressed.
    /// </summary>
    static void ShowKind(Button button, LocalizedString kind, int copies)
    {
        button.Label().LocText = new("transfer.copies", kind, copies);
        button.Interactable = copies > 0;
    }
}
