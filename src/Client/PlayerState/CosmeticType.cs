namespace Fieldmark.Client.PlayerState;

/// <summary>What a cosmetic item decorates.</summary>
public enum CosmeticType
{
    Invalid = 0,
    Avatar = 1,
    Ball = 2,
    Banner = 3,
    CardBack = 4,
}
