using System.Collections.Immutable;

namespace Fieldmark.Client.PlayerState.Printing;

/// <summary>What the player would like to have printed.</summary>
public sealed record Basket
{
    /// <summary>Copies by card id; at least one of each.</summary>
    public ImmutableSortedDictionary<string, int> CardIds { get; init; } =
        ImmutableSortedDictionary.Create<string, int>(StringComparer.Ordinal);

    public bool UpgradeToMagneticCases { get; init; }

    /// <summary>Null leaves the choice to the server.</summary>
    public string? ShippingOption { get; init; }

    public int Copies => CardIds.Values.Sum();

    public int CopiesOf(string cardId) => CardIds.GetValueOrDefault(cardId);

    public Basket With(string cardId, int copies) =>
        this with { CardIds = copies > 0 ? CardIds.SetItem(cardId, copies) : CardIds.Remove(cardId) };
}
