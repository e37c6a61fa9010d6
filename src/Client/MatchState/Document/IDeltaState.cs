namespace Fieldmark.Client.MatchState.Document;

/// <summary>A state that comes out of numbered batches of changes.</summary>
public interface IDeltaState
{
    /// <summary>The last batch that went into the state; -1 before the first.</summary>
    int UpdateIndex { set; }
}
