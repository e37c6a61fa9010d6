using System.Globalization;

namespace Fieldmark.Client.Core.Tables;

/// <summary>How amounts of a currency are written, with {0} for the number, and what it is called.</summary>
public sealed record CurrencyDefinition(string FormatString, LocalizedString LocString);

/// <summary>The currencies of the game and those that printed cards are paid in.</summary>
public static class Currencies
{
    /// <summary>Amounts of a currency that has no row here are plain numbers.</summary>
    public static BaseMapping<string, CurrencyDefinition?> IdToCurrencyDefinitionMapping { get; } = new("GOLD", null,
        new("GOLD", new("{0}", "currencies.gold")),
        new("TICKET", new("{0}", "rewards.types.tickets")),
        new("GBP", new("£{0}", "currencies.pound")),
        new("USD", new("${0}", "currencies.dollar")),
        new("EUR", new("{0} €", "currencies.euro")));

    public static string GetPriceString(this BaseMapping<string, CurrencyDefinition?> mapping, string price, string currencyId) =>
        mapping.GetDataForId(currencyId)?.FormatString.Replace("{0}", price) ?? price;

    public static string GetPriceString(this BaseMapping<string, CurrencyDefinition?> mapping, int price, string currencyId) =>
        mapping.GetPriceString(price.ToString(CultureInfo.InvariantCulture), currencyId);

    /// <summary>A price as screens show it, also a large one.</summary>
    public static string Price(int amount, string currencyId) =>
        IdToCurrencyDefinitionMapping.GetPriceString(Counts.InThousands(amount), currencyId);
}
