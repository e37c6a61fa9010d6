using System.Reactive.Linq;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Tests.Network;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>Short words for journeys that look at what the client knows of its player.</summary>
static class PlayerGame
{
    /// <summary>Signs in to the account, or to a new one, and waits for the player's state.</summary>
    public static string Play(this OnlineGame online, string? secret = null)
    {
        if (secret == null)
            secret = online.SignIn();
        else
            OnlineGame.SignIn(online.Game, secret);
        online.Game.WaitForState();
        return secret;
    }

    public static void WaitForState(this TestGame game)
    {
        game.Inside(game.Runtime.Texts.Initialise);
        game.StepUntil(
            () => game.Now(state => state.OnSeasonsChanged) != null && game.Now(state => state.OnCardInventoryChanged) != null,
            "The player's state");
    }

    public static T Now<T>(this TestGame game, Func<IFrontendService, IObservable<T>> part) => game.Get<IFrontendService>().Now(part);

    /// <summary>What a stream that replays its latest value has at this moment.</summary>
    public static T Now<TService, T>(this TService service, Func<TService, IObservable<T>> part)
    {
        var value = default(T);
        part(service).Subscribe(now => value = now).Dispose();
        return value!;
    }
}
