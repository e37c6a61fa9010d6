/*
 * Checks what MatchAnalytics tells the review service over a match, by game mode and result. A
 * proxy stands in for that service in a child scope and notes each call; the test then counts the
 * match at two scores, ends it and compares the notes with the row.
 */
using System.Reflection;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Recorded;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

public sealed class MatchAnalyticsTests
{
    [Theory]
    [InlineData(GameMode.Friendly, true, 1, "WonFromBehind WinStreak")]
    [InlineData(GameMode.Competitive, false, 1, "CompetitionMatchWin WinStreak")]
    [InlineData(GameMode.Competitive, true, 0, "ResetWinStreak")]
    [InlineData(GameMode.Friendly, false, -1, "ResetWinStreak")]
    [InlineData(GameMode.Training, true, 1, "")]
    [InlineData(GameMode.Training, false, 0, "")]
    public void Only_matches_against_people_count_towards_a_review(GameMode mode, bool wasBehind, int winner, string told)
    {
        var reviews = DispatchProxy.Create<IReviewService, Listener>();
        using var game = new TestGame();
        using var scope = game.Get<ILifetimeScope>().BeginLifetimeScope(services => services.RegisterInstance(reviews));
        var analytics = new MatchAnalytics();
        Injector.Initialise(analytics, scope);
        // A copy, because the recorded states are shared and the goals are changed below.
        var state = RecordedMatch.States[1].Clone();

        // The player is team 1, so this is a goal against him, and a winner of 1 means that he
        // won.
        state.Teams[0].Goals = wasBehind ? 1 : 0;
        analytics.Count(AsSecondTeam());
        (state.Teams[1].Goals, state.EndState) = (2, new EndState { WinningTeam = winner });
        analytics.Count(AsSecondTeam());
        analytics.End(AsSecondTeam());

        var listener = (Listener)reviews;
        Assert.Equal(told, string.Join(' ', listener.Heard));

        GameModel AsSecondTeam() => new(state, null, 1, 0, "match", null, new(10, RecordedMatch.Cards), mode);
    }

    /// <summary>
    /// DispatchProxy derives a class from this one at run time, so it can't be sealed.
    /// </summary>
    public class Listener : DispatchProxy
    {
        public List<string> Heard { get; } = [];

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            // A call is noted by its first argument, or by the method's name if it has none.
            Heard.Add($"{args?.FirstOrDefault() ?? targetMethod!.Name}");
            return null;
        }
    }
}
