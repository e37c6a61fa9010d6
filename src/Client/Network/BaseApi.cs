using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Core.Utilities;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>
/// The way to one service of the backend. A facade only says which call is meant and what goes with it; nothing is sent before
/// somebody subscribes, and every subscription is a call of its own.
/// </summary>
public abstract class BaseApi<T> : IDisposable where T : ClientBase
{
    /// <summary>Between the end of a stream and its next opening, so that a backend which ends every stream isn't overrun.</summary>
    static readonly TimeSpan ReopeningPause = TimeSpan.FromSeconds(0.2);

    readonly CompositeDisposable _disposables = [];
    Runtime _runtime = null!;

    protected IRequestProvider RequestProvider { get; private set; } = null!;

    /// <summary>Belongs to the present channel: ask for it when the call is made, not before.</summary>
    protected T Client { get; private set; } = null!;

    void Initialise(IRequestSettings requestSettings, IRequestProvider requestProvider, Runtime runtime)
    {
        (RequestProvider, _runtime) = (requestProvider, runtime);
        _disposables.Add(requestSettings.ApiSettings.Subscribe(settings => Client = CreateClient(settings.Channel)));
    }

    public void Dispose() => _disposables.Dispose();

    protected abstract T CreateClient(ChannelBase channel);

    /// <summary>A call for a signed-in player, with the usual deadline.</summary>
    protected IObservable<TResult> Ask<TResult>(Func<CallOptions, AsyncUnaryCall<TResult>> call, [CallerMemberName] string name = "") =>
        AskPatiently(options => call(APIUtils.ChangeDeadlineForCallOptions(options)), RequestType.AwaitAuthentication, name);

    /// <summary>The same for a call whose answer says no more than that it was carried out.</summary>
    protected IObservable<Unit> Do(Func<CallOptions, AsyncUnaryCall<Empty>> call, [CallerMemberName] string name = "") =>
        Ask(call, name).Select(static _ => Unit.Default);

    /// <summary>A call that the backend may take as long over as the client waits.</summary>
    protected IObservable<TResult> AskPatiently<TResult>(
        Func<CallOptions, AsyncUnaryCall<TResult>> call, RequestType requestType = RequestType.AwaitAuthentication,
        [CallerMemberName] string name = "") =>
        RequestProvider.UnaryRequest(call, requestType, NameOf(name));

    protected IObservable<Unit> DoPatiently(
        Func<CallOptions, AsyncUnaryCall<Empty>> call, RequestType requestType = RequestType.AwaitAuthentication,
        [CallerMemberName] string name = "") =>
        AskPatiently(call, requestType, name).Select(static _ => Unit.Default);

    /// <summary>A stream for a signed-in player that is opened again whenever the backend ends it.</summary>
    protected IObservable<TResult> Watch<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, bool mayBeSilent = false, [CallerMemberName] string name = "") =>
        RequestProvider.ServerStreamingRequest(call, RequestType.AwaitAuthentication, mayBeSilent, NameOf(name))
            .Concat(Observable.Create<TResult>(observer => _runtime.After(ReopeningPause, observer.OnCompleted)))
            .Repeat();

    /// <summary>A two-way call for a signed-in player, as soon as there is one.</summary>
    protected Task<AsyncDuplexStreamingCall<TRequest, TResult>> Converse<TRequest, TResult>(
        Func<CallOptions, AsyncDuplexStreamingCall<TRequest, TResult>> call, [CallerMemberName] string name = "") where TRequest : class =>
        new RepeatedCall<TRequest, TResult>(call, _runtime).Open(attempt =>
            RequestProvider.ServerStreamingRequest(attempt, RequestType.AwaitAuthentication, mayBeSilent: true, NameOf(name)));

    string NameOf(string operation) => $"{GetType().Name}.{operation}";
}
