using Fieldmark.Backend.Storage;

namespace Fieldmark;

/// <summary>Lets no match be written down until it ends, as a full disk does.</summary>
sealed class FullDisk : IDisposable
{
    readonly string _matches;

    /// <param name="backendFolder">Where the matches are.</param>
    /// <param name="match">The only one that there is no room for.</param>
    public FullDisk(string backendFolder, string? match = null)
    {
        _matches = Path.Join(backendFolder, "matches.db");
        Do($"create trigger full before update on matches {(match is null ? "" : $"when old.id = '{match}'")} "
            + "begin select raise(abort, 'The disk is full.'); end");
    }

    public void Dispose() => Do("drop trigger full");

    void Do(string change) => Task.Run(async () =>
    {
        using var database = new Database(_matches, _ => { }, isPrecious: false);
        await database.Do(matches => matches.Execute(change));
    }).Wait();
}
