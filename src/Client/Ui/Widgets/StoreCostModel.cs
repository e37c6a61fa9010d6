namespace Fieldmark.Client.Ui.Widgets;

/// <summary>What something costs, and what its button does.</summary>
/// <param name="AmountString">The price as it is written; empty for words that stand alone.</param>
public sealed record StoreCostModel(string AmountString, Action? OnBuyPressed)
{
    /// <summary>None for money, whose price says what it is in.</summary>
    public string? CurrencyId { get; init; }

    public bool IsFree { get; init; }

    /// <summary>What is said with the price, or instead of it.</summary>
    public LocalizedString Words { get; init; } = "store.asWritten";

    public bool CanBuy { get; init; } = true;

    /// <summary>It has been pressed, and the backend has not answered yet.</summary>
    public bool IsWaiting { get; init; }
}
