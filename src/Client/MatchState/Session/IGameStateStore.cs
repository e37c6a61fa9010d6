using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>The state of one match, as the server has told it so far.</summary>
public interface IGameStateStore
{
    /// <summary>A state after each batch. States wait for the first observer.</summary>
    IObservable<GameState> GameState { get; }

    GameState CurrentState { get; }

    /// <summary>Applies a batch of changes whole or not at all, unless it is already in. A negative version is the next one.</summary>
    void ApplyDelta(int version, IEnumerable<Delta> deltas);

    /// <summary>Ends the stream of its observers and forgets the match.</summary>
    void Cleanup();
}
