using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection.CardView;

/// <summary>A card, how many copies there are of it, and what a printed one costs.</summary>
/// <param name="DigitalCount">All of the player's copies, printable or not.</param>
public sealed record CardCollectionViewCardModel(FullCardModel FrontendCardModel, string? CardBackId, int DigitalCount, int PrintableCount)
{
    /// <summary>Of all players; null until the server has counted.</summary>
    public long? GlobalDigitalCount { get; init; }

    public long? GlobalPhysicalCount { get; init; }

    public bool CanPrint => PrintableCount > 0;

    public string PrintPrice { get; init; } = "";

    public Action? OnPrintPressed { get; init; }
}
