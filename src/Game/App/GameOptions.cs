using Fieldmark.Engine;

namespace Fieldmark.Game.App;

/// <summary>What a game is started with.</summary>
public sealed record GameOptions
{
    /// <summary>The folder for everything that is saved on this device.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The folder of everything that comes with the game.</summary>
    public string ContentFolder { get; init; } = Content.Folder;

    /// <summary>JSON documents that lie over every other layer of the configuration, the last one on top.</summary>
    public string[] ConfigOverrides { get; init; } = [];
}
