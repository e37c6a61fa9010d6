namespace Fieldmark.Backend;

/// <summary>Lets things happen one after another: <c>using var turn = await turns.Next();</c></summary>
sealed class Turns
{
    readonly SemaphoreSlim _free = new(1);

    /// <summary>Comes when all who asked before are done, and lasts until it is disposed of.</summary>
    public async ValueTask<Turn> Next(CancellationToken stop = default)
    {
        await _free.WaitAsync(stop);
        return new(_free);
    }

    public readonly struct Turn(SemaphoreSlim free) : IDisposable
    {
        public void Dispose() => free.Release();
    }
}
