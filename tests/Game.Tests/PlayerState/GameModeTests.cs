/*
 * Runs searches for a match and a few related calls against the online game, and checks how each
 * one ends. Outcome reads a search to its end and keeps the last message, while Finish steps the
 * game until such a task is done, because the task can't get on unless the game moves. Most tests
 * sign in with Play first; the first one starts its search before that on purpose.
 */
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Fieldmark.Game.Tests.Network;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;
using Xunit;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>Searches for a match end as they should: with one, with a reason, or because the player gave up.</summary>
public sealed class GameModeTests : IDisposable
{
    readonly OnlineGame _online = new();
    readonly CancellationTokenSource _giveUp = new();

    public void Dispose()
    {
        _online.Dispose();
        _giveUp.Dispose();
    }

    T Finish<T>(Func<Task<T>> start)
    {
        var task = _online.Game.Inside(start);
        _online.Game.StepUntil(() => task.IsCompleted, "The end of a search");
        // Rethrows the task's own exception and not an AggregateException, which the test of a
        // cancelled search relies on.
        return task.GetAwaiter().GetResult();
    }

    static async Task<FindMatchResponse> Outcome(Task<FindMatchStream> opening)
    {
        using var search = await opening;
        // Stays empty if the stream ends without a message.
        var last = new FindMatchResponse();
        while (await search.MoveNext(CancellationToken.None))
            last = search.Current;
        return last;
    }

    [Fact]
    public void A_search_waits_for_the_sign_in_and_finds_an_opponent()
    {
        var search = _online.Game.Inside(() => Outcome(_online.Get<IAcademyModeApi>().FindMatch("first-match", _giveUp.Token)));
        _online.Game.Step(1);
        Assert.False(search.IsCompleted);
        _online.Play();
        Assert.NotEmpty(Finish(() => search).MatchFound.Match.JoinToken);
    }

    [Fact]
    public void A_deck_that_breaks_a_rule_is_told_so()
    {
        _online.Play();
        var deck = _online.Game.Now(state => state.OnDecksChanged)![0];
        var training = _online.Get<ITrainingModeApi>();
        Assert.Empty(_online.Game.First(training.ValidateDeck(deck.CardIds, deck.Season)).Errors);
        // Goes straight to the backend with three cards, past the client's own deck service, so
        // that the search meets a deck that breaks a rule.
        _online.Game.First(_online.Get<IDecksApi>().UpsertDeck(deck.Id, "", deck.CardIds.Take(3), deck.Season));
        Assert.Equal(
            "deck_size", Finish(() => Outcome(training.FindMatch(deck.Id, deck.Season, _giveUp.Token))).InvalidDeck.Errors[0].ReasonCode);
    }

    [Fact]
    public void Whoever_gives_up_leaves_the_search()
    {
        _online.Play();
        var deck = _online.Game.Now(state => state.OnDecksChanged)![0];
        var search = _online.Game.Inside(() => Outcome(_online.Get<IFriendlyModeApi>().FindMatch(deck.Id, deck.Season, _giveUp.Token)));
        // Lets the search begin, so that the cancellation hits one that is under way.
        _online.Game.Step(0.1);
        _giveUp.Cancel();
        Assert.Equal(StatusCode.Cancelled, Assert.Throws<RequestException>(() => Finish(() => search)).ResponseStatus);
    }

    [Fact]
    public void The_leaderboard_is_there()
    {
        _online.Play();
        var cup = _online.Game.Now(state => state.OnCompetitionStatusChanged)!;
        var table = _online.Game.First(_online.Get<ICompetitiveModeApi>().WatchLeaderboard(cup.Id, cup.WeekId)).Leaderboard;
        Assert.Contains(table.Brackets.SelectMany(bracket => bracket.Entries), entry => entry.IsPlayer);
    }
}
