using System.Collections.Immutable;
using System.Security.Cryptography;
using System.Text;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Printed;

/// <summary>What a player wants printed, and where to.</summary>
sealed record Wish(string Currency, IReadOnlyList<string> CopyIds, bool WantsCases, string Country, string BillingCountry, string Delivery);

/// <summary>A wish with its prices, in hundredths of its currency. An order keeps it, so later prices change nothing.</summary>
/// <param name="ItemPrice">Cards and cases, with tax.</param>
public sealed record Quote(
    string Currency, ImmutableList<OwnedCard> Copies, bool HasCases, string Country, string Delivery, int ItemPrice, int Tax, int Postage)
{
    internal int Total => ItemPrice + Postage;

    internal bool CanHaveCases => Copies.Count is > 0 and <= Printing.MostMagneticCases;

    internal IEnumerable<Delivery> Deliveries => DeliveriesFor(Copies.Count);

    /// <summary>Equal for two quotes exactly when the player would get and pay the same.</summary>
    internal string Fingerprint => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        $"{Currency} {string.Join(',', Copies.Select(copy => copy.Id))} {HasCases} {Country} {Delivery} {ItemPrice} {Tax} {Postage}")));

    internal int PostageOf(Delivery delivery) => delivery.Price + Printing.SurchargeFor(Country);

    /// <summary>Prices a wish, or refuses it. One that is too small or has no country yet still gets its price.</summary>
    internal static Quote For(Wish wish, PlayerState player, GameWorld world)
    {
        if (!Printing.Currencies.Contains(wish.Currency) || !IsKnown(wish.Country) || !IsKnown(wish.BillingCountry)
            || wish.CopyIds.Count > Printing.LargestOrder || wish.CopyIds.Distinct().Count() < wish.CopyIds.Count)
            throw new Refusal(ErrorCodes.RequestInvalid);
        var copies = wish.CopyIds.Select(player.PrintableCopy).ToImmutableList();
        var deliveries = DeliveriesFor(copies.Count).ToList();
        var delivery = deliveries.Find(offered => offered.Id == wish.Delivery) ?? deliveries[0];
        var items = copies.Sum(copy => Printing.PriceOf(world.Cards[copy.CardId].Tier) + (wish.WantsCases ? Printing.MagneticCase : 0));
        var rate = Printing.TaxRateIn(wish.BillingCountry is "" ? wish.Country : wish.BillingCountry);
        var quote = new Quote(wish.Currency, copies, wish.WantsCases, wish.Country, delivery.Id, items, items * rate / (100 + rate), 0);
        if (wish.WantsCases && !quote.CanHaveCases)
            throw new Refusal(ErrorCodes.CasesUnavailable);
        return copies.IsEmpty ? quote : quote with { Postage = quote.PostageOf(delivery) };

        static bool IsKnown(string country) => country is "" || Printing.Countries.ContainsKey(country);
    }

    static IEnumerable<Delivery> DeliveriesFor(int copies) => Printing.Deliveries.Where(delivery => copies <= delivery.MostCards);
}
