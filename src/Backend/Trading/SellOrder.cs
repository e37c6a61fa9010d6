using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Trading;

/// <summary>A copy that waits for a buyer. It lies here and nowhere else, and the terms are those of the moment it was listed.</summary>
/// <param name="Id">What the market calls the order.</param>
/// <param name="Copy">What is for sale.</param>
/// <param name="Price">What the buyer pays, in gold.</param>
/// <param name="Tax">What the market keeps of the price.</param>
/// <param name="ExpiresAt">When the copy returns to its owner.</param>
/// <param name="RivalBuysAt">When a simulated player buys it unless somebody comes earlier; null when it is too dear for them.</param>
public sealed record SellOrder(string Id, OwnedCard Copy, int Price, int Tax, DateTimeOffset ExpiresAt, DateTimeOffset? RivalBuysAt)
{
    /// <summary>Unknown of an order from an older version.</summary>
    public DateTimeOffset? ListedAt { get; init; }

    /// <summary>When time alone ends the order.</summary>
    public DateTimeOffset ClosesAt() => RivalBuysAt ?? ExpiresAt;

    /// <summary>The same order, as if listed now when the clock was ahead then: nobody waits longer than he asked for.</summary>
    public SellOrder ListedBy(DateTimeOffset now)
    {
        var ahead = (ListedAt ?? ExpiresAt.AddDays(-Market.LongestListing)) - now;
        return ahead <= TimeSpan.Zero
            ? this
            : this with { ListedAt = now, ExpiresAt = ExpiresAt - ahead, RivalBuysAt = RivalBuysAt - ahead };
    }

    public int CancelFee() => Math.Max(1, Tax / 2);
}
