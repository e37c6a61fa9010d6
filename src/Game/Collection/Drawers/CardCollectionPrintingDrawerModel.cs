using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Drawers;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>The print basket and its running price.</summary>
/// <param name="AmountString">Null while there is no price.</param>
public sealed record CardCollectionPrintingDrawerModel(IReadOnlyList<CardCollectionCardModel> Cards, string? AmountString)
    : CardCollectionDrawerModel
{
    /// <summary>In copies.</summary>
    public int BasketCount => Cards.Sum(card => card.CopyCount);

    public bool IsFull { get; init; }

    /// <summary>The server could not price it.</summary>
    public bool HasFailed { get; init; }

    public Action? OnBasketPressed { get; init; }

    public Action? OnOrderHistoryPressed { get; init; }

    public Action? OnInfoPressed { get; init; }
}
