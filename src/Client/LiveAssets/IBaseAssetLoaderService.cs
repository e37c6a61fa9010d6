namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// The way to everything that the backend can replace while the game runs. A stream yields the asset as soon as it is here, and again
/// when it has changed; whoever unsubscribes must no longer use it.
/// </summary>
public interface IBaseAssetLoaderService<T> where T : struct, Enum
{
    IObservable<Sprite> GetSprite(string assetID, T type);

    /// <param name="width">
    /// How many pixels wide it is shown at most. A smaller copy, which takes less memory and time, may then do; and until that is made,
    /// the sharpest copy that somebody else shows stands in for it.
    /// </param>
    IObservable<SKImage> GetTexture(string assetID, T type, float width = float.PositiveInfinity);

    IObservable<Mesh> GetMesh(string assetID, T type);

    IObservable<string?> GetTextAsset(string assetID, T type);
}
