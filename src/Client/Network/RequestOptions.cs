/*
 * Keeps two sets of call headers, one with the access token and one without, and publishes them
 * together with the token and the player. Two subscriptions, to the sign-in state and to the
 * locale, each store what has changed in fields, and BuildOptions then makes both sets anew from
 * all the fields. Whoever subscribes gets the latest options at once, or waits until the first
 * have been built.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>Builds the metadata of calls anew whenever the player or the language changes.</summary>
public sealed class RequestOptions : IRequestOptions, IDisposable
{
    const string AccessTokenHeader = "zqv-auth";

    readonly BehaviorSubject<ApiOptions?> _apiOptions = new(null);
    readonly CompositeDisposable _disposables = [];
    IGameLogger _logger = null!;
    string _platform = "", _version = "";
    string? _accessToken, _player, _language;

    public IObservable<ApiOptions> ApiOptions => _apiOptions.Where(options => options != null)!;

    void Initialise(IRequestAuthentication requestAuthentication, IGameLogger logger, Runtime runtime)
    {
        (_logger, _platform, _version) = (logger, runtime.Device.Platform, runtime.Device.Version);
        // Only the token and its subject are compared, so news that changes neither rebuilds
        // nothing. A null token makes both null, which takes the token out of the next headers.
        _disposables.Add(requestAuthentication.AuthTokenChanged.Select(token =>
            (token?.AccessToken, token?.JwtToken.Subject)).DistinctUntilChanged().Subscribe(token =>
        {
            (_accessToken, _player) = token;
            BuildOptions("Access token");
        }));
        _disposables.Add(runtime.Texts.OnLocaleChanged.Subscribe(locale =>
        {
            _language = locale.Code;
            BuildOptions("Locale");
        }));
    }

    /// <summary>Lets a single call speak for another player than the one who is signed in.</summary>
    public static CallOptions WithAccessToken(CallOptions options, string accessToken) =>
        options.WithHeaders([.. options.Headers ?? [], new Metadata.Entry(AccessTokenHeader, accessToken)]);

    public void Dispose() => _disposables.Dispose();

    void BuildOptions(string changed)
    {
        _logger.Info($"RequestOptions: {changed} changed. Rebuilding options...");
        // Made afresh each time, so calls that hold earlier options keep the headers they began
        // with.
        var unauthenticated = new Metadata();
        var authenticated = new Metadata();
        Add("accept-language", _language, unauthenticated, authenticated);
        Add(AccessTokenHeader, _accessToken, authenticated);
        Add("zqv-platform", _platform, unauthenticated, authenticated);
        Add("zqv-version", _version, unauthenticated, authenticated);
        _logger.Info("RequestOptions: Setting api options...");
        _apiOptions.OnNext(new ApiOptions(new CallOptions(unauthenticated), new CallOptions(authenticated), _accessToken, _player));
        _logger.Info("RequestOptions: Api options set.");

        static void Add(string key, string? value, params ReadOnlySpan<Metadata> lists)
        {
            // A header without a value is left out: until the locale is known, for example, no
            // accept-language is sent.
            if (string.IsNullOrEmpty(value))
                return;
            foreach (var list in lists)
                list.Add(key, value);
        }
    }
}
