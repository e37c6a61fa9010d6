namespace Fieldmark.Game.Trading.Page;

/// <summary>The two sides of the market.</summary>
public enum TradingTab
{
    Buy = 0,
    Sell = 1,
}
