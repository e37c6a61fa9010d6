/*
 * Records the movements of the home page for a person to judge, and asserts nothing beyond its
 * waits. One game runs through it all, so each film starts from the state the last one left: first
 * posters and tabs, then the opening lock, then experience and points flying in.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Frontend.Home.Posters;
using Fieldmark.Game.Rewards.FlyIn;
using Fieldmark.Game.Tests.Collection;
using Microsoft.Extensions.DependencyInjection;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.Home;

/// <summary>What moves at home, to be looked at.</summary>
public sealed class HomeFilms
{
    /// <summary>
    /// xUnit runs an explicit test only when it is asked for, so ordinary runs make no films.
    /// </summary>
    [Fact(Explicit = true)]
    public void Films_the_home_page()
    {
        using var game = AtHome.BeforeTheCup();
        game.WaitForPictures();
        game.Press(new SKPoint(900, 1000));
        game.SaveFilm("posters-drag", 0.9, eachStep: way =>
        {
            // The finger starts at 900 and goes left by 1200 times the way, so at 0.4 it has
            // reached 420, where it is let go.
            if (way < 0.4f)
                game.Runtime.Input.Move(0, new SKPoint(900 - 1200 * way, 1000));
            else if (way < 0.42f)
                game.Runtime.Input.Release(0, new SKPoint(420, 1000));
        });
        game.Scroll(new SKPoint(540, 1000), 1);
        game.SaveFilm("posters-wheel", 0.4, 6);
        game.Tap("Academy");
        game.SaveFilm("posters-selector", 0.4, 6);
        game.Tap("Cards");
        game.SaveFilm("tab-slide", 0.45, 6);
        game.Tap("Home");

        game.TurnTo(MatchType.Friendly);
        game.Change(player => player with { MatchesPlayed = Leagues.MatchesBeforeOpening });
        game.See<PosterLock>(padlock => padlock.IsOpening);
        game.SaveFilm("unlock", 2);

        var progress = game.Backend!.Services.GetRequiredService<Progress>();
        var rewards = game.Get<IBasicRewardController>();
        // Experience and open challenges get known values, and 80 XP must be on screen, before the
        // match is won; the gain then starts from a settled number.
        game.Change(player => player with
        {
            Pass = player.Pass with { Xp = 80 },
            Challenges = player.Challenges with { Open = [new("open-0", "three-points", 0, null), new("open-1", "wall", 0, null)] },
        });
        game.See("80 XP");
        game.Change(player => progress.Did(player, Feat.MatchWon));
        game.See("Challenge done: +30 XP");
        game.SaveFilm("fly-experience", 2.6, 18);
        rewards.SendBasicReward(BasicRewardType.CompetitionScoreGained, 3);
        game.See("+3 points");
        game.SaveFilm("fly-points", 1.3);
        game.StepUntil(() => !game.Seen<BasicRewardViewModel>().Any());
    }
}
