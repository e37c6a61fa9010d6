using Fieldmark.Backend.Storage;

namespace Fieldmark;

/// <summary>Lets no match be written down until it ends, as a full disk does.</summary>
sealed class FullDisk : IDisposable
{
    readonly string _matches;

    public FullDisk(string backendFolder)
    {
        _matches = Path.Join(backendFolder, "matches.db");
        Do("create trigger full before update on matches begin select raise(abort, 'The disk is full.'); end");
    }

    public void Dispose() => Do("drop trigger full");

    void Do(string change) => Task.Run(async () =>
    {
        using var database = new Database(_matches, _ => { }, isPrecious: false);
        await database.Do(matches => matches.Execute(change));
    }).Wait();
}
