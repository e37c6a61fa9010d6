using System.Collections.Concurrent;

namespace Fieldmark.Backend.World;

/// <summary>Everything in the game that no player has made: the same on every machine at the same time.</summary>
public sealed class GameWorld(TimeProvider time)
{
    readonly ConcurrentDictionary<EventPeriod, SeasonPass> _passes = [];
    readonly Lock _turning = new();
    volatile Year _year = new(time.GetUtcNow(), 0);

    /// <summary>In order: those that are over, the running one, the next one.</summary>
    public IReadOnlyList<Season> Seasons => Now.Seasons;

    public Season Running => Now.Running;

    /// <summary>Every card by its id, those of the academy included.</summary>
    public IReadOnlyDictionary<string, Card> Cards => Now.Cards;

    /// <summary>
    /// The world goes on to the next year when its running season ends, and back when the clock does. Nothing that was in it ever leaves
    /// it.
    /// </summary>
    Year Now
    {
        get
        {
            if (_year.Running.IsRunning(time.GetUtcNow()))
                return _year;
            lock (_turning)
                return _year.Running.IsRunning(time.GetUtcNow()) ? _year : _year = new(time.GetUtcNow(), _year.Seasons.Count);
        }
    }

    /// <summary>The season that runs at a moment; for those that no season is known of, the one that runs now.</summary>
    public Season SeasonAt(DateTimeOffset moment) => Seasons.FirstOrDefault(season => season.IsRunning(moment)) ?? Running;

    /// <summary>The pass of a period. It keeps its rewards when a season ends in the middle of it.</summary>
    public SeasonPass PassOf(EventPeriod period) => _passes.GetOrAdd(period, period => new SeasonPass(period, SeasonAt(period.StartsAt)));

    sealed class Year
    {
        public Year(DateTimeOffset now, int known)
        {
            Seasons = Season.At(now, known);
            Running = Seasons.Single(season => season.IsRunning(now));
            Cards = Seasons.SelectMany(season => season.Cards).Concat(Academy.HomeTeam).Concat(Academy.AwayTeam)
                .ToDictionary(card => card.Id);
        }

        public IReadOnlyList<Season> Seasons { get; }
        public Season Running { get; }
        public IReadOnlyDictionary<string, Card> Cards { get; }
    }
}
