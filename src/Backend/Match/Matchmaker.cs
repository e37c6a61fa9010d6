using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;

namespace Fieldmark.Backend.Match;

/// <summary>Brings players of the same mode together; whoever finds nobody in time plays the computer.</summary>
sealed class Matchmaker(
    RunningMatches matches, PlayerStore players, GameWorld world, TimeProvider time, LocalBackendOptions options)
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    /// <summary>When nobody else is there to be found: long enough to see that somebody is looked for.</summary>
    static readonly TimeSpan PatienceAlone = TimeSpan.FromSeconds(0.8);

    /// <summary>For so long a player of the cup waits for somebody of his league, or of one beside it.</summary>
    static readonly TimeSpan UntilAnyLeague = TimeSpan.FromSeconds(2);

    readonly List<Waiting> _waiting = [];

    /// <summary>Ends with the match to join; where its server is, the caller knows.</summary>
    /// <param name="gaveUp">Cancelled when the player no longer waits.</param>
    public async Task<FindMatchResponse.Types.MatchFound> Find(MatchSearch search, CancellationToken gaveUp)
    {
        if (search.Mode is GameMode.Academy or GameMode.Training || !options.MatchPauses)
            return await PlayComputer(search);

        var self = new Waiting(search, Team(search));
        lock (_waiting)
            _waiting.Add(self);
        var other = TakeOther(self);
        // Whoever plays a match has no eye for another one.
        var canMeet = players.Present.Any(other => other.Id != search.Player.Id && !matches.IsPlaying(other.Id));
        var patience = canMeet ? Patience : PatienceAlone;
        if (other is null && canMeet && search.Mode == GameMode.Competitive)
        {
            await Task.WhenAny(self.Found.Task, Task.Delay(UntilAnyLeague, time, gaveUp));
            patience -= UntilAnyLeague;
            if (!gaveUp.IsCancellationRequested)
                other = TakeOther(self, ofAnyLeague: true);
        }
        if (other is not null)
            return await Meet(other, self);
        try
        {
            return await self.Found.Task.WaitAsync(patience, time, gaveUp);
        }
        catch (Exception ending) when (ending is TimeoutException or OperationCanceledException)
        {
            bool isAlone;
            lock (_waiting)
                isAlone = _waiting.Remove(self);
            // Somebody may have come in the last moment, and then counts on this player.
            if (!isAlone)
                return await self.Found.Task;
            gaveUp.ThrowIfCancellationRequested();
            return await PlayComputer(search);
        }
    }

    /// <summary>Answers whom this player meets, and then neither waits any more; nobody, if somebody else has taken him already.</summary>
    Waiting? TakeOther(Waiting self, bool ofAnyLeague = false)
    {
        lock (_waiting)
        {
            if (!_waiting.Contains(self))
                return null;
            self.TakesAnyLeague = ofAnyLeague;
            // Whoever has deleted his account meanwhile still waits here for a moment.
            var other = _waiting.Find(other => other.Search.Mode == self.Search.Mode && other.Search.Player.Id != self.Search.Player.Id
                && other.Search.Player.State is not null && (ofAnyLeague || other.TakesAnyLeague || AreNear(self, other)));
            if (other is not null)
                _waiting.RemoveAll(one => one == self || one == other);
            return other;
        }
    }

    /// <summary>Only the cup has leagues.</summary>
    static bool AreNear(Waiting one, Waiting other) =>
        one.Team.Standing is not { } own || other.Team.Standing is not { } theirs || Math.Abs(own.League - theirs.League) <= 1;

    async Task<FindMatchResponse.Types.MatchFound> Meet(Waiting other, Waiting self)
    {
        try
        {
            var found = await Start(self.Search, self.Team, other.Team, other.Search.Player.Id);
            other.Found.SetResult(found[1]);
            return found[0];
        }
        catch (Exception failure)
        {
            other.Found.SetException(failure);
            throw;
        }
    }

    async Task<FindMatchResponse.Types.MatchFound> PlayComputer(MatchSearch search)
    {
        var dice = options.Dice($"opponent after {search.Player.State?.MatchesPlayed}");
        var own = Team(search);
        var player = search.Player.State!;
        if (search.Mode == GameMode.Academy)
        {
            var coach = Rivals.Pick(search.Stage, 1)[0];
            return (await Start(search, own, Opponent(coach, null, Academy.AwayTeam)))[0];
        }
        var level = ComputerLevel.Of(search.Mode, player.Competition.League, player.FriendlyForm);
        var season = world.Seasons.First(season => season.Number == search.Season).Cards;
        var deck = InOrder(level.DeckAgainst(own.Cards, season, dice));
        // At full speed nobody waits for thoughts.
        var foresight = options.MatchPauses ? level.Foresight : 0;
        if (search.Mode != GameMode.Competitive)
            return (await Start(
                search, own, Opponent(dice.Pick(Rivals.Pick($"{player.Id} {dice.State}", 1)), null, deck, foresight)))[0];

        // In the cup the opponent is one of those who stand in the player's table.
        var now = time.GetUtcNow();
        player = PlayerClock.Advance(player, now);
        var row = dice.Pick([.. player.TableOf(player.Competition, now).Where(row => !row.IsPerson)]);
        return (await Start(search, own, Opponent(row.Rival, Standing(player.Competition.League, row.Record), deck, foresight)))[0];
    }

    /// <summary>Starts a match and answers each side's way into it. Who is team 0 is drawn, except in a lesson.</summary>
    async Task<FindMatchResponse.Types.MatchFound[]> Start(
        MatchSearch search, TeamSetup one, TeamSetup two, string? twoPlayer = null)
    {
        // A match is played with the ball of team 0, and the computer brings none of its own.
        if (two.Computer is not null)
            two = two with { Customisation = two.Customisation with { Ball = one.Customisation.Ball } };
        var (player, dice) = (search.Player, options.Dice($"match after {search.Player.State?.MatchesPlayed}"));
        var stage = search.Mode == GameMode.Academy ? search.Stage : null;
        var first = stage is null ? dice.Below(2) : 0;
        var setup = new MatchSetup(search.Mode, first == 0 ? [one, two] : [two, one], dice.State, stage, time.GetUtcNow(),
            IsRepeated: stage is not null && player.State?.AcademyStagesDone.Contains(stage) == true);
        var (id, tokens) = await matches.Start(setup, first == 0 ? [player.Id, twoPlayer] : [twoPlayer, player.Id]);
        return [Found(first), Found(1 - first)];

        FindMatchResponse.Types.MatchFound Found(int team) =>
            new() { Match = new() { Id = id, Version = "2", JoinToken = tokens[team], PlayerIndex = team } };
    }

    TeamSetup Team(MatchSearch search)
    {
        // On a Monday the state may still be that of last week.
        var player = PlayerClock.Advance(search.Player.State ?? throw new Refusal(ErrorCodes.AccountDeleted), time.GetUtcNow());
        var look = new MatchCustomisation(player.Equipped(CosmeticKind.Avatar), player.Equipped(CosmeticKind.Banner),
            player.Equipped(CosmeticKind.Ball), player.Equipped(CosmeticKind.CardBack));
        var standing = search.Mode == GameMode.Competitive ? Standing(player.Competition.League, player.Competition.Record) : null;
        var cards = search.Mode == GameMode.Academy ? Academy.HomeTeam : InOrder(search.CardIds.Select(id => world.Cards[id]));
        return new(player.Name, look, standing, cards, null);
    }

    static TeamSetup Opponent(Rival rival, MatchStanding? standing, IReadOnlyList<Card> deck, int foresight = 0) => new(rival.Name,
        new(rival.AvatarId, rival.BannerId, Cosmetics.Of(CosmeticKind.Ball).First().Id, Cosmetics.Of(CosmeticKind.CardBack).First().Id),
        standing, deck, foresight);

    static MatchStanding Standing(int league, CupRecord record) =>
        new(league, record.Points, record.Wins, record.Losses, record.Draws, record.GoalDifference);

    /// <summary>
    /// Hands keep the order of the deck, so it is a good one to look at: from the goalkeeper to the forwards, cheap cards first.
    /// </summary>
    static Card[] InOrder(IEnumerable<Card> deck) =>
        [.. deck.OrderBy(card => card.Position).ThenBy(card => card.Cost).ThenBy(card => card.Id, StringComparer.Ordinal)];

    sealed class Waiting(MatchSearch search, TeamSetup team)
    {
        public MatchSearch Search => search;

        public TeamSetup Team => team;

        public bool TakesAnyLeague { get; set; }

        public TaskCompletionSource<FindMatchResponse.Types.MatchFound> Found { get; } =
            new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
