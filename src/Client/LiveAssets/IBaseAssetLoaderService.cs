namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// The way to everything that the backend can replace while the game runs. A stream yields the default of its type until the asset is here,
/// if there is one; then the asset, and again when it has changed. Whoever unsubscribes must no longer use it.
/// </summary>
/// <remarks>
/// Pictures can be asked for by how many pixels wide they are shown at most. A smaller copy, which takes less memory and time, may then do;
/// and until that is made, the sharpest copy that somebody else shows stands in for it.
/// </remarks>
public interface IBaseAssetLoaderService<T> where T : struct, Enum
{
    IObservable<Sprite> GetSprite(string assetID, T type, float width = float.PositiveInfinity);

    IObservable<Mesh> GetMesh(string assetID, T type);

    IObservable<SKImage> GetTexture(string assetID, T type, float width = float.PositiveInfinity);

    IObservable<string?> GetTextAsset(string assetID, T type);

    IObservable<Material> GetTextureMaterial(string assetID, T type, float width = float.PositiveInfinity);
}
