using Fieldmark.Backend.World;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Tests.Match.Flow;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Tutorial;

/// <summary>A lesson has no surrender, no deadline and no way back, so nothing may ever leave the player waiting in one.</summary>
public sealed class LessonJourneys
{
    public static TheoryData<string> Lessons => [.. Academy.Stages];

    /// <summary>The lesson with close-ups that can't be closed, and with picks.</summary>
    [Fact]
    public void A_lesson_goes_on_after_restarts() => Restart("fifth-match", everyNth: 3);

    [Theory(Explicit = true)]
    [MemberData(nameof(Lessons))]
    public void Every_lesson_goes_on_after_a_restart_at_every_text(string lesson) => Restart(lesson, everyNth: 1);

    [Theory]
    [InlineData("first-match")]
    [InlineData("fifth-match")]
    public void A_lesson_goes_on_whatever_is_pressed(string lesson) => Fidget(lesson, seed: 1);

    [Theory(Explicit = true)]
    [MemberData(nameof(Lessons))]
    public void Every_lesson_goes_on_whatever_is_pressed(string lesson)
    {
        for (var seed = 2; seed < 7; seed++)
            Fidget(lesson, seed);
    }

    [Fact]
    public void A_lesson_goes_on_when_the_line_is_back()
    {
        using var stadium = new Stadium(new FastClock(5));
        var newcomer = Begin(stadium, "sixth-match");
        var game = newcomer.Seat.Game;
        newcomer.Reading = () =>
        {
            // At a close-up, at a request, and while the manager speaks.
            if (newcomer.Read.Count is not (2 or 3 or 8))
                return;
            stadium.Line.IsDown = true;
            stadium.Line.Cut();
            game.StepUntil(IsReconnecting, "The wait for the line");
            stadium.Line.Mend();
            game.StepUntil(() => !IsReconnecting(), "The line");
        };
        newcomer.PlayUntil(() => newcomer.IsOnHisOwn);

        bool IsReconnecting() => game.Runtime.Scenes.FindAll<ReconnectionScreenViewModel>().Single().IsLive;
    }

    static void Restart(string lesson, int everyNth)
    {
        using var stadium = new Stadium();
        HashSet<string> known = [];
        for (var newcomer = Begin(stadium, lesson); ; newcomer = new Newcomer(stadium.Start()))
        {
            var present = newcomer;
            present.Reading = () => present.IsAway = known.Add(present.Read[^1]) && known.Count % everyNth == 0;
            present.PlayUntil(() => present.IsAway || present.IsOnHisOwn);
            if (!present.IsAway)
                break;
        }
        Assert.True(known.Count >= 9, string.Join("\n", known));
    }

    static void Fidget(string lesson, int seed)
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, lesson);
        var (game, player) = (newcomer.Seat.Game, newcomer.Seat.Player);
        var wild = new WildPointer(game.Runtime, player, new Random(seed));
        newcomer.Reading = () =>
        {
            foreach (var _ in wild.Fit().TakeWhile(_ => !player.IsAskedToLeave))
                game.Step();
            game.Runtime.Input.Leave(0);
            game.Step();
        };
        newcomer.PlayUntil(() => newcomer.IsOnHisOwn);
    }

    static Newcomer Begin(Stadium stadium, string lesson)
    {
        var newcomer = new Newcomer(stadium.AtHome());
        newcomer.Seat.Game.Get<INavigationService>().PushState("/matchmaking/Academy", new() { { "FtueId", lesson } });
        return newcomer;
    }
}
