/*
 * Covers what the store, codes and rewards do at their limits: goods already owned, a full wallet,
 * a code used before and a second receipt. The tests run against a TestBackend over its real gRPC
 * and HTTP ports. They change the player's state directly where a call would be roundabout, then
 * look at what the streams tell the client or, through Refused.With, at the error code of a
 * refusal.
 */
using System.Text.Json;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Codes.V1;
using Games.Corvane.TesselMobilePresentation.Store.V1;
using Google.Protobuf;
using Microsoft.Extensions.DependencyInjection;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>Nobody pays for what he can't get.</summary>
public sealed class StoreTests
{
    /// <summary>
    /// Winning the cosmetic must both take the offer from the stream and refuse a purchase by
    /// someone who still has the old offer on screen.
    /// </summary>
    [Fact]
    public async Task A_cosmetic_that_was_won_is_neither_offered_nor_sold()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var watching = client.Watch();
        // The first message has to be read before the change, so that the next one is the store as
        // it is after it.
        var offer = (await watching.Next()).Store.Items.First(item => item.PlacementId == "store.look.1");
        var players = backend.Running.Services.GetRequiredService<PlayerStore>();

        await players.Change((await players.Find(client.Id))!, null, player =>
            player with { Cosmetics = player.Cosmetics.Add(new OwnedCosmetic(offer.BundleVisual.Items[0].Id, false)) });

        Assert.DoesNotContain((await watching.Next()).Store.Items, item => item.StoreItemId == offer.StoreItemId);
        var store = new StoreService.StoreServiceClient(client.Calls);
        await Refused.With("offer_unavailable", async () => await store.PurchaseItemAsync(new() { StoreItemId = offer.StoreItemId }));
        // The free pack is refused as well when it is asked for as a purchase.
        await Refused.With("offer_unavailable", async () => await store.PurchaseItemAsync(new() { StoreItemId = "free-pack" }));
    }

    /// <summary>
    /// From 999,999,990 only 9 of the first 300 gold fit, which puts the limit at 999,999,999, and
    /// nothing of the second 300. Both awards are still reported, the second with an entry of 0,
    /// and then the reason follows.
    /// </summary>
    [Fact]
    public async Task A_wallet_that_is_nearly_full_says_what_has_arrived_and_why()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        // Commands is emptied so that the first one read below comes from the awards.
        await backend.Change(client, player => player with
        {
            Wallet = player.Wallet.SetItem(Currencies.Gold, 999_999_990), Commands = [],
        });
        var rewards = backend.Running.Services.GetRequiredService<Rewards>();
        await backend.Change(client, player => rewards.Award(rewards.Award(player, [Goods.Gold(300)]), [Goods.Gold(300)]));

        using var commands = client.WatchCommands();
        Assert.Equal(9, (await commands.Next()).RewardsAwarded.Rewards.Currency[Currencies.Gold]);
        Assert.Equal(0, (await commands.Next()).RewardsAwarded.Rewards.Currency[Currencies.Gold]);
        Assert.Equal("wallet-full", (await commands.Next()).ManagerSequenceTriggered.SequenceId);
    }

    /// <summary>
    /// The two codes differ in how long they stay used: one for good, the other for the season. The
    /// refusal has to say which.
    /// </summary>
    [Theory]
    [InlineData("KICKOFF", "code_used")]
    [InlineData("FLOODLIGHT", "code_used_this_season")]
    public async Task A_code_that_was_used_says_whether_it_will_ever_work_again(string code, string refusal)
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var codes = new CodesService.CodesServiceClient(client.Calls);
        await codes.RedeemAsync(new() { CodeId = code });
        await Refused.With(refusal, async () => await codes.RedeemAsync(new() { CodeId = code }));
    }

    [Fact]
    public async Task A_second_receipt_brings_no_second_welcome_bundle()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var http = new HttpClient { BaseAddress = new($"http://127.0.0.1:{backend.Running.FilePort}") };
        var store = new StoreService.StoreServiceClient(client.Calls);
        // Both receipts are bought before either is redeemed, so both are genuine when the first
        // brings the bundle.
        var (first, second) = (await Pay(), await Pay());

        await store.RedeemPurchaseAsync(first);

        await Refused.With("offer_unavailable", async () => await store.RedeemPurchaseAsync(second));
        // Repeating the receipt that was already redeemed is no error, unlike using another one
        // for the same bundle. A client that lost the first answer can therefore ask again.
        await store.RedeemPurchaseAsync(first);

        // Buys from the development store over HTTP for this client's account. The Payload text of
        // the JSON answer is what the backend takes as a receipt.
        async Task<RedeemPurchaseRequest> Pay()
        {
            using var bought = await http.PostAsync($"DevelopmentStore/purchases?product=welcome_bundle&account={client.Id}", null);
            using var receipt = JsonDocument.Parse(await bought.Content.ReadAsStringAsync());
            return new() { Receipt = ByteString.CopyFromUtf8(receipt.RootElement.GetProperty("Payload").GetString()) };
        }
    }
}
