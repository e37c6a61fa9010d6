namespace Fieldmark.Client.Core;

/// <summary>What a game is started with.</summary>
public sealed record GameOptions
{
    /// <summary>The folder for everything that is saved; by default this player's.</summary>
    public string? DataFolder { get; init; }

    /// <summary>
    /// The cluster whose backend keeps its files in <see cref="DataFolder"/> as well. Whoever has that folder has its accounts, so their
    /// secrets need no keyring, and the folder can be copied to another machine.
    /// </summary>
    public string? OwnCluster { get; init; }

    /// <summary>What opens after the splash; null leaves the game without either.</summary>
    public string? FirstUrl { get; init; } = "/init";

    /// <summary>How long the splash stays, in seconds.</summary>
    public double SplashTimeSeconds { get; init; } = 3;

    /// <summary>What has to be there before the first screen opens; the splash stays until then.</summary>
    public Task Ready { get; init; } = Task.CompletedTask;

    /// <summary>
    /// Fails when another backend answers than the one whose accounts lie in <see cref="DataFolder"/>. No line is used before that.
    /// </summary>
    public Func<Task>? CheckBackend { get; init; }

    /// <summary>Gives a new player an account without being asked for it.</summary>
    public bool BeginAtOnce { get; init; }

    /// <summary>Counts every explanation as read, and leaves the news behind its button.</summary>
    public bool SkipTutorial { get; init; }

    /// <summary>Logs everything, also while the configuration doesn't say "debug".</summary>
    public bool Log { get; init; }

    /// <summary>JSON documents that lie over every other layer of the configuration, the last one on top.</summary>
    public string[] ConfigOverrides { get; init; } = [];
}
