namespace Fieldmark.Client.LiveAssets;

/// <summary>What a live asset shows, or that it is a file of data.</summary>
public enum AssetType
{
    Avatar = 0,
    Banner = 1,
    Ball = 2,
    CardBack = 3,
    Character = 4,
    DataFile = 5,
    StoreItem = 6,
    Pack = 7,
    Currency = 8,
    Pass = 9,
    PassLarge = 10,
    CurrencyLarge = 11,
    BundleVisual = 12,
    PassImage = 13,
    StoreBanner = 14,
}
