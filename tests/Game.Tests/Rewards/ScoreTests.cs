/*
 * Counts a gain into the collection's score, at leisure or hurried by cancelling the token, and
 * checks the number that remains on the label. A loss counts down in the same way: 50 - 7 ends at
 * 43.
 */
using Fieldmark.Client.Ui.Score;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Xunit;

namespace Fieldmark.Game.Tests.Rewards;

/// <summary>The score of the collection while it is counted up.</summary>
public class ScoreTests
{
    [Theory]
    [InlineData(100, 12, false, "112")]
    [InlineData(50, 3, false, "53")]
    [InlineData(50, -7, false, "43")]
    [InlineData(100, 55, true, "155")]
    public void It_ends_at_the_whole_gain_and_stays_there(int start, int gain, bool isHurried, string end)
    {
        using var runtime = Ui.SpeakingRuntime.Start(new RecordingLogger(), "en");
        var score = new GachaScreenCollectionValueViewModel { Model = new(Show: true, start) };
        runtime.Scenes.Load("score", new SceneObject("Scene", score));
        using var hurry = new CancellationTokenSource();

        var counting = score.UpdatePoints(gain, hurry.Token);
        if (isHurried)
            hurry.Cancel();
        // Hurried, the count has to be done within two frames instead of 150.
        for (var frame = 0; frame < (isHurried ? 2 : 150); frame++)
            runtime.Step(TestGame.Frame);
        // A model with the old start value arrives after the count and must not set the label
        // back.
        score.Model = new(Show: true, start);

        Assert.True(counting.IsCompletedSuccessfully);
        Assert.Equal(end, score.Object.FindAll<Label>().First().Text);
    }
}
