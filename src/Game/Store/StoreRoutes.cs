using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Store;

/// <summary>The ways about the store. Those that end in a slash go on with the id of an offer.</summary>
static class StoreRoutes
{
    public const string PurchasePreview = "/frontend/purchase-preview/", ItemDetails = "/frontend/shop-item-popup/";

    public const string ItemId = "storeItemId", ItemSegment = ":" + ItemId;

    public static string PreviewOf(StoreItemData item) => PurchasePreview + Uri.EscapeDataString(item.Id);

    public static string DetailsOf(StoreItemData item) => ItemDetails + Uri.EscapeDataString(item.Id);

    /// <param name="untilNextPopup">Another popup is about to open, and what is in sight stays there until then.</param>
    public static void GoToStore(this INavigationService navigation, bool untilNextPopup = false)
    {
        var parameters = new Parameters { { "FrontendTab", FrontendTab.Store } };
        if (untilNextPopup)
            parameters.Add(SceneNavigator.KeepsPicture, true);
        navigation.PushState("/frontend", parameters);
    }
}
