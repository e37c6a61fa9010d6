using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>
/// Waits for what a call needs, makes it, and decides what its failures mean. Whoever has called only ever hears answers, refusals,
/// and that nobody has answered: everything else is told to the player here, and the call made again.
/// </summary>
public sealed class RequestProvider : IRequestProvider
{
    /// <summary>Carries the same text for all attempts at one call, so that the backend does what is asked only once.</summary>
    public const string RequestIdHeader = "zqv-request-id";

    /// <summary>How often a single call is made again when nobody answers. Streams never give up.</summary>
    const int MostRetries = 5;

    static readonly TimeSpan Interval = TimeSpan.FromSeconds(0.1), LongestPause = TimeSpan.FromSeconds(5);

    /// <summary>One try at a call. It hands over every message, and ends as the call ends.</summary>
    delegate Task Attempt<out TResult>(CallOptions options, Action<TResult> receive, CancellationToken cancellation);

    readonly HashSet<object> _unanswered = [];
    Attempts _attempts = null!;
    IObservable<ApiOptions> _options = null!;
    ApiOptions? _latestOptions;
    IRequestAuthentication _requestAuthentication = null!;
    NetworkErrorMonitor _monitor = null!;
    IErrorService _errorService = null!;
    IUnableNotice? _notice;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    Task _told = Task.CompletedTask;

    /// <summary>
    /// The calls that have been made and not been answered yet. Whoever steps the game faster than the clock lets no time pass meanwhile.
    /// </summary>
    public int Unanswered => _unanswered.Count;

    void Initialise(
        IRequestOptions requestOptions, IRequestSettings requestSettings, IRequestAuthentication requestAuthentication,
        NetworkErrorMonitor monitor, IErrorService errorService, IUnableNotice? notice, IGameLogger logger, Runtime runtime)
    {
        (_errorService, _notice, _attempts) = (errorService, notice, new Attempts(runtime));
        (_requestAuthentication, _monitor, _logger, _runtime) = (requestAuthentication, monitor, logger, runtime);
        requestOptions.ApiOptions.Subscribe(options => _latestOptions = options);
        // Facades make their clients for a channel: before there is one, there is nothing to call.
        _options = requestOptions.ApiOptions.CombineLatest(requestSettings.ApiSettings, static (options, _) => options);
    }

    public IObservable<TResult> ServerStreamingRequest<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, RequestType requestType, bool mayBeSilent,
        [CallerMemberName] string name = "") =>
        Request<TResult>(requestType, name, mayBeSilent, int.MaxValue,
            (options, receive, cancellation) => _attempts.Read(call, options, receive, cancellation));

    public IObservable<TResult> UnaryRequest<TResult>(
        Func<CallOptions, AsyncUnaryCall<TResult>> call, RequestType requestType, [CallerMemberName] string name = "")
    {
        string? id = null;
        return Request<TResult>(requestType, name, false, MostRetries, async (options, receive, cancellation) =>
        {
            // It outlives failures: nobody knows whether a call that was never answered has been carried out.
            id ??= Guid.NewGuid().ToString("N");
            options = options.WithHeaders([.. options.Headers ?? [], new Metadata.Entry(RequestIdHeader, id)]);
            var answer = await _attempts.Ask(call, options, cancellation);
            id = null;
            receive(answer);
        });
    }

    /// <param name="name">A facade's, with the operation after a dot.</param>
    IObservable<TResult> Request<TResult>(
        RequestType type, string name, bool mayBeSilent, int retries, Attempt<TResult> attempt, [CallerMemberName] string kind = "")
    {
        _logger.Info($"RequestProvider::{kind}: '{name.Replace(".", "' - '", StringComparison.Ordinal)}' - '{type}'");
        return Observable.Create<TResult>(observer =>
        {
            var cancellation = new CancellationDisposable();
            new Call<TResult>(this, type, name, mayBeSilent, retries, attempt, observer, cancellation.Token).Run();
            return cancellation;
        });
    }

    void Renew(string token)
    {
        _logger.Info("RequestProvider: Access token expired. Attempting to refresh it...");
        // Of several calls that were refused together, only the first may drop the token that all of them carried.
        if (_latestOptions?.AccessToken == token)
            _requestAuthentication.ClearAccessToken();
    }

    /// <summary>Tells the player, once for all calls, why nothing comes of them. A match goes on without, and isn't disturbed.</summary>
    async Task Tell(object call, RequestException failure, bool mayBeSilent, CancellationToken cancellation)
    {
        if (_runtime.IsInMatch())
            _notice?.Forget(call);
        else if (failure.Kind != FailureKind.Closed)
            // The player needn't sign in again, whatever the server says of his token.
            _notice?.Tell(call, failure.Kind == FailureKind.SignedOut ? null : failure.ErrorCode, mayBeSilent);
        else
        {
            if (_told.IsCompleted)
                _told = _errorService.ReportException(failure).ToTask();
            await _told.WaitAsync(cancellation)
                .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        }
    }

    /// <summary>One call, from its subscription to its end, with all the attempts that it takes.</summary>
    sealed class Call<TResult>(
        RequestProvider provider, RequestType type, string name, bool mayBeSilent, int retries, Attempt<TResult> attempt,
        IObserver<TResult> observer, CancellationToken cancellation)
    {
        readonly ExponentialBackoff _pauses = new(Interval, LongestPause, int.MaxValue);
        readonly string? _player = type == RequestType.Unauthenticated ? null : provider._latestOptions?.Player;
        string? _token;
        bool _isRenewed;

        public async void Run()
        {
            var failure = await Try();
            while (failure != null && await MayTryAgain(failure))
                failure = await Try();
            provider._notice?.Forget(this);
            if (failure is TimeoutException or RequestException { Kind: FailureKind.Unanswered })
                failure = await TellOnceOthersAreAnswered(failure);
            if (failure == null)
                observer.OnCompleted();
            else
                observer.OnError(failure);
        }

        /// <summary>
        /// The screen that covers the game says that it keeps trying. So whoever has asked for this hears that nothing may have come of it,
        /// but not before the line is back. A match has its own ways to tell.
        /// </summary>
        async Task<Exception> TellOnceOthersAreAnswered(Exception failure)
        {
            if (_player == null || provider._runtime.IsInMatch())
                return failure;
            await ((Task)provider._monitor.LastActionTimestamp.FirstAsync(static since => since == 0).ToTask(cancellation))
                .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
            return provider._latestOptions?.Player == _player
                ? new ClientException(ErrorCodes.RequestTimedOut, $"{name} was never answered.", failure)
                : failure;
        }

        /// <returns>Why the attempt has failed. One that was called off hasn't, and nobody hears of its end.</returns>
        async Task<Exception?> Try()
        {
            try
            {
                var options = await Prepare();
                (var callOptions, _token) = type == RequestType.Unauthenticated
                    ? (options.UnauthenticatedCallOptions, null)
                    : (options.AuthenticatedCallOptions, options.AccessToken);
                if (!mayBeSilent)
                {
                    provider._monitor.TickLastActionTimestamp(this);
                    provider._unanswered.Add(this);
                }
                await attempt(callOptions, Receive, cancellation);
                return null;
            }
            catch (Exception e)
            {
                return cancellation.IsCancellationRequested ? null : Explain(e);
            }
            finally
            {
                provider._unanswered.Remove(this);
                if (cancellation.IsCancellationRequested)
                    provider._monitor.Withdraw(this);
            }
        }

        /// <summary>The options to call with, as soon as they suit the request.</summary>
        Task<ApiOptions> Prepare() => provider._options
            .Where(options =>
            {
                // What one player has asked for must not happen to the next one. Whoever signs out knows that it won't be done, so no
                // screen tells.
                if (_player != null && options.Player != _player)
                    throw new ClientException(ErrorCodes.NetworkError, $"{name} was asked for by a player who is no longer signed in.");
                if (type != RequestType.AwaitAuthentication || !string.IsNullOrEmpty(options.AccessToken))
                    return true;
                provider._logger.Info("RequestProvider: No access token. Will wait for one...");
                return false;
            })
            .FirstAsync().ToTask(cancellation);

        void Receive(TResult message)
        {
            provider._unanswered.Remove(this);
            if (cancellation.IsCancellationRequested)
                return;
            _pauses.Reset();
            _isRenewed = false;
            provider._monitor.ResetLastActionTimestamp();
            provider._notice?.Forget(this);
            try
            {
                observer.OnNext(message);
            }
            catch (Exception e)
            {
                // It ends the subscription, but it is no failure of the call.
                provider._logger.Exception(e);
            }
        }

        /// <summary>Puts into the words of the error service why an attempt has failed.</summary>
        Exception Explain(Exception failure)
        {
            if (failure is RpcException rpc)
                failure = RequestException.From(rpc);
            if (failure is RequestException { Kind: not FailureKind.Unanswered })
                provider._monitor.ResetLastActionTimestamp();
            // As long as other calls are answered, no screen tells of a lost connection, so the player has to hear of this one.
            return failure is TimeoutException && provider._monitor.IsAnswering
                ? new ClientException(ErrorCodes.RequestTimedOut, $"{name} was never answered.", failure)
                : failure;
        }

        /// <summary>Decides what a failure means. If it may pass, the answer comes when the next attempt is due.</summary>
        async Task<bool> MayTryAgain(Exception failure)
        {
            var kind = (failure as RequestException)?.Kind;
            if (kind == FailureKind.SignedOut && !string.IsNullOrEmpty(_token))
            {
                provider._logger.Exception(failure);
                provider.Renew(_token);
                type = RequestType.AwaitAuthentication;
                if (!_isRenewed)
                    return _isRenewed = true;
                // Whoever doesn't take the new token either can't do his part.
                kind = FailureKind.Unable;
            }
            if (kind is FailureKind.Unable or FailureKind.Closed)
                await provider.Tell(this, (RequestException)failure, mayBeSilent, cancellation);
            else if (kind != FailureKind.Unanswered || retries-- == 0)
            {
                provider._logger.Info($"RequestProvider: {name} has failed.");
                return false;
            }
            _pauses.MoveNext();
            provider._logger.Warning($"RequestProvider: {name} can't be done now: {failure.Message} Retrying in {_pauses.Current}...");
            // A screen may be waiting, so nobody sits out his pause once the line is back.
            using var pause = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
            using var isBack = provider._monitor.IsConnected.SkipWhile(static isConnected => isConnected)
                .Where(static isConnected => isConnected).Subscribe(_ => pause.Cancel());
            await Task.Delay(_pauses.Current, provider._runtime.TimeProvider, pause.Token)
                .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
            return true;
        }
    }
}
