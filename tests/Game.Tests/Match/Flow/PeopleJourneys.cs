using Fieldmark.Backend.Match;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Platform;
using Fieldmark.Game.Tests.Trading;
using Fieldmark.Game.Trading.Page;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Two people on machines of their own, and a backend that belongs to neither.</summary>
public sealed class PeopleJourneys : IDisposable
{
    readonly FakeTimeProvider _clock = new(DateTimeOffset.UtcNow);
    readonly FastClock _othersClock = new(1);
    readonly Stadium _stadium;
    readonly Seat _one;
    Seat _other;

    public PeopleJourneys()
    {
        _stadium = new(backendTime: _clock, pauses: true);
        (_one, _other) = (_stadium.AtHome("one"), _stadium.AtHome("other", _othersClock));
    }

    public enum Way
    {
        Goals,
        Time,
        Strikes,
        GivingUp,
    }

    /// <summary>Where the other player is when the match ends.</summary>
    public enum Place
    {
        There,
        CutOff,
        Gone,
    }

    public static MatrixTheoryData<Way, Place> AllEnds => new(Enum.GetValues<Way>(), Enum.GetValues<Place>());

    public void Dispose() => _stadium.Dispose();

    [Theory(Explicit = true)]
    [MemberData(nameof(AllEnds))]
    public void Both_see_the_same_end_once(Way way, Place place)
    {
        var (match, team) = Meet();
        var line = _stadium.LineOf("other");
        if (place == Place.CutOff)
        {
            (line.IsDown, _othersClock.Speed) = (true, 100);
            line.Cut();
        }
        else if (place == Place.Gone)
            _stadium.Close("other");

        End(match, team, way);
        var seen = ResultOf(_one);
        if (place != Place.There)
            Leave(_one);

        if (place == Place.CutOff)
        {
            _other.Game.See("Lost touch");
            _other.Game.Tap("OK");
            _other.Game.StepUntil(() => _other.Game.IsHome, "The way home");
            _othersClock.Speed = 1;
            line.Mend();
        }
        else if (place == Place.Gone)
            _other = _stadium.Start("other", _othersClock);
        Assert.Equal(seen switch { "You win!" => "You lose", "You lose" => "You win!", _ => seen }, ResultOf(_other));
        Leave(_other);
        if (place == Place.There)
            Leave(_one);

        Assert.All([_one, _other], seat => Assert.False(seat.Game.Get<IMatchReconnectService>().HasLostMatch));
        Assert.True(SpinWait.SpinUntil(() => match.IsDone, TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public void What_one_sells_the_other_buys()
    {
        var (seller, buyer) = (_one.Game, _other.Game);
        var card = seller.SpareCard();
        var copies = buyer.CopiesOf(card);
        seller.Do(trading => trading.AddCardToTransferList(card.Id, printable: false));
        seller.OpenMarket(TradingTab.Sell);
        seller.Sell(card, 150);

        buyer.OpenMarket(TradingTab.Buy);
        buyer.Search(card);
        buyer.Tap(buyer.Tile(card, 150));
        buyer.Tap("Buy for 150");
        buyer.See("It’s yours!");
        seller.See("Sold!");
        buyer.StepUntil(() => buyer.CopiesOf(card) == copies + 1, "The card");
        seller.StepUntil(() => seller.CopiesOf(card) == 0, "The sale");
    }

    string ResultOf(Seat seat)
    {
        // A win would bring up the question.
        seat.Game.Get<IReviewService>().HasReviewed.Value = true;
        seat.Game.StepUntil(() =>
        {
            // Whoever comes back is given a moment before the first state comes.
            Pass(TimeSpan.FromMilliseconds(5));
            return seat.IsAtEnd;
        }, "The end", limit: 600);
        return new[] { "You win!", "You lose", "A draw" }.Single(seat.Game.Shows);
    }

    /// <summary>Both search, and see the match until the first of them is asked.</summary>
    (RunningMatch Match, int Team) Meet()
    {
        _one.Search(MatchType.Friendly);
        _other.Search(MatchType.Friendly);
        StepUntil(() => _one.Newest != null && _other.Newest != null, "The match", () =>
        {
            // Whoever joins is given a moment before the first state comes.
            if (_one.Player.Screen != null && _other.Player.Screen != null)
                Pass(TimeSpan.FromMilliseconds(5));
        });
        var matches = _stadium.Backend.Services.GetRequiredService<RunningMatches>();
        var found = Task.Run(() => matches.Find(_one.JoinToken)).Result!.Value;
        StepUntil(() => found.Match.State.Request != null, "The kick-off", () => Pass(TimeSpan.FromMilliseconds(20)));
        StepUntil(() => _one.Newest!.InputRequired != null && _other.Newest!.InputRequired != null, "The first turn");
        return found;
    }

    /// <summary>Whatever the backend begins now must not wait for the game's next frame to go on.</summary>
    void Pass(TimeSpan time)
    {
        var game = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
        _clock.Advance(time);
        SynchronizationContext.SetSynchronizationContext(game);
    }

    void End(RunningMatch match, int team, Way way)
    {
        switch (way)
        {
            case Way.Goals:
                // The first one decides it.
                match.State.MaxGoals = 1;
                PlayUntil(match, () => false, team);
                Assert.Equal(1, match.State.Teams[team].Goals);
                break;
            case Way.Time:
                (match.State.Turn, match.State.Teams[team].Goals) = (MatchRules.Turns - 1, 1);
                PlayUntil(match, () => false, team);
                break;
            case Way.Strikes:
                // The other lets his time run out, again and again.
                for (var strikes = 0; strikes < MatchRules.StrikeLimit; strikes++)
                {
                    PlayUntil(match, () => match.State.Request!.Team != team);
                    Pass(DateTimeOffset.FromUnixTimeSeconds(match.State.Request!.Deadline!.Value).AddSeconds(3) - _clock.GetUtcNow());
                    Assert.True(SpinWait.SpinUntil(() => match.State.Teams[1 - team].Strikes > strikes, TimeSpan.FromSeconds(20)));
                }
                Assert.Equal(new Result(team, Conceded: true), match.State.Result);
                break;
            case Way.GivingUp:
                PlayUntil(match, () => match.State.CanSurrender && match.State.Request!.Team == team);
                _one.Game.StepUntil(() => _one.IsAsked, "His turn");
                _one.Game.Tap(_one.Player.Screen!.TurnControls.SurrenderButton);
                _one.Game.Tap("Give up");
                break;
        }
    }

    /// <summary>Plays on the server: one team as well as it can, the other hardly.</summary>
    static void PlayUntil(RunningMatch match, Func<bool> condition, int? team = null) => Task.Run(async () =>
    {
        while (match.State is { Result: null, Request: { } request } && !condition())
        {
            if (request.Team == team || await match.Act(request.Team, request.Id, new Yield()) != Verdict.Accepted)
                await match.Act(request.Team, request.Id, ComputerPlayer.PlayByHabit(match.State));
        }
    }).Wait();

    static void Leave(Seat seat)
    {
        seat.Leave();
        seat.Game.StepUntil(() => seat.Game.IsHome, "Home");
    }

    /// <summary>Both go on at the same pace.</summary>
    void StepUntil(Func<bool> condition, string what, Action? eachFrame = null) => _one.Game.StepUntil(() =>
    {
        if (condition())
            return true;
        eachFrame?.Invoke();
        _other.Game.Step();
        return false;
    }, what, limit: 600);
}
