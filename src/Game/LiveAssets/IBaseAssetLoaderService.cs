namespace Fieldmark.Game.LiveAssets;

/// <summary>
/// The way to everything that the backend can replace while the game runs. A stream yields the asset as soon as it is here, and again
/// when it has changed; whoever unsubscribes must no longer use it.
/// </summary>
public interface IBaseAssetLoaderService<T> where T : struct, Enum
{
    IObservable<Sprite> GetSprite(string assetID, T type);

    IObservable<SKImage> GetTexture(string assetID, T type);

    IObservable<Mesh> GetMesh(string assetID, T type);

    IObservable<string?> GetTextAsset(string assetID, T type);
}
