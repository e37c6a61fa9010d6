using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection.Transfers;

/// <summary>A card, and the copies of it that can still be listed.</summary>
public sealed record CardCollectionTransferCardModel(FullCardModel FullCardModel, string? CardBackId, FreeCopies Free)
{
    public Action? OnPrintableTransferPressed { get; init; }

    public Action? OnDigitalTransferPressed { get; init; }
}
