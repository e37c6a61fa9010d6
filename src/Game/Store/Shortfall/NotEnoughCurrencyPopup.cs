/*
 * Wraps the loader and a view model that starts without a model as the popup's scene, while two
 * test scenes put a hand-made model over the example page.
 */
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shortfall;

/// <summary>The popup for a player who can't pay, here or in the market.</summary>
static class NotEnoughCurrencyPopup
{
    public const string Name = "NotEnoughCurrencyPopup";

    public static SceneObject Build() =>
        new NotEnoughCurrencyLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("store-short")]
    static SceneObject Coins() => Try("GOLD", 120, 450, 1000);

    [TestScene("store-short-no-offer")]
    static SceneObject Tickets() => Try("TICKET");

    /// <summary>
    /// The lack is 120 whatever the purses are. With no purses the suggestions are empty, which
    /// shows the popup's other branch.
    /// </summary>
    static SceneObject Try(string currency, params int[] purses) => StoreExamples.OverPage(new NotEnoughCurrencyPopupViewModel
    {
        Model = new(
            new Dictionary<string, int> { [currency] = 120 },
            new(purses.Select(amount => new SmallStoreItemModel(StoreExamples.Gold(amount), null, null))),
            OnCancelPressed: null),
    });
}
