using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Client.PlayerState.Services;

/// <summary>Tells whoever brought the player here how far the player has come.</summary>
public interface ISingularService
{
    /// <summary>Names the player that later events are about.</summary>
    void Initialise(string playerId);

    /// <param name="properties">Keys and values, in turns.</param>
    void SendEvent(string eventType, params string[] properties);

    /// <param name="isRestored">The player had bought it before, on another device.</param>
    void SendInAppPurchaseEvent(PlatformProduct product, IReadOnlyDictionary<string, object>? attributes, bool isRestored);

    /// <param name="price">In hundredths of the currency.</param>
    void SendPrintingPurchaseEvent(string currencyCode, int price, string orderNumber);
}
