namespace Fieldmark.Game.App;

/// <summary>What a game is started with.</summary>
public sealed record GameOptions
{
    /// <summary>The folder for everything that is saved on this device.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The folder of everything that comes with the game; by default the one beside the program.</summary>
    public string ContentFolder { get; init; } = FindContent();

    /// <summary>JSON documents that lie over every other layer of the configuration, the last one on top.</summary>
    public string[] ConfigOverrides { get; init; } = [];

    /// <summary>The folder beside the program, or, when it runs where it was built, the one of the sources.</summary>
    static string FindContent()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            if (Path.Join(folder, "content") is var content && File.Exists(Path.Join(content, "config.json")))
                return content;
        throw new DirectoryNotFoundException($"There is no folder \"content\" beside {AppContext.BaseDirectory} or above it.");
    }
}
