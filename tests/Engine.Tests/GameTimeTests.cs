/*
 * Steps a runtime at half speed and checks that two steps of 0.2 count 0.2 scaled, 0.4 unscaled
 * and two frames.
 */
using Xunit;

namespace Fieldmark.Engine.Tests;

public class GameTimeTests
{
    [Fact]
    public void A_scaled_clock_keeps_the_true_time_beside_it()
    {
        using var runtime = new Runtime();
        runtime.Time.Scale = 0.5f;
        runtime.Step(0.2);
        runtime.Step(0.2);
        Assert.Equal(0.2, runtime.Time.Now, 6);
        Assert.Equal(0.4, runtime.Time.UnscaledNow, 6);
        Assert.Equal(2, runtime.Time.Frame);
    }
}
