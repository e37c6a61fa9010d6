using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>How many copies of each card there are, in the hands of players and of the rivals whom the world makes up.</summary>
sealed class CardCounts
{
    const int CopiesForEachPrint = 50;

    /// <summary>Every card of every player is looked at, which takes a second with thousands of players.</summary>
    static readonly TimeSpan BetweenCounts = TimeSpan.FromSeconds(5);

    readonly GameWorld _world;
    readonly PlayerTable _table;
    readonly TimeProvider _time;
    readonly Signal _changed = new();
    readonly Lock _lock = new();
    (Task<CopyCounts> Counts, Task Changed)? _latest;

    public CardCounts(GameWorld world, PlayerTable table, PlayerStore players, TimeProvider time)
    {
        _world = world;
        _table = table;
        _time = time;
        players.Changed += (before, after) =>
        {
            if (before?.Cards != after?.Cards)
                _changed.Give();
        };
    }

    /// <summary>The copies of a card now, and a task that ends when it is worth asking again.</summary>
    public async Task<(long Copies, long Printed, Task Changed)> Of(string cardId)
    {
        var (counting, next) = Latest();
        var counts = await counting;
        var card = _world.Cards[cardId];
        var others = InOtherHands(card);
        return (Math.Min(others + counts.Copies.GetValueOrDefault(cardId), card.Variant?.Limit() ?? long.MaxValue),
            others / CopiesForEachPrint + counts.Printed.GetValueOrDefault(cardId), next);
    }

    /// <summary>One count serves all who ask until something has changed and it is time for another.</summary>
    (Task<CopyCounts> Counts, Task Changed) Latest()
    {
        lock (_lock)
        {
            if (_latest is not { Changed.IsCompleted: false, Counts: { IsFaulted: false } })
            {
                // Asked for first: a change during the count then leads to another count.
                var next = _changed.Next;
                _latest = (_table.CountCopies(), Task.WhenAll(next, Task.Delay(BetweenCounts, _time)));
            }
            return _latest.Value;
        }
    }

    // Each tier is about half as common as the one below it; a numbered printing has a few copies left for players.
    static int InOtherHands(Card card)
    {
        var dice = new Dice("copies " + card.Id);
        return card.Variant?.Limit() is { } limit ? dice.Below(limit) : dice.Between(40_000, 60_000) >> (int)card.Tier;
    }
}
