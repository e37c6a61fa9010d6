using System.Reactive;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>Knows which stages of the tutorial this device has seen, and so what is open, pointed at or explained.</summary>
public interface IFtueService
{
    /// <summary>The completed stages, oldest first. Says nothing before they have been read.</summary>
    IObservable<IReadOnlyList<string>> FtueStagesCompleted { get; }

    /// <summary>Does nothing before the stages have been read.</summary>
    void CompleteFtueStage(string stage);

    /// <summary>Completes all but the change of the name, which the player still has to do.</summary>
    void CompleteAllFtueStages();

    /// <summary>Begins the tutorial anew. Done once the answer has been subscribed.</summary>
    IObservable<Unit> DeleteFtue();

    /// <summary>Reports a step of the way that every new player takes.</summary>
    void SendFtueStageCompleteEvent(string stage);

    /// <summary>Reports a step beside that way.</summary>
    void SendFtueExternalStageCompleteEvent(string stage);
}
