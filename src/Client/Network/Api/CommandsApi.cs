/*
 * Streams UI commands from the backend and reports them as completed by their ids, a single one as
 * a batch of one.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="ICommandsApi"/>
public sealed class CommandsApi : BaseApi<UICommandService.UICommandServiceClient>, ICommandsApi
{
    public IObservable<WatchResponse> WatchCommands() => Watch(options => Client.Watch(new(), options));

    /// <summary>
    /// The ids are read when the lambda builds the request, not before.
    /// </summary>
    public IObservable<Unit> CompleteCommands(IEnumerable<string> ids) =>
        Do(options => Client.CompleteAsync(new() { Ids = { ids } }, options));

    public IObservable<Unit> CompleteCommand(string id) => CompleteCommands([id]);

    protected override UICommandService.UICommandServiceClient CreateClient(ChannelBase channel) => new(channel);
}
