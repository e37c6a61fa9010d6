using Fieldmark.Client.Core.Tables;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>An amount of a currency.</summary>
public readonly record struct Price(int Amount, string CurrencyId)
{
    public string Text => Currencies.Price(Amount, CurrencyId);

    public static Price operator -(Price price) => price with { Amount = -price.Amount };
}
