using System.Globalization;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Where the assets of one type lie, as one kind of object.</summary>
/// <param name="LocationFormat">The file's name; {0} is the asset's id.</param>
/// <param name="Default">What is seen while the real one loads. It is made when it is first needed.</param>
public abstract record AssetLocationConfig<T, TFile>(T Type, string LocationFormat, Lazy<TFile>? Default) where TFile : class
{
    public TFile? DefaultValue => Default?.Value;

    /// <summary>How many pixels wide the pictures are, so that smaller copies of them can be made.</summary>
    public int Width { get; init; }

    public string GetLocation(string assetID) => string.Format(CultureInfo.InvariantCulture, LocationFormat, assetID);

    /// <summary>How often a picture can be halved and still be at least as wide as it is shown.</summary>
    public int GetHalvings(float width) => (Width / width) switch { >= 4 => 2, >= 2 => 1, _ => 0 };
}

public sealed record SpriteConfig<T>(T Type, string LocationFormat, Lazy<Sprite>? Default = null)
    : AssetLocationConfig<T, Sprite>(Type, LocationFormat, Default);

public sealed record MeshConfig<T>(T Type, string LocationFormat, Lazy<Mesh>? Default = null)
    : AssetLocationConfig<T, Mesh>(Type, LocationFormat, Default);

public sealed record TextureConfig<T>(T Type, string LocationFormat, Lazy<SKImage>? Default = null)
    : AssetLocationConfig<T, SKImage>(Type, LocationFormat, Default);

public sealed record TextAssetConfig<T>(T Type, string LocationFormat, Lazy<string>? Default = null)
    : AssetLocationConfig<T, string>(Type, LocationFormat, Default);

public sealed record TextureMaterialAssetConfig<T>(T Type, string LocationFormat, Lazy<Material>? Default = null)
    : AssetLocationConfig<T, Material>(Type, LocationFormat, Default);
