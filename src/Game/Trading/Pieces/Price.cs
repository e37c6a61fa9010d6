/*
 * Pairs an amount with its currency, and turns the pair into text or into a button's model.
 */
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>An amount of a currency.</summary>
public readonly record struct Price(int Amount, string CurrencyId)
{
    public string Text => Currencies.Price(Amount, CurrencyId);

    /// <summary>On a button.</summary>
    public StoreCostModel With(LocalizedString words, Action? onPressed) => new(Text, onPressed) { CurrencyId = CurrencyId, Words = words };

    /// <summary>
    /// Keeps the currency: 48 gold becomes -48 gold.
    /// </summary>
    public static Price operator -(Price price) => price with { Amount = -price.Amount };
}
