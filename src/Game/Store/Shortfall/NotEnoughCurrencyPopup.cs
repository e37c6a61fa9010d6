using Fieldmark.Client.Ui;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shortfall;

/// <summary>The popup for a player who can't pay, here or in the market.</summary>
static class NotEnoughCurrencyPopup
{
    public const string Name = "NotEnoughCurrencyPopup";

    public static SceneObject Build()
    {
        var view = new NotEnoughCurrencyPopupViewModel();
        return new SceneObject(Name, view).And(new NotEnoughCurrencyLocationLoader { ViewModel = view, NavigateBackOnError = true });
    }

    [TestScene("store-short")]
    static SceneObject Coins() => Try("GOLD", 120, 450, 1000);

    [TestScene("store-short-no-offer")]
    static SceneObject Tickets() => Try("TICKET");

    static SceneObject Try(string currency, params int[] purses) => StoreExamples.OverPage(new NotEnoughCurrencyPopupViewModel
    {
        Model = new(
            new Dictionary<string, int> { [currency] = 120 },
            new(purses.Select(amount => new SmallStoreItemModel(StoreExamples.Gold(amount), null, null))),
            OnCancelPressed: null),
    });
}
