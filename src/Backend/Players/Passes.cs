using System.Collections.Concurrent;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>The season passes that players have been seen with, each made once.</summary>
public sealed class Passes(GameWorld world)
{
    private readonly ConcurrentDictionary<int, SeasonPass> made = [];

    public SeasonPass Of(int period) => made.GetOrAdd(period, period => new SeasonPass(new EventPeriod(period), world.Running));
}
