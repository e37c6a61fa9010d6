using System.Globalization;

namespace Fieldmark.Backend.World;

/// <summary>What printed cards cost and where they are sent. Prices are in hundredths of the player's currency.</summary>
public static class Printing
{
    public const int MinimumOrder = 900, MagneticCase = 240;

    /// <summary>In copies.</summary>
    public const int LargestOrder = 25, MostMagneticCases = 10;

    /// <summary>Countries by their code.</summary>
    public static readonly IReadOnlyDictionary<string, Words> Countries = new Dictionary<string, Words>
    {
        ["AT"] = new("Austria", "Österreich"),
        ["AU"] = new("Australia", "Australien"),
        ["BE"] = new("Belgium", "Belgien"),
        ["BR"] = new("Brazil", "Brasilien"),
        ["CA"] = new("Canada", "Kanada"),
        ["CH"] = new("Switzerland", "Schweiz"),
        ["CZ"] = new("Czechia", "Tschechien"),
        ["DE"] = new("Germany", "Deutschland"),
        ["DK"] = new("Denmark", "Dänemark"),
        ["ES"] = new("Spain", "Spanien"),
        ["FI"] = new("Finland", "Finnland"),
        ["FR"] = new("France", "Frankreich"),
        ["GB"] = new("United Kingdom", "Vereinigtes Königreich"),
        ["GR"] = new("Greece", "Griechenland"),
        ["IE"] = new("Ireland", "Irland"),
        ["IT"] = new("Italy", "Italien"),
        ["JP"] = new("Japan", "Japan"),
        ["MX"] = new("Mexico", "Mexiko"),
        ["NL"] = new("Netherlands", "Niederlande"),
        ["NO"] = new("Norway", "Norwegen"),
        ["NZ"] = new("New Zealand", "Neuseeland"),
        ["PL"] = new("Poland", "Polen"),
        ["PT"] = new("Portugal", "Portugal"),
        ["SE"] = new("Sweden", "Schweden"),
        ["US"] = new("United States", "Vereinigte Staaten"),
        ["ZA"] = new("South Africa", "Südafrika"),
    };

    public static readonly IReadOnlyList<string> Currencies = ["GBP", "USD", "EUR"];

    /// <summary>The cheapest first.</summary>
    public static readonly IReadOnlyList<Delivery> Deliveries =
    [
        new("letter", 190, new("Letter, 8 to 12 days", "Brief, 8 bis 12 Tage"), MostCards: 15),
        new("parcel", 640, new("Parcel, 3 to 5 days, tracked", "Paket, 3 bis 5 Tage, verfolgbar"), LargestOrder),
    ];

    /// <summary>What is added to every delivery to these countries.</summary>
    public static int SurchargeFor(string country) => IsOverseas(country) ? 200 : 0;

    /// <summary>Prices hold the tax already; this is how many hundredths of the net price it is.</summary>
    public static int TaxRateIn(string country) => IsOverseas(country) ? 10 : 20;

    public static int PriceOf(CardTier tier) => tier switch
    {
        <= CardTier.Tier4 => 150,
        <= CardTier.Tier8 => 200,
        CardTier.Tier9 => 300,
        _ => 350,
    };

    /// <summary>A price ready for the screen: "$1.50", "£1.50", "1,50 €" for Germans.</summary>
    public static string Text(int hundredths, string currency, string? language)
    {
        var german = Words.Spoken(language) == "de";
        var amount = (hundredths / 100m).ToString("0.00", german ? CultureInfo.GetCultureInfo("de") : CultureInfo.InvariantCulture);
        var sign = currency switch { "GBP" => "£", "EUR" => "€", _ => "$" };
        return german ? $"{amount} {sign}" : sign + amount;
    }

    static bool IsOverseas(string country) => country is "AU" or "BR" or "CA" or "JP" or "MX" or "NZ" or "US" or "ZA";
}

/// <summary>A way to send printed cards.</summary>
public sealed record Delivery(string Id, int Price, Words Description, int MostCards);
