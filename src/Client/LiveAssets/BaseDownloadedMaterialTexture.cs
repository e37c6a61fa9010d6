namespace Fieldmark.Client.LiveAssets;

/// <summary>Covers a thing that can be turned over or opened with a live picture; with that of all such things until it has come.</summary>
public abstract class BaseDownloadedMaterialTexture<T> : BaseDownloadedAsset<T, RawImage, Material> where T : struct, Enum
{
    protected override AssetLocationConfig<T, Material>? GetConfig(IBaseAssetLoaderOptions<T> options, T type) =>
        options.GetTextureMaterialConfig(type);

    protected override IObservable<Material> Load(IBaseAssetLoaderService<T> assetLoaderService, string assetID, T type, float width) =>
        assetLoaderService.GetTextureMaterial(assetID, type, width);

    protected override void Show(Material? file) => Image.Picture = file?.MainTexture;

    protected override Vector2 SizeOf(Material file) => new(file.MainTexture!.Width, file.MainTexture.Height);
}

/// <summary>Covers card backs and packs of this game.</summary>
public sealed class DownloadedMaterialTexture : BaseDownloadedMaterialTexture<AssetType>;
