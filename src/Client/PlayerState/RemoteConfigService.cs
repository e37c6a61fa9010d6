using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Google.Protobuf;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.PlayerState;

/// <summary>
/// The layer of the configuration that the backend sends, for as long as somebody is signed in, the line is up and the game isn't
/// paused. What it sent last stays in force until it sends something else.
/// </summary>
public sealed class RemoteConfigService : IConfigProvider, IDisposable
{
    readonly BehaviorSubject<JToken?> _remoteConfig = new(new JObject());
    IDisposable? _watch;

    void Initialise(
        IErrorService errorService, IRemoteConfigApi remoteConfigApi, IRequestAuthentication authentication, NetworkErrorMonitor monitor,
        Runtime runtime) =>
        _watch = runtime.ObservePaused()
            .CombineLatest(monitor.IsConnected, (isPaused, isConnected) => isConnected && !isPaused)
            .DistinctUntilChanged()
            .Select(isActive => isActive ? authentication.PlayerChanged() : Observable.Return<string?>(null))
            .Switch()
            .Select(player => string.IsNullOrEmpty(player)
                ? Observable.Never<JToken>()
                : remoteConfigApi.WatchRemoteConfig()
                    .Select(message => message.Config
                        ?? throw new ClientException(ErrorCodes.InvalidData, "There is no configuration in the remote one."))
                    .Select(config => JSONConfig.Parse(JsonFormatter.Default.Format(config)))
                    .UseErrorService(errorService, retry: true))
            .Switch()
            .Subscribe(_remoteConfig.OnNext);

    public int ConfigurationWeight => 50;

    public IObservable<JToken?> Configuration => _remoteConfig.AsObservable();

    public void Dispose() => _watch?.Dispose();
}
