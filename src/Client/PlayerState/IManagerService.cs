namespace Fieldmark.Client.PlayerState;

/// <summary>The manager, who explains the game in short dialogues.</summary>
public interface IManagerService
{
    /// <summary>Every dialogue there is; none before they have arrived.</summary>
    IObservable<IReadOnlyList<string>> SequenceIds { get; }

    /// <summary>What is said in a dialogue; null when there is none with this id.</summary>
    IObservable<IReadOnlyList<ManagerPhrase>?> GetSequence(string id);

    /// <param name="uiCommandId">What the dialogue completes when it ends; empty for nothing.</param>
    void ShowManager(string sequenceName, string uiCommandId);

    /// <summary>Set when the manager has left.</summary>
    bool SequenceComplete { set; }

    /// <summary>Waits until the manager has left the next time.</summary>
    Task WaitForSequenceComplete();
}
