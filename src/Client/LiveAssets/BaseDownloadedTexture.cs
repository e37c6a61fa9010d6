namespace Fieldmark.Client.LiveAssets;

/// <summary>Shows a live picture as it is.</summary>
public abstract class BaseDownloadedTexture<T> : BaseDownloadedTexture<T, RawImage> where T : struct, Enum
{
    protected override void Show(SKImage? file) => Image.Picture = file;
}

/// <summary>The same for a graphic that makes more of the picture.</summary>
public abstract class BaseDownloadedTexture<T, TImage> : BaseDownloadedAsset<T, TImage, SKImage>
    where T : struct, Enum where TImage : PictureGraphic, new()
{
    protected override AssetLocationConfig<T, SKImage>? GetConfig(IBaseAssetLoaderOptions<T> options, T type) => options.GetTextureConfig(type);

    protected override IObservable<SKImage> Load(IBaseAssetLoaderService<T> assetLoaderService, string assetID, T type, float width) =>
        assetLoaderService.GetTexture(assetID, type, width);

    protected override Vector2 SizeOf(SKImage file) => new(file.Width, file.Height);
}

/// <summary>Shows a live picture of this game as it is.</summary>
public sealed class DownloadedTexture : BaseDownloadedTexture<AssetType>;
