namespace Fieldmark.Client.Ui.Widgets;

/// <summary>What the player can spend here.</summary>
public sealed class TopBarModel
{
    public TopBarModel() { }

    /// <param name="wallet">Amounts by currency. What it lacks is shown as 0.</param>
    /// <param name="currencyIDs">In the order in which they are shown.</param>
    public TopBarModel(IReadOnlyDictionary<string, int>? wallet, params string[] currencyIDs) => CurrencyItemContainerModel =
        new([.. currencyIDs.Select(id => new CurrencyItemModel(id, wallet != null && wallet.TryGetValue(id, out var amount) ? amount : 0))]);

    public CurrencyItemContainerModel? CurrencyItemContainerModel { get; }
}
