/*
 * Forwards every member to the delta store it is given and adds no state of its own.
 */
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>Keeps the document of one match.</summary>
public sealed class GameStateStore(DeltaStore<GameState> deltaStore) : IGameStateStore
{
    /// <summary>
    /// The delta store is itself the stream, so observers subscribe to it directly.
    /// </summary>
    public IObservable<GameState> GameState => deltaStore;

    public GameState CurrentState => deltaStore.CurrentState;

    public void ApplyDelta(int version, IEnumerable<Delta> deltas) => deltaStore.ApplyDelta(version, deltas);

    public void Cleanup() => deltaStore.Cleanup();
}
