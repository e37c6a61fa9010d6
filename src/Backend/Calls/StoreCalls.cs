using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.Store.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Offers = Fieldmark.Backend.World.Store;
using Platform = Games.Corvane.TesselMobilePresentation.Store.V1.Store;

namespace Fieldmark.Backend.Calls;

/// <summary>Sells for the currencies of the game, and hands out what was paid for with money.</summary>
sealed class StoreCalls(PlayerStore players, PlayerClock clock, Rewards rewards, Tokens tokens) : StoreService.StoreServiceBase
{
    public override Task<Empty> PurchaseItem(PurchaseItemRequest request, ServerCallContext call) => players.Act(call, player =>
    {
        if (Offers.Find(request.StoreItemId, clock.Now) is not { ProductId: null } offer || player.HasUsedUp(offer))
            throw new Refusal(ErrorCodes.OfferUnavailable);
        return rewards.Award(player.Pay(offer.Currency, offer.Price).UseUp(offer), offer.Goods);
    });

    /// <summary>
    /// A receipt counts once, and asking again with the same one is no fault: the client does so until it hears an answer.
    /// </summary>
    public override Task<Empty> RedeemPurchase(RedeemPurchaseRequest request, ServerCallContext call) => players.Act(call, player =>
    {
        // Receipts of the stores on telephones can't be checked here, so only those of the development store count.
        if (request.Store is not (Platform.Development or Platform.Unspecified)
            || tokens.Read(request.Receipt.ToStringUtf8(), TokenUse.Receipt) is not { } receipt || receipt.Player != player.Id)
            throw new Refusal(ErrorCodes.ReceiptInvalid);
        var use = "receipt " + receipt.Id;
        if (player.UsedOnce.Contains(use))
            return player;
        // What was paid for is handed out, even when the offer has ended meanwhile.
        var offer = Offers.Offers(receipt.IssuedAt).FirstOrDefault(offer => offer.ProductId == receipt.Item);
        if (offer is null || player.HasUsedUp(offer))
            throw new Refusal(ErrorCodes.OfferUnavailable);
        return rewards.Award((player with { UsedOnce = player.UsedOnce.Add(use) }).UseUp(offer), offer.Goods);
    });
}
