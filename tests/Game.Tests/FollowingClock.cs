namespace Fieldmark.Game.Tests;

/// <summary>Tells the backend's date, but waits as long as a real clock does.</summary>
sealed class FollowingClock(TimeProvider date) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => date.GetUtcNow();
}
