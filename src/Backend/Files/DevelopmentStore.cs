using System.Text.Json;
using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.World;
using Microsoft.AspNetCore.Http;

namespace Fieldmark.Backend.Files;

/// <summary>
/// Stands in for the store of a platform, where money is paid: it knows its products and their prices, and gives out a
/// receipt for every purchase without asking for a card. Only the account that a receipt names can redeem it.
/// </summary>
sealed class DevelopmentStore(Tokens tokens)
{
    public const string Products = "/DevelopmentStore/products";
    public const string Purchases = "/DevelopmentStore/purchases";

    // In hundredths, the same number in every currency.
    static readonly Dictionary<string, int> Prices = new()
    {
        ["gold_80"] = 99,
        ["gold_450"] = 499,
        ["gold_1000"] = 999,
        ["welcome_bundle"] = 299,
    };

    /// <summary>GET with "currency": every product with its price, as a number and ready for the screen.</summary>
    public async Task List(HttpContext call)
    {
        var currency = (string?)call.Request.Query["currency"] is ("GBP" or "EUR") and var known ? known : "USD";
        await Answer(call, json =>
        {
            json.WriteStartArray();
            foreach (var (product, price) in Prices)
            {
                json.WriteStartObject();
                json.WriteString("id", product);
                json.WriteString("currency", currency);
                json.WriteNumber("price", price / 100m);
                json.WriteString("priceText", Printing.Text(price, currency, call.Request.Headers.AcceptLanguage));
                json.WriteEndObject();
            }
            json.WriteEndArray();
        });
    }

    /// <summary>POST with "product" and "account", the player's id: the receipt in the shape in which platforms attach it.</summary>
    public async Task Purchase(HttpContext call)
    {
        var (product, account) = ((string?)call.Request.Query["product"], (string?)call.Request.Query["account"]);
        if (product is null || !Prices.ContainsKey(product) || account is not { Length: > 0 and <= 64 })
        {
            call.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }
        await Answer(call, json =>
        {
            json.WriteStartObject();
            json.WriteString("Payload", tokens.Receipt(account, product));
            json.WriteEndObject();
        });
    }

    static async Task Answer(HttpContext call, Action<Utf8JsonWriter> write)
    {
        call.Response.ContentType = "application/json";
        await using var json = new Utf8JsonWriter(call.Response.BodyWriter);
        write(json);
    }
}
