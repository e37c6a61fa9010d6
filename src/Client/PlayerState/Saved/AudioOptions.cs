namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>The values of the sound set by which the player's volumes are heard.</summary>
public sealed record AudioOptions(uint MusicVolumeParam, uint SfxVolumeParam);
