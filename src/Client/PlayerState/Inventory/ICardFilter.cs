namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>What narrows and sorts some screen's lists of cards.</summary>
public interface ICardFilter
{
    /// <summary>What the player has chosen.</summary>
    CardFilterParameters CardFilterParameters { get; }

    IObservable<CardFilterParameters> OnFilterChanged { get; }

    void SetFilterParameters(CardFilterParameters filter);

    /// <summary>Whoever comes back, perhaps after a match, has forgotten what he once looked for.</summary>
    void ForgetSearch() => SetFilterParameters(CardFilterParameters with { SearchTerm = null });

    /// <summary>Narrows the player's filter, as a screen needs it.</summary>
    void SetFilterOverride(CardFilterParameters filter);

    void RemoveFilterOverride();
}
