using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>What the backend wants the player to see once, one thing after the other.</summary>
public interface IUiCommandService
{
    /// <summary>The screens on which things may pop up.</summary>
    [Flags]
    enum ProcessReason
    {
        None = 0,
        FrontendScreen = 1,
        SeasonPassScreen = 2,
    }

    /// <summary>Whether one of those screens is there, and nothing else is open or opening.</summary>
    IObservable<bool> ShouldProcessCommands { get; }

    /// <summary>The command that is to be shown now; null when there is none.</summary>
    IObservable<WatchResponse?> OnCurrentCommandChanged { get; }

    /// <summary>All that the player has yet to see, the current command among it.</summary>
    IObservable<IReadOnlyList<WatchResponse>> Unseen { get; }

    /// <summary>
    /// Says that the command was shown. Goes through whether or not anybody waits for the answer; does nothing for any but the current
    /// command.
    /// </summary>
    IObservable<Unit> CompleteCommand(string id);

    void AllowUICommandsProcess(ProcessReason reason, bool allow);
}
