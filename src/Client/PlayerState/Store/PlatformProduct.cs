namespace Fieldmark.Client.PlayerState.Store;

/// <summary>A product of the platform's store, with its price as the player reads it.</summary>
public sealed record PlatformProduct(string ProductId, string Price);
