namespace Fieldmark.Client.LiveAssets;

/// <summary>Loads the live assets of this game.</summary>
public sealed class AssetLoaderService : BaseAssetLoaderService<AssetType>;
