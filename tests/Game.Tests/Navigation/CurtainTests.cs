/*
 * Checks that setting the model of the transition screen takes effect at once, while
 * TransitionToModel takes time.
 */
using Fieldmark.Client.Navigation;
using Xunit;

namespace Fieldmark.Game.Tests.Navigation;

public class CurtainTests
{
    [Fact]
    public void The_curtain_jumps_when_it_is_set_and_plays_when_it_is_moved()
    {
        using var game = new TestGame();
        var curtain = new TransitionScreenViewModel();
        game.Runtime.Scenes.Load("test", curtain);
        game.Step();
        Assert.True(curtain.TransitionToModel(new(true)).IsCompleted); // It has no model yet.
        Assert.False(IsClosed());
        curtain.Model = new(false);
        var closing = curtain.TransitionToModel(new(true));
        // Still moving after 0.2 seconds and done by 0.4, so the whole movement lasts between the
        // two.
        game.Step(0.2);
        Assert.False(closing.IsCompleted);
        game.Step(0.2);
        Assert.True(closing.IsCompleted);
        Assert.True(IsClosed());
        curtain.Model = new(false);
        Assert.False(IsClosed());

        // Closed means that the curtain catches the pointer at this point.
        bool IsClosed() => game.Runtime.Input.FindAt(new(500, 500)) == curtain.Object;
    }
}
