using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Errors;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>A game with a pointer player before it, and beside them the test, which also hears what the match server says.</summary>
sealed class Seat
{
    MatchStartOptions? _options;

    /// <summary>Sit down before the match is joined.</summary>
    public Seat(TestGame game, int seed = 1)
    {
        Game = game;
        Player = new PointerPlayer(game.Runtime, new Random(seed));
        var service = game.Get<IMatchService>();
        service.MatchStartOptions.Subscribe(options => _options = options ?? _options);
        service.GameState.ObserveOn(game.Runtime.MainThread).Subscribe(state => Newest = state);
        service.LatestGameDeltaIndex.Subscribe(index => Shown = index);
        service.IsConnecting.Subscribe(now => IsConnecting = now);
    }

    public TestGame Game { get; }

    public PointerPlayer Player { get; }

    /// <summary>What the server said last.</summary>
    public GameState? Newest { get; private set; }

    /// <summary>The last state that the screen has finished showing.</summary>
    public int Shown { get; private set; }

    /// <summary>He waits for a match to appear, or to come back.</summary>
    public bool IsConnecting { get; private set; }

    public int PlayerIndex => _options!.MatchFoundResponse.Match.PlayerIndex;

    public string MatchId => _options!.MatchFoundResponse.Match.Id;

    public string JoinToken => _options!.MatchFoundResponse.Match.JoinToken;

    /// <summary>
    /// The server waits for this player, and he has seen everything up to there. Once he has answered he isn't asked any more, however
    /// long the answer takes: the stage already shows what will come of it.
    /// </summary>
    public bool IsAsked => Newest is { } state && Shown == state.UpdateIndex && Player.CanAnswer(state.InputRequired?.Id);

    public bool IsAtEnd => Player.EndButton != null;

    /// <summary>From the frontend through the choice of a deck into the search.</summary>
    public void Search(MatchType type)
    {
        (Newest, Shown) = (null, -1);
        Game.Get<INavigationService>().PushState("/frontend/deck-selection", new() { { "MatchType", type } });
        Game.Tap(Game.Runtime.Texts.Get("lobby.deck.findMatch"));
    }

    /// <summary>One frame, in which the player does what he can.</summary>
    public void Step()
    {
        Player.Act();
        Game.Step();
    }

    /// <summary>Lets the player play until the condition holds. Fails when the match stands still, however long it may be.</summary>
    /// <param name="eachFrame">What happens instead of his next step.</param>
    public void PlayUntil(Func<bool> condition, Action? eachFrame = null)
    {
        while (!condition())
        {
            var shown = Shown;
            Game.StepUntil(() =>
            {
                if (condition() || Shown != shown)
                    return true;
                (eachFrame ?? Player.Act)();
                return false;
            }, $"Anything after state {shown}");
        }
    }

    /// <summary>Plays to the end screen. Whenever the player is asked, the stage has to come to show what the server has said.</summary>
    public void PlayToTheEnd()
    {
        for (var looked = -1; !IsAtEnd; looked = Shown)
        {
            PlayUntil(() => IsAtEnd || (IsAsked && Shown != looked && Player.IsWatching));
            if (!IsAtEnd)
                LookAtRest();
        }
    }

    public void LookAtRest()
    {
        var end = Game.Runtime.Time.Now + 30;
        string? difference;
        while ((difference = Player.Screen!.Difference(Newest!, PlayerIndex)) != null && Game.Runtime.Time.Now < end)
            Game.Step();
        Assert.True(difference == null, $"{difference} in state {Newest!.UpdateIndex}.");
    }

    /// <summary>Waits at a line that is down until the match is given up for lost, and the player home again.</summary>
    /// <param name="clock">That of his machine. It only hurries in the match: the way home has limits of its own.</param>
    public void LoseTouch(FastClock clock)
    {
        Game.Get<INavigationService>().OnLocationChanged += (_, _) => clock.Speed = 1;
        clock.Speed = 100;
        Game.StepUntil(() => Game.Runtime.Scenes.Any(scene => scene.Name == GenericErrorPopup.Name), "The word about it");
    }

    /// <summary>From the end screen to the frontend.</summary>
    public void Leave()
    {
        Game.Tap(Player.EndButton!);
        Game.StepUntil(() => Game.Runtime.Scenes.Any(scene => scene.Name == "Frontend"), "The way home");
    }
}
