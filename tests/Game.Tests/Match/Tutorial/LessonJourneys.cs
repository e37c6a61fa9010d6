using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Tutorial;

/// <summary>The lessons of the academy, for those who don't do as they are told.</summary>
public sealed class LessonJourneys
{
    public static TheoryData<string> Lessons => [.. Backend.World.Academy.Stages];

    [Theory(Explicit = true)]
    [MemberData(nameof(Lessons))]
    public void Pictures_of_every_hint(string lesson)
    {
        using var game = TestGame.AtHome(backend: options => options with { MatchPauses = false });
        var newcomer = Begin(game, lesson);
        newcomer.Reading = () =>
        {
            game.StepUntil(() => !game.Runtime.Scenes.FindAll<ILivePicture>().Any(picture => picture is { IsLive: true, IsMissing: true }));
            game.Step(0.3);
            game.SavePicture($"lesson-{lesson}-{newcomer.Read.Count:00}");
        };
        newcomer.PlayUntil(() => newcomer.IsOnHisOwn);
        game.SavePicture($"lesson-{lesson}-end");
    }

    static Newcomer Begin(TestGame game, string lesson)
    {
        var newcomer = new Newcomer(game);
        game.Get<INavigationService>().PushState("/matchmaking/Academy", new() { { "FtueId", lesson } });
        return newcomer;
    }
}
