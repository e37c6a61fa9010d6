namespace Fieldmark.Client.LiveAssets;

/// <summary>Says for each type of asset where its files lie. There is no answer for a type that has no objects of that kind.</summary>
public interface IBaseAssetLoaderOptions<T> where T : struct, Enum
{
    SpriteConfig<T>? GetSpriteConfig(T type);

    MeshConfig<T>? GetMeshConfig(T type);

    TextureConfig<T>? GetTextureConfig(T type);

    TextAssetConfig<T>? GetTextAssetConfig(T type);

    TextureMaterialAssetConfig<T>? GetTextureMaterialConfig(T type);
}
