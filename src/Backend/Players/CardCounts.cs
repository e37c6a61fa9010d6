using System.Globalization;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>How many copies of each card there are, in the hands of players and of the rivals whom the world makes up.</summary>
internal sealed class CardCounts
{
    private readonly GameWorld world;
    private readonly Lock gate = new();
    private readonly Lazy<Task<Dictionary<string, int>>> counting;
    private TaskCompletionSource changed = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public CardCounts(GameWorld world, PlayerTable table, PlayerStore players)
    {
        this.world = world;
        counting = new(async () =>
        {
            var counts = new Dictionary<string, int>();
            foreach (var cards in await table.AllCards())
                Count(counts, cards, 1);
            return counts;
        });
        players.Changed += Update;
    }

    /// <summary>The copies of a card now, and a task that ends when any count may have changed.</summary>
    public async Task<(long Copies, Task Changed)> Of(string cardId)
    {
        var counts = await counting.Value;
        lock (gate)
            return (InOtherHands(world.Cards[cardId]) + counts.GetValueOrDefault(cardId), changed.Task);
    }

    private void Update(PlayerState? before, PlayerState? after)
    {
        // Nobody has asked yet; whoever asks first counts everything.
        if (!counting.IsValueCreated || before?.Cards == after?.Cards)
            return;
        _ = UpdateAsync();

        async Task UpdateAsync()
        {
            var counts = await counting.Value;
            TaskCompletionSource signal;
            lock (gate)
            {
                Count(counts, before?.Cards ?? [], -1);
                Count(counts, after?.Cards ?? [], 1);
                signal = changed;
                changed = new(TaskCreationOptions.RunContinuationsAsynchronously);
            }
            signal.SetResult();
        }
    }

    private static void Count(Dictionary<string, int> counts, IEnumerable<OwnedCard> cards, int step)
    {
        foreach (var card in cards)
            counts[card.CardId] = counts.GetValueOrDefault(card.CardId) + step;
    }

    // Each tier is about half as common as the one below it; a numbered printing has a few copies left for players.
    private static int InOtherHands(Card card)
    {
        var dice = new Dice("copies " + card.Id);
        return card.Variant is { } variant && int.TryParse(variant.Code, CultureInfo.InvariantCulture, out var limit)
            ? dice.Below(limit)
            : dice.Between(40_000, 60_000) >> (int)card.Tier;
    }
}
