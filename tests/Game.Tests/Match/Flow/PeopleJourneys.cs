/*
 * Runs two game clients against one backend and checks that both agree on what happened: how a
 * match ends, what a cancelled or lonely search leads to, what is shown after a broken line, and a
 * sale on the market. Most match tests go through Meet, which pairs the seats and returns the
 * match together with the first seat's team, and then drive it on the server with PlayUntil or
 * End. ResultOf and Leave then follow a finished match on the screens. The seats share the stadium
 * and its backend clock, which Pass moves on, and StepUntil keeps both games running while a test
 * waits.
 */
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Players;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Game.Frontend.Competition.Leaderboard;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Lobby;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.PlayerState;
using Fieldmark.Game.Tests.Trading;
using Fieldmark.Game.Trading.Page;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Two people on machines of their own, and a backend that belongs to neither.</summary>
public sealed class PeopleJourneys : IDisposable
{
    /// <summary>
    /// The backend's time. Pass advances it by hand, and End works out from it how far away a
    /// deadline is.
    /// </summary>
    readonly FakeTimeProvider _clock = new(JumpingClock.Midweek);
    readonly FastClock _othersClock = new(1);
    readonly Stadium _stadium;
    readonly Seat _one;
    /// <summary>
    /// Not readonly, because closing and starting the other game gives a new seat, which has to
    /// replace this one before anything else is asked of him.
    /// </summary>
    Seat _other;

    public PeopleJourneys()
    {
        _stadium = new(backendTime: _clock, pauses: true);
        (_one, _other) = (_stadium.AtHome("one"), _stadium.AtHome("other", _othersClock));
    }

    /// <summary>
    /// How End finishes a match. The first player is the one who gives up in GivingUp, while in
    /// Strikes it is the other who loses by letting his time run out.
    /// </summary>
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

        /// <summary>His line is down, and the match waits for it.</summary>
        CutOff,

        /// <summary>It has been down for so long that the match was given up for lost.</summary>
        OutOfTouch,

        /// <summary>He has closed the game.</summary>
        Gone,
    }

    /// <summary>
    /// Four ways times four places make sixteen rows, which only the explicit theory below runs.
    /// </summary>
    public static MatrixTheoryData<Way, Place> AllEnds => new(Enum.GetValues<Way>(), Enum.GetValues<Place>());

    public void Dispose() => _stadium.Dispose();

    [Theory]
    [InlineData(Way.Goals, Place.There)]
    [InlineData(Way.Time, Place.OutOfTouch)]
    [InlineData(Way.Strikes, Place.CutOff)]
    [InlineData(Way.GivingUp, Place.Gone)]
    public void Both_see_the_same_end_once(Way way, Place place)
    {
        var (match, team) = Meet();
        // Counted before the match ends, so that the differences at the bottom belong to this
        // match alone, whatever the players had on record.
        var (ours, theirs) = (MatchesOf(_one), MatchesOf(_other));
        var line = _stadium.LineOf("other");
        if (place == Place.Gone)
            _stadium.Close("other");
        else if (place != Place.There)
        {
            // IsDown has to be set as well as the line cut: after a cut alone the game finds its
            // way back by itself, as the blink in a later test shows.
            line.IsDown = true;
            line.Cut();
        }

        End(match, team, way);
        var seen = ResultOf(_one);
        Leave(_one);

        // The first player has already seen the end and left. A closed game must run again, and a
        // lost touch must have taken effect, before the line is mended, so that the other learns
        // of the end only on his return.
        if (place == Place.Gone)
            _other = _stadium.Start("other", _othersClock);
        if (place == Place.OutOfTouch)
            _other.LoseTouch(_othersClock);
        line.Mend();
        if (place == Place.OutOfTouch)
            _other.Game.Tap("OK");
        // The second result must mirror the first: "You win!" on one screen demands "You lose" on
        // the other, and a draw stays a draw.
        Assert.Equal(seen switch { "You win!" => "You lose", "You lose" => "You win!", _ => seen }, ResultOf(_other));
        Leave(_other);

        Assert.All([_one, _other], seat => Assert.False(seat.Game.Get<IMatchReconnectService>().HasLostMatch));
        // The backend finishes the match in its own time, so this polls for up to 20 real seconds
        // before the stored counts are read. They must have grown by (0, 1) after GivingUp, (1, 0)
        // after Strikes and (1, 1) after Goals or Time.
        Assert.True(SpinWait.SpinUntil(() => match.IsDone, TimeSpan.FromSeconds(20)));
        // A match that is given up, or slept through, counts for the winner alone.
        Assert.Equal((way == Way.GivingUp ? 0 : 1, way == Way.Strikes ? 0 : 1), (MatchesOf(_one) - ours, MatchesOf(_other) - theirs));
    }

    /// <summary>
    /// Runs only when asked for explicitly. The four rows of the theory above already touch each
    /// way and each place once.
    /// </summary>
    [Theory(Explicit = true)]
    [MemberData(nameof(AllEnds))]
    public void Both_see_every_end_once(Way way, Place place) => Both_see_the_same_end_once(way, place);

    [Fact]
    public void Whoever_meets_in_the_cup_stands_in_the_table_of_the_other()
    {
        var (match, team) = Meet(MatchType.Competitive);
        End(match, team, Way.GivingUp);
        foreach (var seat in new[] { _one, _other })
        {
            ResultOf(seat);
            Leave(seat);
        }

        // Each looks up the other in his own table. The first player gave up, so his row must read
        // 0 wins and 1 loss, and the other's 1 and 0.
        foreach (var (seat, opponent) in new[] { (_one, _other), (_other, _one) })
        {
            var name = opponent.Game.First(opponent.Game.Get<IProfileService>().PlayerProfile).DisplayName;
            seat.Game.TurnTo(MatchType.Competitive);
            seat.Game.TapAtHome("Table");
            var row = seat.Game.See<LeaderboardEntryViewModel>(row => row.Model!.Entry.Profile.DisplayName == name).Model!.Entry;
            Assert.Equal(opponent == _one ? (0, 1) : (1, 0), (row.Wins, row.Loses));
        }
    }

    [Fact]
    public void A_search_that_is_cancelled_just_as_the_opponent_arrives_leaves_nobody_alone_and_counts_for_nobody()
    {
        var played = (MatchesOf(_one), MatchesOf(_other));
        _one.Search(MatchType.Friendly);
        _one.Game.See<MatchmakingScreenViewModel>();
        // He cancels before he can have heard of the match.
        _stadium.LineOf("one").HoldsAnswers = true;
        _other.Search(MatchType.Friendly);
        var matches = _stadium.Backend.Services.GetRequiredService<MatchTable>();
        // Asks the backend's table whether the match exists, since the first game can't tell while
        // its answers are held back.
        StepUntil(() => Task.Run(matches.Ids).Result.Count > 0, "The match");
        _one.Game.Tap("Cancel");
        _stadium.LineOf("one").Mend();

        var since = _clock.GetUtcNow();
        StepUntil(() => _other.Game.TryTap("OK"), "The word that nobody is there");
        // Whoever never comes is given up after longer than that.
        Assert.True(_clock.GetUtcNow() - since < TimeSpan.FromSeconds(20));
        StepUntil(() => _one.Game.CanPress("Find match") && _other.Game.CanPress("Play"), "The way back");
        Assert.Equal(played, (MatchesOf(_one), MatchesOf(_other)));
    }

    [Fact]
    public void Whoever_waits_for_an_opponent_that_never_comes_sees_it_and_can_leave()
    {
        // The other searches first and then has his answers held, so the pairing is made without
        // his game hearing of it. Closing him before the match exists would leave the first player
        // nobody to be paired with.
        _other.Search(MatchType.Friendly);
        _other.Game.See<MatchmakingScreenViewModel>();
        _stadium.LineOf("other").HoldsAnswers = true;
        _one.Search(MatchType.Friendly);
        StepUntil(() => _one.Newest != null, "The match");
        _stadium.Close("other");

        _one.Game.StepUntil(() => _one.Game.Shows("Out onto the pitch") && _one.Game.CanPress("Give up match"), "The joining page");
        // Some more time on the joining page, to show that the match screen doesn't open by itself
        // without an opponent.
        _one.Game.Step(20);
        Assert.Empty(_one.Game.Seen<MatchScreenViewModel>());
        var played = MatchesOf(_one);

        // As long as his own line is down, the other one may have come and the match begun.
        var (line, free) = (_stadium.LineOf("one"), "Your opponent isn’t there yet. Until then it costs you nothing.");
        // Giving up is asked for twice: with the line down the question must not promise that
        // leaving is free, and once the line is back it must.
        line.IsDown = true;
        line.Cut();
        _one.Game.StepUntil(() => _one.IsConnecting, "The end of the line");
        _one.Game.Tap("Give up match");
        _one.Game.See("Play on");
        Assert.False(_one.Game.Shows(free));
        _one.Game.Tap("Play on");
        line.Mend();
        _one.Game.StepUntil(() => !_one.IsConnecting, "The next line");

        _one.Game.Tap("Give up match");
        _one.Game.See(free);
        _one.Game.Tap("Give up");
        _one.Game.StepUntil(() => _one.Game.IsHome, "Home");
        Assert.Equal(played, MatchesOf(_one));
    }

    /// <summary>
    /// The backend's clock moves on by "late" seconds while it is the other's turn and he is away.
    /// "sees" says whether the state before the newest must then appear among those his game went
    /// through: yes at 0 seconds, no at 50, whether he restarts, hears slowly or neither.
    /// </summary>
    [Theory]
    [InlineData(50, false, false, false)]
    [InlineData(50, false, true, false)]
    [InlineData(50, true, false, false)]
    [InlineData(0, false, false, true)]
    public void Whoever_comes_back_sees_what_he_has_missed_unless_his_own_time_is_running_out(
        int late, bool restarts, bool isSlow, bool sees)
    {
        var clock = new FollowingClock(_clock);
        _other = _stadium.AtHome("other", clock);
        var (match, team) = Meet();
        // A new line first brings all that he has seen already.
        if (isSlow)
            PlayUntil(match, () => match.State.Turn > 3, team);
        // Everything told so far must be on his screen before the cut, so that whatever comes
        // later is truly missed.
        StepUntil(() => _other.Shown > 0 && NewestOf(match) == _other.Shown, "The match on his screen");
        var line = _stadium.LineOf("other");
        line.IsDown = true;
        line.Cut();
        // Stops when the match waits for the other, so the time passed next is taken from his own
        // turn.
        PlayUntil(match, () => match.State.Turn > 5 && match.State.Request!.Team != team, team);
        Pass(TimeSpan.FromSeconds(late));
        // A game looks for itself every few seconds whether its clock has been set.
        var time = _other.Game.Get<INetworkTimeService>();
        _other.Game.Hear(() => _clock.GetUtcNow().UtcDateTime - time.Date < TimeSpan.FromSeconds(2), "The time");
        var newest = NewestOf(match);

        if (restarts)
            _stadium.Close("other");
        line.Mend();
        if (restarts)
            _other = _stadium.Start("other", clock);
        var seen = new HashSet<int>();
        // Collects the states his game goes through. If the newest is 40, finding 39 means that he
        // was led through the steps, and its absence that he was taken straight to the end.
        _other.Game.Get<IMatchService>().LatestGameDeltaIndex.Subscribe(index => seen.Add(index));
        if (isSlow)
            HearSlowly();
        StepUntil(() => _other.Newest != null, "The match");
        _other.Game.Hear(() => _other.Newest?.UpdateIndex == newest, "All that he has missed");
        StepUntil(() => _other.IsAsked, "His turn");
        Assert.Equal(sees, seen.Contains(newest - 1));
        _other.LookAtRest();

        // When the line only blinks, he misses nothing of what he hasn't seen yet.
        var turn = match.State.Turn;
        // Second half: he is connected and has received the newest state, though it may not be on
        // his screen yet. The line is cut without being held down, and the step before the newest
        // must still be shown.
        PlayUntil(match, () => match.State.Turn > turn && match.State.Request!.Team != team, team);
        newest = NewestOf(match);
        _other.Game.Hear(() => _other.Newest!.UpdateIndex == newest, "What he hasn't seen yet");
        line.Cut();
        _other.Game.Hear(() => _other.IsConnecting, "The blink");
        _other.Game.Hear(() => !_other.IsConnecting, "The end of it");
        StepUntil(() => _other.Shown == newest, "The rest");
        Assert.Contains(newest - 1, seen);

        // Each part nearly takes as long as the screen waits for more.
        void HearSlowly()
        {
            (line.Bytes, line.Delay) = (1000, TimeSpan.FromMilliseconds(5));
            var parts = 0;
            using var hearing = _other.Game.Get<IMatchService>().LastActionTimestamp.Subscribe(_ => parts++);
            while (_other.Newest!.UpdateIndex < newest)
            {
                // Set back to zero before the answers are let through, so that only a part
                // arriving in this round ends the wait, not one counted on subscribing or during
                // the last step.
                parts = 0;
                line.HoldsAnswers = false;
                _other.Game.Hear(() => parts > 0, "The next part");
                line.HoldsAnswers = true;
                _other.Game.Step(0.2);
            }
            line.Mend();
        }
    }

    [Fact]
    public void What_one_sells_the_other_buys()
    {
        var (seller, buyer) = (_one.Game, _other.Game);
        // Both collections must have arrived first, since the choice of a card and the counts of
        // copies are read from them.
        foreach (var game in new[] { seller, buyer })
            game.StepUntil(() => game.Get<ICardCollectionService>().Now(cards => cards.OnDataChanged).Count > 0, "The cards");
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
        // The buyer may own the card already, so his count is compared with the one taken before
        // the purchase.
        buyer.StepUntil(() => buyer.CopiesOf(card) == copies + 1, "The card");
        seller.StepUntil(() => seller.CopiesOf(card) == 0, "The sale");
    }

    int MatchesOf(Seat seat)
    {
        // The id comes from the player's game but the count from the backend's store, so it
        // doesn't depend on what his game has heard. Task.Run keeps the query off the game's
        // synchronization context, which stands still while Result blocks this thread.
        var id = seat.Game.First(seat.Game.Get<IProfileService>().PlayerId);
        return Task.Run(() => _stadium.Backend.Services.GetRequiredService<PlayerStore>().Find(id)).Result!.State!.MatchesPlayed;
    }

    /// <summary>The number of the last state that the match has told.</summary>
    int NewestOf(RunningMatch match)
    {
        var matches = _stadium.Backend.Services.GetRequiredService<MatchTable>();
        // Batches are numbered from zero, so twelve of them make 11 the newest.
        return Task.Run(() => matches.Load(match.Record.Id)).Result.Batches.Count - 1;
    }

    string ResultOf(Seat seat)
    {
        seat.Game.StepUntil(() => seat.IsAtEnd, "The end", limit: 600);
        // Single also fails when none or more than one of the three texts is on the screen.
        return new[] { "You win!", "You lose", "A draw" }.Single(seat.Game.Shows);
    }

    /// <summary>Both search, and see the match until the first of them is asked.</summary>
    (RunningMatch Match, int Team) Meet(MatchType type = MatchType.Friendly)
    {
        _one.Search(type);
        _other.Search(type);
        StepUntil(() => _one.Newest?.SetupFinished == true && _other.Newest?.SetupFinished == true, "The match");
        // Both have arrived, so nothing but the kick-off is due.
        Pass(TimeSpan.FromSeconds(3));
        StepUntil(() => _one.Newest!.InputRequired != null && _other.Newest!.InputRequired != null, "The first turn");
        // Looked up by the first player's token, so the team returned is his, and the other's is 1
        // - team.
        var matches = _stadium.Backend.Services.GetRequiredService<RunningMatches>();
        return Task.Run(() => matches.Find(_one.JoinToken)).Result!.Value;
    }

    /// <summary>Whatever the backend begins now must not wait for the game's next frame to go on.</summary>
    void Pass(TimeSpan time)
    {
        // The fake clock runs due timers inside Advance on this very thread, so what they start
        // would pick up the game's context. It is taken away for the call and put back for the
        // game afterwards.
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
                // The condition is never met, so play goes on until the match has a result.
                PlayUntil(match, () => false, team);
                Assert.Equal(1, match.State.Teams[team].Goals);
                break;
            case Way.Time:
                (match.State.Turn, match.State.Teams[team].Goals) = (MatchRules.Turns - 1, 1);
                // One turn short of the limit and a goal ahead, so little is left to play before
                // time is up.
                PlayUntil(match, () => false, team);
                break;
            case Way.Strikes:
                // The other lets his time run out, again and again.
                for (var strikes = 0; strikes < MatchRules.StrikeLimit; strikes++)
                {
                    // Without a team both sides yield where they may, until the match waits for
                    // the other.
                    PlayUntil(match, () => match.State.Request!.Team != team);
                    // Moves to three seconds past the deadline: if it is 30 seconds away, 33 pass.
                    Pass(DateTimeOffset.FromUnixTimeSeconds(match.State.Request!.Deadline!.Value).AddSeconds(3) - _clock.GetUtcNow());
                    // The strike is recorded on another thread. Going on before it shows could
                    // meet the old request again and count one timeout twice.
                    Assert.True(SpinWait.SpinUntil(() => match.State.Teams[1 - team].Strikes > strikes, TimeSpan.FromSeconds(20)));
                }
                Assert.Equal(new Result(team, Conceded: true), match.State.Result);
                break;
            case Way.GivingUp:
                PlayUntil(match, () => match.State.CanSurrender && match.State.Request!.Team == team);
                // The server is ahead of the screen here, so his game must catch up and be asked
                // before the button is pressed.
                _one.Game.StepUntil(() => _one.IsAsked, "His turn");
                _one.Game.Tap(_one.Player.Screen!.TurnControls.SurrenderButton);
                _one.Game.Tap("Give up");
                break;
        }
    }

    /// <summary>Plays on the server: one team as well as it can, the other hardly.</summary>
    static void PlayUntil(RunningMatch match, Func<bool> condition, int? team = null) => Task.Run(async () =>
    {
        // The condition is checked before each move, and a match with a result or without an open
        // request ends the loop as well.
        while (match.State is { Result: null, Request: { } request } && !condition())
        {
            // The favoured team goes straight to the computer player. Any other first tries to
            // yield and plays by habit only if that isn't accepted, for instance when it has to
            // choose a card. With a null team this holds for both sides.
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
    void StepUntil(Func<bool> condition, string what) => _one.Game.StepUntil(() =>
    {
        if (condition())
            return true;
        // The other game is stepped from inside the first one's wait, once for each check that
        // fails. A wait on one game alone would leave the other standing still.
        _other.Game.Step();
        return false;
    }, what, limit: 600);
}
