using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>What the backend wants to be shown once.</summary>
public interface ICommandsApi
{
    IObservable<WatchResponse> WatchCommands();

    IObservable<Unit> CompleteCommands(IEnumerable<string> ids);

    IObservable<Unit> CompleteCommand(string id);
}
