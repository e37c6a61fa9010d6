using System.Collections.Concurrent;

namespace Fieldmark.Backend.World;

/// <summary>Everything in the game that no player has made: the same on every machine at the same time.</summary>
public sealed class GameWorld
{
    private readonly ConcurrentDictionary<EventPeriod, SeasonPass> passes = [];

    /// <summary>The world lasts until its running season ends; then a new one takes its place.</summary>
    public GameWorld(DateTimeOffset now)
    {
        Seasons = Season.At(now);
        Running = Seasons.Single(season => season.IsRunning(now));
        Cards = Seasons.SelectMany(season => season.Cards).Concat(Academy.HomeTeam).Concat(Academy.AwayTeam).ToDictionary(card => card.Id);
    }

    /// <summary>In order: those that are over, the running one, the next one.</summary>
    public IReadOnlyList<Season> Seasons { get; }

    public Season Running { get; }

    /// <summary>Every card by its id, those of the academy included.</summary>
    public IReadOnlyDictionary<string, Card> Cards { get; }

    /// <summary>The pass of a moment. It keeps its rewards when a season ends in the middle of it.</summary>
    public SeasonPass PassAt(DateTimeOffset now) =>
        passes.GetOrAdd(EventPeriod.At(now), period => new SeasonPass(period, Seasons.First(season => season.IsRunning(period.StartsAt))));
}
