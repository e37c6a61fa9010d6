namespace Fieldmark.Game.LiveAssets;

/// <summary>The way to everything that the backend can replace while the game runs: a stream yields an asset now, and again when it has changed.</summary>
public interface IBaseAssetLoaderService<T> where T : struct, Enum
{
    /// <summary>The text of a file; null as long as there is none.</summary>
    IObservable<string?> GetTextAsset(string assetID, T type);
}
