namespace Fieldmark.Client.PlayerState.Releasing;

/// <summary>What a release gives.</summary>
/// <param name="MaxTier">The tier of one card, or the highest one that a bulk release takes.</param>
/// <param name="CardCount">The spare copies of one card, or the copies that a bulk release takes.</param>
/// <param name="Reward">For one copy, or for the whole bulk release.</param>
/// <param name="CurrencyId">Only a bulk release names it.</param>
public sealed record ReleaseInfo(Inventory.CardTier MaxTier, int CardCount, int Reward, string? CurrencyId = null)
{
    /// <summary>Of one card, the copy that goes first.</summary>
    public ReleasedCopy Next { get; init; }
}

/// <summary>What the player gives up with a copy.</summary>
public enum ReleasedCopy
{
    Digital,

    /// <summary>A digital one that is set aside for the market.</summary>
    Listed,
    Printable,
}
