namespace Fieldmark.Client.LiveAssets;

/// <summary>What covers a thing that can be turned over or opened, such as a card or a pack.</summary>
public sealed record Material(SKImage? MainTexture);
