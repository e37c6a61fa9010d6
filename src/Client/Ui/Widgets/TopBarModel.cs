using Fieldmark.Client.Core;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>What the player can spend here.</summary>
public sealed class TopBarModel
{
    public TopBarModel() { }

    /// <param name="wallet">Amounts by currency. What it lacks is shown as 0.</param>
    /// <param name="currencyIDs">In the order in which they are shown.</param>
    public TopBarModel(IReadOnlyDictionary<string, int>? wallet, params string[] currencyIDs) => CurrencyItemContainerModel =
        new([.. currencyIDs.Distinct().Select(id => new CurrencyItemModel(id, wallet?.GetValueOrDefault(id) ?? 0))]);

    public CurrencyItemContainerModel? CurrencyItemContainerModel { get; }

    /// <summary>Coins, and the season's own currency.</summary>
    public static TopBarModel OfSeason(IReadOnlyDictionary<string, int>? wallet, Season? season) =>
        new(wallet, CurrencyCodes.Gold, season?.Currency ?? CurrencyCodes.Gold);
}
