/*
 * Builds the scene of the purchase preview by pairing its loader with a new view model, and sets
 * up test scenes that give the same view model a fixed model with no loader behind it.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Store.Preview;

/// <summary>The popup that asks before anything is paid.</summary>
static class PurchasePreviewPopup
{
    public const string Name = "PurchasePreviewPopup";

    public static SceneObject Build() => new PurchasePreviewLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("store-preview")]
    static SceneObject Pack() => Try(StoreExamples.Pack, new("GOLD", 2460));

    [TestScene("store-preview-bundle")]
    static SceneObject Bundle() => Try(StoreExamples.Bundle, null);

    [TestScene("store-preview-buying")]
    static SceneObject Buying() => Try(StoreExamples.Pack, new("GOLD", 2460), isBuying: true);

    /// <summary>
    /// isBuying sets TakesLong as well, so the buying scene shows the late state: the balance row
    /// stays hidden although 2460 gold is passed.
    /// </summary>
    static SceneObject Try(StoreItemData item, CurrencyItemModel? balance, bool isBuying = false) =>
        StoreExamples.OverPage(new PurchasePreviewPopupViewModel
        {
            Model = new(item, new(item, null) { IsWaiting = isBuying }, balance, TakesLong: isBuying),
        });
}
