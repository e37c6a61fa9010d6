namespace Fieldmark.Game.Tests;

/// <summary>
/// Tells the backend's date, but waits as long as a real clock does. In between no time passes by it, or the game would find every few
/// seconds that its clock has been set back.
/// </summary>
sealed class FollowingClock(TimeProvider date) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => date.GetUtcNow();

    public override long GetTimestamp() => 0;
}
