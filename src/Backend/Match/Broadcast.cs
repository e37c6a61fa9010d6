using Games.Corvane.Stonegate.V2;
using Google.Protobuf;

namespace Fieldmark.Backend.Match;

/// <summary>All that a match has shown since its beginning, as one growing list of batches. Players follow it while the match goes on.</summary>
sealed class Broadcast
{
    /// <summary>More batches than can have been lost when the power failed.</summary>
    const int VersionsLeftOut = 1000;

    /// <summary>Whoever reads them locks the list.</summary>
    readonly List<byte[]> _batches;

    /// <summary>Once it is sent nobody needs it, and all that a match keeps makes the collector's pauses longer.</summary>
    readonly WeakReference<Piece?> _latest = new(null);

    readonly Signal _more = new();
    DocumentObject? _shown;
    int _nextVersion;

    public Broadcast(IEnumerable<byte[]> batches)
    {
        _batches = [.. batches];
        foreach (var batch in _batches.Select(StateChanged.Parser.ParseFrom))
            (_shown, _nextVersion) = (DocumentChanges.Apply(_shown, batch), batch.Version + 1);
    }

    /// <summary>
    /// After a power cut players may have seen more than is left, so they are sent the whole document, as something that is new to all.
    /// </summary>
    public void BeginAnew() => (_shown, _nextVersion) = (null, _nextVersion + VersionsLeftOut);

    /// <summary>The changes from document to document. They have to be kept before <see cref="Show"/>.</summary>
    public Piece Prepare(IReadOnlyList<DocumentObject> documents)
    {
        var (shown, batches) = (_shown, new List<StateChanged>());
        foreach (var document in documents)
        {
            var batch = DocumentChanges.Between(shown, document, _nextVersion + batches.Count);
            if (batch.Deltas.Count == 0)
                continue;
            batches.Add(batch);
            shown = document;
        }
        return new(_batches.Count, batches, batches.ConvertAll(batch => batch.ToByteArray()), shown);
    }

    public void Show(Piece piece)
    {
        (_shown, _nextVersion) = (piece.Shown, _nextVersion + piece.Batches.Count);
        _latest.SetTarget(piece);
        lock (_batches)
            _batches.AddRange(piece.Written);
        _more.Give();
    }

    /// <summary>Sends all from the first batch on, and then each new one.</summary>
    public async Task Follow(Func<StateChanged, Task> send, Task end, CancellationToken closed)
    {
        for (var next = 0; !end.IsCompleted;)
        {
            var more = _more.Next;
            for (; Find(next) is { } batch; next++)
                await send(batch);
            await Task.WhenAny(more, end).WaitAsync(closed);
        }
        await end;
    }

    StateChanged? Find(int index)
    {
        if (_latest.TryGetTarget(out var latest) && latest.Batches.ElementAtOrDefault(index - latest.First) is { } batch)
            return batch;
        lock (_batches)
            return index < _batches.Count ? StateChanged.Parser.ParseFrom(_batches[index]) : null;
    }

    /// <summary>What one change of the match adds. Most players are sent it at once.</summary>
    public sealed record Piece(int First, List<StateChanged> Batches, List<byte[]> Written, DocumentObject? Shown);
}
