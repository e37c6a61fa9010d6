/*
 * Lets players search for cup matches, check a deck for them and watch the table of a week. The
 * first two go to FindMatch with the competitive mode. The table is rebuilt from the player's
 * state whenever Follow hands one over, and goes out only if it differs from the last one sent.
 */
using Fieldmark.Backend.Calls;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Profile = Games.Corvane.TesselMobilePresentation.Profile.V1.Profile;

namespace Fieldmark.Backend.Modes;

/// <summary>The cup: matches for points, and the table of the player's league.</summary>
sealed class CompetitiveCalls(FindMatch find, Follow follow, PlayerClock clock) : CompetitiveModeService.CompetitiveModeServiceBase
{
    public override Task FindMatch(
        IAsyncStreamReader<FindMatchRequest> requests, IServerStreamWriter<FindMatchResponse> responses, ServerCallContext call) =>
        find.ForDeck(GameMode.Competitive, requests, responses, call);

    public override Task<ValidateDeckResponse> ValidateDeck(ValidateDeckRequest request, ServerCallContext call) =>
        Task.FromResult(find.Validate(GameMode.Competitive, request, call));

    public override Task WatchCompetitionLeaderboard(
        WatchCompetitionLeaderboardRequest request, IServerStreamWriter<WatchCompetitionLeaderboardResponse> responses,
        ServerCallContext call)
    {
        // Refused before anything is followed: the week has to exist, belong to the cup that was
        // asked for, and be one in which the player has a standing. The state is advanced to the
        // present first, so that the standing is looked up as of now.
        if (CupWeek.Find(request.WeekId) is not { } week || week.CupId != request.CompetitionId
            || clock.Advance(call.State()).StandingIn(week) is null)
            throw new Refusal(ErrorCodes.CompetitionUnknown);
        var language = call.Language();
        // Outlives the single updates, as the callback below captures it; each watching call has
        // its own.
        WatchCompetitionLeaderboardResponse? sent = null;
        return follow.Player(call, async player =>
        {
            // The check above saw an earlier state, so the standing is looked up anew in each one.
            // Without it this update is skipped and the call stays open.
            if (player.StandingIn(week) is not { } standing)
                return;
            var message = new WatchCompetitionLeaderboardResponse { Leaderboard = TableOf(player, week, standing, language) };
            // Generated messages compare by content, so a change of state that leaves the table as
            // it was sends nothing. The first table always goes out, since nothing equals null.
            if (message.Equals(sent))
                return;
            await responses.WriteAsync(sent = message);
        });
    }

    Leaderboard TableOf(PlayerState player, CupWeek week, CompetitionStanding standing, string? language)
    {
        var league = standing.League;
        var rows = player.TableOf(standing, clock.Now);
        // An ended week shows what it has brought, the present one what it would bring now.
        var winner = player with { Cosmetics = standing.LooksAtEnd ?? player.Cosmetics };
        // Both ends of a bracket count: one from place 1 to place 3 takes the rows 1, 2 and 3. A
        // row whose place lies in no bracket would not be shown. A bracket without prizes gets no
        // picture.
        return new()
        {
            WeekEnd = week.EndsAt.ToTimestamp(),
            CurrentWeek = week.Number,
            TotalWeekCount = EventPeriod.Weeks,
            DisplayName = week.Name.In(language),
            CurrentLeague = league,
            Brackets =
            {
                Leagues.Brackets(week, league).Select(bracket => new Leaderboard.Types.Bracket
                {
                    DisplayName = bracket.Name.In(language),
                    PrizeBundleVisual = bracket.Prizes.Count == 0 ? null : Snapshot.Picture(winner.WouldGet(bracket.Prizes)),
                    Entries = { rows.Where(row => row.Place >= bracket.FirstPlace && row.Place <= bracket.LastPlace)
                        .Select(row => Entry(row, league)) },
                }),
            },
        };
    }

    /// <summary>
    /// The whole table shares one league, so it is handed in and used for each rival's standing
    /// too. Promotion and relegation follow from league and place alone, which means that they show
    /// what the present order would bring, even while the week still runs.
    /// </summary>
    static Leaderboard.Types.Entry Entry(TableRow row, int league) => new()
    {
        Position = row.Place,
        Points = row.Record.Points,
        IsPlayer = row.IsPlayer,
        Profile = new Profile
        {
            DisplayName = row.Rival.Name,
            AvatarId = row.Rival.AvatarId,
            BannerId = row.Rival.BannerId,
            Competition = Snapshot.StandingOf(league, row.Record),
        },
        Promoted = Leagues.IsPromoted(league, row.Place),
        Relegated = Leagues.IsRelegated(league, row.Place),
        Wins = row.Record.Wins,
        Draws = row.Record.Draws,
        Loses = row.Record.Losses,
        GoalDifference = row.Record.GoalDifference,
    };
}
