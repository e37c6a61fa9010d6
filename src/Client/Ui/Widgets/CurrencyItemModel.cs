using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>How much the player has of a currency.</summary>
public sealed record CurrencyItemModel(string CurrencyId, int CurrencyAmount);

public class CurrencyItemContainerModel : BaseContainerModel<CurrencyItemModel>
{
    public CurrencyItemContainerModel(List<CurrencyItemModel>? models = null) => Models = models;
}
