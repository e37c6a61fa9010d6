using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.PlayerState;

/// <summary>
/// Keeps streams open for the signed-in player. Whatever <paramref name="trigger"/> yields closes them and opens them anew, and so do
/// a regained connection and the game's return from a pause. A pause or a lost connection alone leaves them as they are.
/// </summary>
/// <param name="open">Opens the streams; nothing is opened while nobody is signed in.</param>
sealed class PlayerStreams<T>(Runtime runtime, IObservable<T> trigger, Func<T, IDisposable> open) : IDisposable
{
    readonly SerialDisposable _streams = new(), _trigger = new();
    IDisposable? _connection;

    public void Follow(NetworkErrorMonitor monitor)
    {
        runtime.Paused += Rest;
        runtime.Resumed += Listen;
        _connection = monitor.IsConnected.Subscribe(connected =>
        {
            if (connected)
                Listen();
            else
                Rest();
        });
    }

    public void Dispose()
    {
        runtime.Paused -= Rest;
        runtime.Resumed -= Listen;
        _connection?.Dispose();
        _trigger.Dispose();
        _streams.Dispose();
    }

    void Rest() => _trigger.Disposable = null;

    void Listen()
    {
        Rest();
        _trigger.Disposable = trigger.Subscribe(value =>
        {
            _streams.Disposable = null;
            _streams.Disposable = open(value);
        });
    }
}

/// <summary>Whose tokens these are.</summary>
public static class SignedInPlayer
{
    /// <summary>The player's id with every new access token; null while there is none.</summary>
    public static IObservable<string?> PlayerChanged(this IRequestAuthentication authentication) => authentication.AuthTokenChanged
        .DistinctUntilChanged(token => token?.AccessToken)
        .Select(token => string.IsNullOrEmpty(token?.AccessToken) ? null : token.JwtToken.Subject);

    /// <summary>Yields whenever somebody else signs in than before. What the last player has chosen must not meet him.</summary>
    public static IObservable<string> OtherPlayerCame(this IRequestAuthentication authentication) =>
        authentication.PlayerChanged().OfType<string>().DistinctUntilChanged().Skip(1);
}
