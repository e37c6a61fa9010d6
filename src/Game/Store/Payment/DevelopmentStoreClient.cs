/*
 * Plays the part of a platform's store by asking a backend over HTTP for products and purchases.
 * Purchase asks the player on a sheet, fetches a payload from the server and keeps it as a receipt
 * in a file on the device. PendingReceipts reads from that record and ConfirmPendingPurchase takes
 * a receipt out of it. Initialise has to run first, since it supplies the services and attaches
 * the record to its storage.
 */
using System.Globalization;
using System.Net.Http.Headers;
using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Game.Store.Payment;

/// <summary>The store of a desktop: the one that a backend has for trying purchases out. It takes no money.</summary>
public sealed class DevelopmentStoreClient : IPlatformStore, IDisposable
{
    public const string FileName = "receipts.sav";

    sealed record Listing(string Id, string Currency, string PriceText);

    sealed record Purchased(string Payload);

    sealed record Receipts(PlatformReceipt[] Pending);

    // A friend's backend has a store too, and could send the game anywhere, or more than it can hold.
    readonly HttpClient _http = new(new SocketsHttpHandler { Proxy = new ExternalProxy(), AllowAutoRedirect = false })
    {
        Timeout = TimeSpan.FromSeconds(15), MaxResponseContentBufferSize = 100_000,
    };

    readonly DeviceRecord<Receipts> _receipts = new(FileName, static () => new([]));
    IRequestSettings _settings = null!;
    IJSONService _json = null!;
    PurchaseSheet _sheet = null!;
    Runtime _runtime = null!;

    void Initialise(
        IRequestSettings settings, IJSONService json, PurchaseSheet sheet, PersistentStore store, IFileIo fileIo, IGameLogger logger,
        Runtime runtime)
    {
        (_settings, _json, _sheet, _runtime) = (settings, json, sheet, runtime);
        _receipts.Attach(store, fileIo, logger, runtime);
    }

    PlatformReceipt[] Pending
    {
        get
        {
            // The file is read on first use. A stored record without the list yields null, which
            // counts as no receipts.
            if (!_receipts.IsLoaded)
                _receipts.Load();
            return _receipts.Value.Pending ?? [];
        }
    }

    public async Task<PlatformCatalogue> GetProducts(IReadOnlyList<string> productIds)
    {
        var listings = await Ask<Listing[]>(HttpMethod.Get, $"products?currency={CurrencyOf(_runtime.Device.Culture)}");
        var wanted = listings.Where(listing => productIds.Contains(listing.Id)).ToList();
        // The currency is that of the last wanted listing, and null when none of the products is
        // for sale.
        return new(wanted.ConvertAll(listing => new PlatformProduct(listing.Id, listing.PriceText)), wanted.LastOrDefault()?.Currency);
    }

    /// <summary>The store keeps no books, so a purchase has happened exactly when its receipt is on the disk.</summary>
    public async Task<PlatformReceipt?> Purchase(PlatformProduct product, string account)
    {
        try
        {
            // Declining ends here, before anything is sent to the server.
            if (!await _sheet.Ask(product))
                return null;

            // Escaping keeps an id or account that contains "&" or "=" from being read as further
            // parameters.
            var query = $"product={Uri.EscapeDataString(product.ProductId)}&account={Uri.EscapeDataString(account)}";
            var receipt = new PlatformReceipt(account, product, (await Ask<Purchased>(HttpMethod.Post, $"purchases?{query}")).Payload);
            // The receipt joins the pending ones before it is saved, so it can be found there even
            // when saving fails.
            _receipts.Change(new([.. Pending, receipt]));
            // A disk that fails has said so in the log. The receipt can still be redeemed in this run.
            await _receipts.Save().Catch(Observable.Return(Unit.Default));
            return receipt;
        }
        finally
        {
            // Runs after a refusal, a failure and a success alike, so the sheet can't stay open.
            _sheet.Hide();
        }
    }

    public IEnumerable<PlatformReceipt> PendingReceipts(string account) => Pending.Where(receipt => receipt.Account == account);

    public void ConfirmPendingPurchase(PlatformReceipt receipt)
    {
        _receipts.Change(new([.. Pending.Where(pending => pending != receipt)]));
        _receipts.SavePending();
    }

    public void Dispose()
    {
        _receipts.Dispose();
        _http.Dispose();
    }

    /// <summary>
    /// A language alone has no region, so a specific culture is found first: "de" becomes "de-DE",
    /// which gives "EUR". A culture without a name gives an empty currency.
    /// </summary>
    static string CurrencyOf(CultureInfo culture) =>
        CultureInfo.CreateSpecificCulture(culture.Name).Name is { Length: > 0 } name ? new RegionInfo(name).ISOCurrencySymbol : "";

    async Task<T> Ask<T>(HttpMethod method, string path)
    {
        // A missing address is reported as the same kind of exception as a failed connection, so
        // callers need only one way to handle both.
        var server = (await _settings.ApiSettings.FirstAsync()).Cluster.UpdatesUrl ?? throw new HttpRequestException("There is no store.");
        using var request = new HttpRequestMessage(method, $"{server.TrimEnd('/')}/DevelopmentStore/{path}");
        if (_runtime.Texts.Selected is { } locale)
            request.Headers.AcceptLanguage.Add(new StringWithQualityHeaderValue(locale.Culture.TwoLetterISOLanguageName));
        using var response = await _http.SendAsync(request);
        // Any status outside the 200s throws. As redirects are not followed, they end here as
        // failures too.
        var answer = await response.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync();
        return _json.Deserialise<T>(answer) ?? throw new HttpRequestException("The store has answered nothing.");
    }
}
