/*
 * Gives store tests the gestures of a player as extensions of TestGame. InStore must come first,
 * since the others look for offers on the open store screen. Choose builds on ButtonOf, which
 * finds an offer by its text and scrolls to it, and stops at the question without buying.
 */
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Store.Shelf;
using Fieldmark.Game.Store.Tiles;
using SkiaSharp;

namespace Fieldmark.Game.Tests.Store;

/// <summary>What a player does in the store.</summary>
static class Shopping
{
    public static TestGame InStore(this TestGame game)
    {
        game.Tap("Store");
        // Tiles without a name of their own are the offers for money, and they can come later than
        // the rest.
        game.StepUntil(() => game.Tiles().Any(tile => tile.Model!.Name == null), "The offers for money");
        game.Step(0.5);
        return game;
    }

    public static IEnumerable<SmallStoreItemViewModel> Tiles(this TestGame game) =>
        game.Runtime.Scenes.FindAll<SmallStoreItemViewModel>().Where(tile => tile.IsLive);

    /// <summary>Scrolls to the tile that this text names, and answers its button.</summary>
    public static SceneObject ButtonOf(this TestGame game, string text)
    {
        var shelf = game.See<StoreScreenViewModel>().Object;
        Label? label = null;
        game.StepUntil(() => (label = shelf.FindAll<Label>().FirstOrDefault(Names)) != null, text);
        var tile = label!.Object;
        // The label may sit deep inside its tile, so this climbs to the nearest ancestor that also
        // holds a buy button.
        while (!tile.FindAll<StoreBuyButtonViewModel>().Any())
            tile = tile.Parent!;
        shelf.FindAll<ScrollView>().First().Show(tile, margin: 60);
        game.Step();
        return tile.FindAll<StoreBuyButtonViewModel>().First();

        // Labels inside an amount container are passed over, as their text could equal that of an
        // offer.
        bool Names(Label label) => label.IsLive && label.Text == text && label.Object.GetInParents<StoreItemAmountContainerViewModel>() == null;
    }

    /// <summary>Up to the question before the purchase. Answers where its button is.</summary>
    public static SKPoint Choose(this TestGame game, string offer, string price)
    {
        game.Tap(game.ButtonOf(offer));
        return game.PlaceOf($"Buy for {price}");
    }
}
