namespace Fieldmark.Backend.Players;

/// <summary>One player while the backend runs: the state that is safely kept, and a signal for whoever follows it.</summary>
public sealed class Player(PlayerState state)
{
    private readonly Lock gate = new();
    private TaskCompletionSource changed = NewSignal();

    public string Id { get; } = state.Id;

    /// <summary>The state as last kept; null once the account is deleted.</summary>
    public PlayerState? State { get; private set; } = state;

    /// <summary>Changes of one player happen one after another.</summary>
    internal SemaphoreSlim Turn { get; } = new(1);

    /// <summary>Ends when the state is no longer the given one, which may be at once.</summary>
    public Task ChangeAfter(PlayerState seen)
    {
        lock (gate)
            return ReferenceEquals(State, seen) ? changed.Task : Task.CompletedTask;
    }

    internal void Publish(PlayerState? next)
    {
        TaskCompletionSource signal;
        lock (gate)
        {
            State = next;
            signal = changed;
            changed = NewSignal();
        }
        signal.SetResult();
    }

    private static TaskCompletionSource NewSignal() => new(TaskCreationOptions.RunContinuationsAsynchronously);
}
