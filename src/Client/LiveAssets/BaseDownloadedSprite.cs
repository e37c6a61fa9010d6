namespace Fieldmark.Client.LiveAssets;

/// <summary>Shows a live picture in an image, which can fill it in part.</summary>
public abstract class BaseDownloadedSprite<T> : BaseDownloadedAsset<T, Image, Sprite> where T : struct, Enum
{
    protected override AssetLocationConfig<T, Sprite>? GetConfig(IBaseAssetLoaderOptions<T> options, T type) => options.GetSpriteConfig(type);

    protected override IObservable<Sprite> Load(IBaseAssetLoaderService<T> assetLoaderService, string assetID, T type, float width) =>
        assetLoaderService.GetSprite(assetID, type, width);

    protected override void Show(Sprite? file) => Image.Sprite = file;

    protected override Vector2 SizeOf(Sprite file) => file.Size;
}

/// <summary>Shows a live picture of this game in an image.</summary>
public sealed class DownloadedSprite : BaseDownloadedSprite<AssetType>;
