namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>How much experience the player last saw on the bar of his pass. The home page itself goes for every match.</summary>
public sealed class SeenExperience
{
    (string Player, string Pass, int Experience)? _last;

    public void Note(string player, string pass, int experience) => _last = (player, pass, experience);

    /// <summary>What has come since. Whoever hasn't seen this pass yet misses nothing.</summary>
    public int Since(string player, string pass, int experience) =>
        _last is var (who, which, seen) && who == player && which == pass ? Math.Max(0, experience - seen) : 0;
}
