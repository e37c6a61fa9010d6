using System.Reactive.Linq;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>How services wait for the commands that are theirs.</summary>
public static class UiCommandExtensions
{
    /// <summary>
    /// The current command whenever it is one of these kinds and may be shown. It comes again each time the player returns to a screen
    /// that allows it, until it is completed.
    /// </summary>
    public static IObservable<WatchResponse> OnCommandDue(this IUiCommandService service, params WatchResponse.PayloadOneofCase[] kinds) =>
        service.OnCurrentCommandChanged
            .CombineLatest(service.ShouldProcessCommands.DistinctUntilChanged(), (command, isAllowed) => isAllowed ? command : null)
            .Where(command => command != null && kinds.Contains(command.PayloadCase))!;
}
