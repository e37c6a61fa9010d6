using System.Reactive.Linq;
using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Reads live files of data.</summary>
public static class LiveData
{
    /// <summary>
    /// What the file holds, now and whenever it was replaced; null as long as there is no file. It is converted beside the game. One
    /// that can't be read is logged, and the last good one stays in force.
    /// </summary>
    public static IObservable<T?> GetData<T>(
        this IBaseAssetLoaderService<AssetType> loader, string file, IJSONService json, IGameLogger logger,
        Runtime runtime) where T : class =>
        loader.GetTextAsset(file, AssetType.DataFile).Select(text => string.IsNullOrEmpty(text)
            ? Observable.Return<T?>(null)
            : Observable.FromAsync(() => Task.Run(() => json.Deserialise<T>(text))).ObserveOn(runtime.MainThread).Catch((Exception e) =>
            {
                logger.Error($"\"{file}\" can't be read: {e.Message}");
                return Observable.Empty<T?>();
            })).Switch();
}
