namespace Fieldmark.Game.App;

/// <summary>What a game is started with.</summary>
public sealed record GameOptions
{
    /// <summary>The folder for everything that is saved; by default this player's.</summary>
    public string? DataFolder { get; init; }

    /// <summary>What opens after the splash; null leaves the game without either.</summary>
    public string? FirstUrl { get; init; } = "/init";

    /// <summary>JSON documents that lie over every other layer of the configuration, the last one on top.</summary>
    public string[] ConfigOverrides { get; init; } = [];
}
