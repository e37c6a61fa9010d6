namespace Fieldmark.Backend.World;

/// <summary>Everything in the game that no player has made: the same on every machine at the same time.</summary>
public sealed class GameWorld
{
    public GameWorld(DateTimeOffset now)
    {
        Seasons = Season.At(now);
        Running = Seasons.Single(season => season.IsRunning(now));
        Cards = Seasons.SelectMany(season => season.Cards).ToDictionary(card => card.Id);
    }

    /// <summary>In order: those that are over, the running one, the next one.</summary>
    public IReadOnlyList<Season> Seasons { get; }

    public Season Running { get; }

    /// <summary>Every card by its id.</summary>
    public IReadOnlyDictionary<string, Card> Cards { get; }
}
