using Fieldmark.Client.Ui.Lists;
using Games.Corvane.TesselMobilePresentation.Trading.V1;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>What one copy went for.</summary>
public sealed record RecentSale(Price Price, bool IsPrintable);

/// <summary>What copies of a card went for lately, the latest first.</summary>
public sealed class PriceHistoryModel : BaseContainerModel<RecentSale>
{
    public PriceHistoryModel(IReadOnlyList<RecentSale> sales) => Models = sales;

    public static PriceHistoryModel Of(GetSellOrderCreationViewModelResponse response) =>
        new([.. response.RecentlySold.Select(sale => new RecentSale(new(sale.BoughtAtPrice, sale.CurrencyId), sale.Printable))]);
}
