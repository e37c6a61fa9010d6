namespace Fieldmark.Backend.Players;

/// <summary>One player while the backend runs: the state that is safely kept, and a signal for whoever follows it.</summary>
public sealed class Player(PlayerState state)
{
    readonly Lock _gate = new();
    readonly Signal _changed = new();
    int _followers;

    public string Id { get; } = state.Id;

    /// <summary>The state as last kept; null once the account is deleted.</summary>
    public PlayerState? State { get; private set; } = state;

    /// <summary>A game of his is open: it follows his state all the time.</summary>
    public bool IsThere => Volatile.Read(ref _followers) > 0;

    /// <summary>Changes of one player happen one after another.</summary>
    internal Turns Turns { get; } = new();

    /// <summary>So do his searches of the market, or whoever has thousands of them open would hold up everybody else.</summary>
    internal Turns TurnsToSearch { get; } = new();

    /// <summary>Ends when the state is no longer the given one, which may be at once.</summary>
    public Task ChangeAfter(PlayerState seen)
    {
        lock (_gate)
            return ReferenceEquals(State, seen) ? _changed.Next : Task.CompletedTask;
    }

    internal void Come() => Interlocked.Increment(ref _followers);

    internal void Go() => Interlocked.Decrement(ref _followers);

    internal void Publish(PlayerState? next)
    {
        lock (_gate)
        {
            State = next;
            _changed.Give();
        }
    }
}
