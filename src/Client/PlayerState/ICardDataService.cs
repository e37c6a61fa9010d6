namespace Fieldmark.Client.PlayerState;

/// <summary>Every card of the game. The backend may change the cards at any time.</summary>
public interface ICardDataService
{
    /// <summary>The card now and whenever the cards have changed; null when there is none with this id.</summary>
    IObservable<CardData?> GetCard(string id);

    /// <summary>All cards by id. Says nothing before they have arrived.</summary>
    IObservable<IReadOnlyDictionary<string, CardData>> OnCardDataUpdated { get; }
}
