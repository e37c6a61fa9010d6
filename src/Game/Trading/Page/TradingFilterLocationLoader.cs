/*
 * Specialises the shared filter popup for the market: the trading service is the filter it works
 * on, price and time remaining are the sort types on offer, and the defaults are the trading ones
 * for a season.
 */
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Filters;

namespace Fieldmark.Game.Trading.Page;

/// <summary>The popup in which the market's lists are narrowed and sorted.</summary>
public sealed class TradingFilterLocationLoader : BaseFilterLocationLoader
{
    public const string Name = "TradingFilter", Route = "/frontend/trading/filter";

    /// <summary>
    /// Set by Initialise, so Filter mustn't be read before that has run.
    /// </summary>
    ITradingService _trading = null!;

    void Initialise(ITradingService trading) => _trading = trading;

    protected override ICardFilter Filter => _trading;

    protected override IReadOnlyList<SortType> AvailableSortTypes => [SortType.Price, SortType.TimeRemaining];

    public static SceneObject Build() => new TradingFilterLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    protected override CardFilterParameters DefaultOf(int? season) => CardFilterParameters.TradingSeasonDefault(season);
}
