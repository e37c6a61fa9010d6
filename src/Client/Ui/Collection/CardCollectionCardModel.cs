using System.Reactive.Linq;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Client.Ui.Collection;

/// <summary>What the player is doing with his cards.</summary>
public enum CardCollectionCardMode
{
    View = 0,
    Printing = 1,
    Releasing = 2,
    Transfers = 3,
    Decks = 4,
    Remove = 5,
}

/// <summary>A card of a list, and what can be done with it there.</summary>
public sealed class CardCollectionCardModel
{
    public CardCollectionCardModel(FullCardModel frontendCardModel, CardCollectionCardMode mode, int copyCount)
        : this(Observable.Return(frontendCardModel), mode, copyCount) { }

    public CardCollectionCardModel(CardData card, CardCollectionCardMode mode, int copyCount)
        : this(FullCardModel.Of(card, mode == CardCollectionCardMode.Printing), mode, copyCount) =>
        (CardId, IsGoalkeeper) = (card.Id, card.Position == PlayerPosition.Goalkeeper);

    public CardCollectionCardModel(IObservable<CardData?> card, CardCollectionCardMode mode, int copyCount, bool isPrintingMode)
        : this(card.Select(data => FullCardModel.Of(data, isPrintingMode || mode == CardCollectionCardMode.Printing)), mode, copyCount) { }

    CardCollectionCardModel(IObservable<FullCardModel> frontendCardModel, CardCollectionCardMode mode, int copyCount) =>
        (FrontendCardModel, Mode, CopyCount) = (frontendCardModel, mode, copyCount);

    public IObservable<FullCardModel> FrontendCardModel { get; }

    /// <summary>Tells the tiles of a list apart when it changes; none where only a face is known.</summary>
    public string? CardId { get; init; }

    public bool IsGoalkeeper { get; }

    public CardCollectionCardMode Mode { get; }

    /// <summary>How many the player owns.</summary>
    public int CopyCount { get; }

    /// <summary>With its currency.</summary>
    public string? PrintPrice { get; init; }

    public CardPrintableIndicatorModel CardPrintableIndicatorModel { get; init; } = new();

    public bool CanAdd { get; init; } = true;

    public bool CanPrint { get; init; } = true;

    public bool CanRelease { get; init; } = true;

    public bool CanTransfer { get; init; } = true;

    public bool CanRemove { get; init; } = true;

    public Action? OnCardPressed { get; set; }

    public Action? OnAddPressed { get; set; }

    public Action? OnPrintPressed { get; set; }

    public Action? OnReleasePressed { get; set; }

    public Action? OnTransferPressed { get; set; }

    /// <summary>The card leaves the list.</summary>
    public Action? OnCancelPressed { get; set; }
}

/// <summary>Whether to say anything about printing, and what.</summary>
public sealed record CardPrintableIndicatorModel(bool Show, bool IsPrintable)
{
    public CardPrintableIndicatorModel() : this(false, false) { }

    public CardPrintableIndicatorModel(bool isPrintable) : this(true, isPrintable) { }
}
