/*
 * Finds the row that describes an asset type as a given kind of object, or null when that table
 * has none. A subclass fills the tables in its constructor, as init allows; one it doesn't set
 * stays empty.
 */
namespace Fieldmark.Client.LiveAssets;

/// <summary>A table for each kind of object. The first row of a type counts.</summary>
public abstract class BaseAssetLoaderOptions<T> : IBaseAssetLoaderOptions<T> where T : struct, Enum
{
    protected SpriteConfig<T>[] SpriteConfigs { get; init; } = [];

    /// <summary>
    /// AssetLoaderOptions sets no rows here, so its GetMeshConfig answers null for every type.
    /// </summary>
    protected MeshConfig<T>[] MeshConfigs { get; init; } = [];

    protected TextureConfig<T>[] TextureConfigs { get; init; } = [];

    protected TextAssetConfig<T>[] TextAssetConfigs { get; init; } = [];

    protected TextureMaterialAssetConfig<T>[] TextureMaterialAssetConfigs { get; init; } = [];

    /// <summary>
    /// T is a type parameter, for which == doesn't compile, hence Equals.
    /// </summary>
    public virtual SpriteConfig<T>? GetSpriteConfig(T type) => Array.Find(SpriteConfigs, row => row.Type.Equals(type));

    public virtual MeshConfig<T>? GetMeshConfig(T type) => Array.Find(MeshConfigs, row => row.Type.Equals(type));

    public virtual TextureConfig<T>? GetTextureConfig(T type) => Array.Find(TextureConfigs, row => row.Type.Equals(type));

    public virtual TextAssetConfig<T>? GetTextAssetConfig(T type) => Array.Find(TextAssetConfigs, row => row.Type.Equals(type));

    public virtual TextureMaterialAssetConfig<T>? GetTextureMaterialConfig(T type) =>
        Array.Find(TextureMaterialAssetConfigs, row => row.Type.Equals(type));
}
