/*
 * Pins the exact bytes that protobuf makes of messages from several of the game's services.
 * Messages pairs a hex string with a filled message, and Is_written_as serialises the message and
 * compares the two texts. A changed field number, type or presence rule therefore fails here
 * before it reaches a program that reads the old layout. Nothing is parsed back, so the rows speak
 * for writing alone.
 */
using Games.Corvane.TesselMobilePresentation.Decks.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.Printing.V1;
using Games.Corvane.TesselMobilePresentation.Store.V1;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Google.Protobuf;
using Xunit;
using Frontend = Games.Corvane.TesselMobilePresentation.V1;
using Profiles = Games.Corvane.TesselMobilePresentation.Profile.V1;

namespace Fieldmark.Backend.Tests;

/// <summary>Messages as they go over the wire: other programs count on every byte.</summary>
public sealed class ProtocolTests
{
    /// <summary>
    /// In a row, a tag byte is the field number times eight plus the wire type. In the first one 0A
    /// is field 1 with a length, 03 the length of "abc", and 80 A3 05 the varint 86400 (35 * 128 +
    /// 5 * 16384). Field 16 needs a two-byte tag, 82 01, and -5 takes ten bytes. Rows with 0A 00
    /// show that an empty or false value that was set is still written, unlike one that is absent.
    /// </summary>
    public static TheoryData<string, IMessage> Messages => new()
    {
        {
            "0A 03 61 62 63 12 04 08 80 A3 05 18 FA 01",
            new CreateSellOrderRequest { CardInstanceId = "abc", Duration = new() { Seconds = 86400 }, CurrencyAmount = 250 }
        },
        { "0A 00 10 01 18 01", new SearchSellOrdersRequest
            {
                Filters = new(),
                SortBy = SearchSellOrdersRequest.Types.SortByField.SortByPrice,
                SortOrder = SearchSellOrdersRequest.Types.SortOrder.Ascending,
            }
        },
        { "0A 00", new SearchSellOrdersRequest.Types.Filters { Printability = false } },
        { "0A 02 08 01 12 00", new SearchSellOrdersRequest.Types.Filters { Printability = true, CardIds = new() } },
        { "08 B0 09 10 23", new BuyNowResponse { StartingScore = 1200, ScoreDelta = 35 } },
        {
            "08 01 12 03 61 62 63 18 F4 03",
            new GetSellOrderCreationViewModelResponse.Types.RecentlySoldCard { Printable = true, CurrencyId = "abc", BoughtAtPrice = 500 }
        },
        { "08 01 82 01 02 41 31", new WatchOrderResponse { State = WatchOrderResponse.Types.State.Created, OrderId = "A1" } },
        { "0A 03 55 53 44 22 00", new EstimateCostRequest { CurrencyCode = "USD", ShippingDetails = new() } },
        { "0A 03 55 53 44 12 02 47 42", new Frontend.WatchRequest { CurrencyCode = "USD", CountryCode = "GB" } },
        { "3A 00", new Frontend.WatchResponse { Cosmetics = new() } },
        { "82 01 00", new Frontend.WatchResponse { AccountConnections = new() } },
        { "0A 00", new Frontend.PurchaseCost { ExternalStoreItemId = "" } },
        { "0A 03 41 6E 6E 22 00 28 01", new Profiles.Profile { DisplayName = "Ann", Competition = new(), Locked = true } },
        { "12 00", new UpsertDeckRequest { Deck = new() } },
        { "0A 00", new FindMatchResponse { MatchFound = new() } },
        { "18 01", new MatchServer { GrpcInsecure = true } },
        { "08 03 1A 01 78", new RedeemPurchaseRequest { Store = Store.Development, Receipt = ByteString.CopyFromUtf8("x") } },
        { "18 FB FF FF FF FF FF FF FF FF 01", new CompetitionPointsChanged { PointsAwarded = -5 } },
        { "40 07 48 01", new SellOrderCompleted { Printable = true, TransactionTax = 7 } },
        { "20 04", new CompetitionWeekEnded { Outcome = CompetitionOutcome.Relegated } },
    };

    /// <summary>
    /// BitConverter joins the bytes with hyphens, which become spaces to match the rows. Expected
    /// strings need upper-case hex and no space at the end.
    /// </summary>
    [Theory]
    [MemberData(nameof(Messages))]
    public void Is_written_as(string bytes, IMessage message) =>
        Assert.Equal(bytes, BitConverter.ToString(message.ToByteArray()).Replace('-', ' '));
}
