/*
 * Gives the market tests their vocabulary as extensions of TestGame. Some methods read the current
 * state from the services, and the others work the page by taps and keys and wait for what should
 * appear. They build on one another: Sell needs a card on the transfer list and the selling side
 * open, and goes through BeginSale and TypePrice.
 */
using System.Globalization;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Trading.CreateSale;
using Fieldmark.Game.Trading.Page;
using Fieldmark.Game.Trading.Pieces;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Tests.Trading;

/// <summary>What players do on the market, and what they have.</summary>
static class Trader
{
    /// <summary>
    /// The collection must know the card, since a missing entry throws here instead of counting as
    /// zero.
    /// </summary>
    public static int CopiesOf(this TestGame game, CardData card) =>
        game.First(game.Get<ICardCollectionService>().GetCard(card.Id))!.Copies;

    /// <summary>A card that is worth 48 coins, and of which a rich player has one copy in no deck.</summary>
    public static CardData SpareCard(this TestGame game, int seasonsAgo = 0)
    {
        // Counts back from the season that is active now, so 1 means the one before.
        var season = game.First(game.Get<ISeasonsService>().ActiveSeason)!.SeasonNumber - seasonsAgo;
        return game.First(game.Get<ICardCollectionService>().OnDataChanged).Values
            .First(card => card is { CardData: { Tier: CardTier.Tier5, Variant: null }, Copies: <= 1 } && card.CardData.Season == season)
            .CardData;
    }

    public static TradingCardData[] Offers(this TestGame game) =>
        game.First(game.Get<ITradingService>().OnFilteredBuyOffersChanged).Cards;

    /// <summary>
    /// Inside wants a function with a result, so the action is wrapped and a zero returned.
    /// </summary>
    public static void Do(this TestGame game, Action<ITradingService> action) => game.Inside(() =>
    {
        action(game.Get<ITradingService>());
        return 0;
    });

    public static void OpenMarket(this TestGame game, TradingTab side)
    {
        game.Tap("Market");
        game.See("Market");
        game.Step(0.5);
        // The market opens on the buying side, so that one needs no tap.
        if (side == TradingTab.Sell)
            game.Tap(game.See<TradingTabViewModel>(tab => tab.Model!.Type == side));
        game.Settle();
    }

    /// <summary>
    /// A null price finds a card that is not yet for sale, because a missing amount equals null.
    /// </summary>
    public static TradingCardViewModel Tile(this TestGame game, CardData card, int? price) =>
        game.See<TradingCardViewModel>(tile => tile.Model!.Card.Id == card.Id && tile.Model.InstantBuyPrice?.Amount == price);

    public static void BeginSale(this TestGame game, CardData card)
    {
        game.Tap(game.Tile(card, price: null));
        game.See<TradingCreateSaleViewModel>();
        game.Step(0.5);
    }

    public static void TypePrice(this TestGame game, int price)
    {
        game.Tap(game.See<TradingCreateSaleViewModel>().Object.FindAll<TextField>().Single());
        // From the end of the field, six deletions clear a price of up to six digits, whatever
        // stood there.
        game.Key("End");
        for (var i = 0; i < 6; i++)
            game.Key("Backspace");
        game.Type(price.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>From the transfer list to the market, for a day.</summary>
    public static void Sell(this TestGame game, CardData card, int price)
    {
        game.BeginSale(card);
        game.TypePrice(price);
        game.Tap("Put up for sale");
        game.Settle();
        // Waits for the tile with its price, which is the proof that the order was accepted.
        game.Tile(card, price);
    }

    public static void Search(this TestGame game, CardData card)
    {
        game.Tap("Name, club or ability");
        game.Type($"{card.SecondName},{card.Number}");
        game.Key("Return");
    }
}
