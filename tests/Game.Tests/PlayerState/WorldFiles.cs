/*
 * Serves text files to the client from memory, with one BehaviorSubject per name, so that a
 * replaced file also reaches those who subscribed earlier. Asking and replacing both go through
 * File, which makes the entry on first use, so either may come first. Pictures, materials and
 * meshes never arrive.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Text;
using Fieldmark.Backend.World;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Engine.Drawing;
using SkiaSharp;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>Hands out files of data that the test can replace; at first those of the backend's world.</summary>
sealed class WorldFiles : IBaseAssetLoaderService<AssetType>
{
    /// <summary>
    /// Written by the backend's own writer, once for all instances; sharing it is harmless, as a
    /// string cannot change.
    /// </summary>
    static readonly Lazy<string> Cards = new(() =>
    {
        using var stream = new MemoryStream();
        CardDataFile.Write(stream, new GameWorld(JumpingClock.Common).Cards.Values);
        return Encoding.UTF8.GetString(stream.ToArray());
    });

    readonly Dictionary<string, BehaviorSubject<string?>> _files = new() { ["card-data.json"] = new(Cards.Value) };

    public IObservable<Sprite> GetSprite(string assetID, AssetType type, float width) => Observable.Never<Sprite>();

    public IObservable<SKImage> GetTexture(string assetID, AssetType type, float width) => Observable.Never<SKImage>();

    public IObservable<Material> GetTextureMaterial(string assetID, AssetType type, float width) => Observable.Never<Material>();

    public IObservable<Mesh> GetMesh(string assetID, AssetType type) => Observable.Never<Mesh>();

    public IObservable<string?> GetTextAsset(string assetID, AssetType type) => File(assetID);

    public void Replace(string name, string? text) => File(name).OnNext(text);

    /// <summary>
    /// An unknown name starts at null, which its subscribers get at once.
    /// </summary>
    BehaviorSubject<string?> File(string name) => _files.TryGetValue(name, out var file) ? file : _files[name] = new(null);
}
