/*
 * Builds the store's scene from its loader and view model, and offers a test scene with a
 * hand-made model in the loader's place.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shelf;

/// <summary>The store's page of the home screen.</summary>
static class StorePage
{
    public static SceneObject Build() => new StoreScreenLocationLoader { ViewModel = new() }.AsScene("Store");

    /// <summary>
    /// With no season pass and no first categories both sections are hidden, so the large bundle
    /// comes first. The clip and the free pack get null for their buttons' action; the third tile
    /// is built from a whole offer instead.
    /// </summary>
    [TestScene("store")]
    static SceneObject Try() => new("Scene", new StoreScreenViewModel
    {
        Model = new(
            new TopBarModel(new Dictionary<string, int> { ["GOLD"] = 999_999_999 }, "GOLD", "TICKET"),
            BattlePass: null,
            FirstCategories: [],
            [new LargeStoreItemModel(StoreExamples.Bundle, null)],
            [
                new(new("store.free", "Card packs", "", "", 0, ""), new(
                [
                    new("store.adPack.name", new(new("GOLD_S", AssetType.StoreItem), "store.adPack.amount"), new(null) { IsAd = true }),
                    new("store.freePack.name", new(new("PACK_FREE", AssetType.Pack), "store.freePack.amount"), new(null) { IsFree = true }),
                    new(StoreExamples.Pack, null, static () => { }),
                ])),
            ]),
    });
}
