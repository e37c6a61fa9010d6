namespace Fieldmark.Client.LiveAssets;

/// <summary>First in, first out, for a worker on the game's thread that waits while there is nothing to do.</summary>
public sealed class CoroQueue<T>
{
    readonly Func<bool> _hasItem;

    public CoroQueue() => _hasItem = () => !KeepWaiting;

    public Queue<T> Queue { get; } = new();

    /// <summary>Whether there is nothing to take.</summary>
    public bool KeepWaiting => Queue.Count == 0;

    /// <summary>Goes on as soon as there is something to take: at once, or in a later frame. It takes nothing by itself.</summary>
    public async ValueTask Wait(FrameLoop frames, CancellationToken cancellation = default)
    {
        if (KeepWaiting)
            await frames.Until(_hasItem, cancellation);
    }

    public void Push(T newItem) => Queue.Enqueue(newItem);

    public T Pop() => Queue.Dequeue();

    public T Peek() => Queue.Peek();

    public bool Contains(T item) => Queue.Contains(item);

    public int Count() => Queue.Count;

    public void Clear() => Queue.Clear();
}
