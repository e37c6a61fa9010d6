using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Game.Trading.Page;

/// <summary>The tab that leads to one side of the market.</summary>
public sealed record TradingTabModel(TradingTab Type) : TabModel;

public sealed class TradingTabContainerModel : BaseContainerModel<TradingTabModel>;
