namespace Fieldmark.Client.LiveAssets;

/// <summary>First in, first out, for a worker on the game's thread that waits while there is nothing to do.</summary>
public sealed class CoroQueue<T>(FrameLoop frames)
{
    readonly Queue<T> _items = new();

    public int Count => _items.Count;

    public void Push(T newItem) => _items.Enqueue(newItem);

    public T Pop() => _items.Dequeue();

    /// <summary>Goes on in the first later frame in which there is something to take.</summary>
    public FrameWait Wait(CancellationToken cancellation = default) => frames.Until(() => _items.Count > 0, cancellation);
}
