/*
 * Records attribution events and purchases through the shared event file. Each event goes out with
 * a common set of ids, which Initialise with a player's id fills and Forget empties; events sent
 * outside that span carry no ids. The public methods only shape their properties, and Write does
 * the rest.
 */
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Store;
using ImGuiNET;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Platform;

/// <summary>Writes into the same file as the analytics, under a name of its own, so that the two can be compared.</summary>
public sealed class SingularHandler : ISingularService, IPlayerMemory
{
    /// <summary>
    /// One object for the whole life of the service: it is filled and emptied, not replaced.
    /// </summary>
    readonly JObject _global = [];
    EventFile _file = null!;
    IGameLogger _logger = null!;

    /// <summary>
    /// Has to run before the overload with the player's id, which already uses the file and the
    /// logger.
    /// </summary>
    void Initialise(EventFile file, IGameLogger logger) => (_file, _logger) = (file, logger);

    public void Initialise(string playerId)
    {
        _logger.Info($"SingularHandler: Initialising for player '{playerId}'");
        _global["DISTINCTID"] = _file.DistinctId;
        _logger.Info($"SingularHandler: Events go with DISTINCTID '{_file.DistinctId}'");
        _global["userId"] = playerId;
        _logger.Info("SingularHandler: Initialised");
    }

    /// <summary>Or the first events of whoever begins anew would go with his id.</summary>
    public void Forget(string playerId) => _global.RemoveAll();

    public void SendEvent(string eventType, params string[] properties)
    {
        _logger.Info($"SingularHandler: Event '{eventType}'");
        // Names and values alternate. A last name without a value is dropped: "a", "1", "b" gives
        // only a = 1. The same name twice throws, since a JObject takes each name once.
        Write(eventType, new(properties.Chunk(2).Where(pair => pair.Length == 2).Select(pair => new JProperty(pair[0], pair[1]))));
    }

    public void SendInAppPurchaseEvent(PlatformProduct product, IReadOnlyDictionary<string, object>? attributes, bool isRestored)
    {
        _logger.Info($"SingularHandler: Purchase of '{product.ProductId}'");
        // Missing attributes are written as null, so the event has the same three properties
        // either way.
        Write("in_app_purchase", new()
        {
            ["product"] = product.ProductId, ["attributes"] = attributes == null ? null : JObject.FromObject(attributes),
            ["restored"] = isRestored,
        });
    }

    public void SendPrintingPurchaseEvent(string currencyCode, int price, string orderNumber)
    {
        // The price comes in hundredths, so 1299 becomes 12.99. Dividing by a decimal keeps the
        // fraction that whole numbers would cut off.
        var amount = price / 100m;
        _logger.Info($"SingularHandler: Printed cards for {currencyCode} {amount}");
        Write("printing_revenue", new() { ["currency"] = currencyCode, ["amount"] = amount });
    }

    /// <summary>Phones have an id that adverts know them by; no desktop does.</summary>
    [CheatGUI("Singular")]
    static void CheatGUI(Runtime runtime)
    {
        const string id = "invalid";
        if (ImGui.Button($"Android GAID: {id}"))
            runtime.Device.Clipboard = id;
    }

    [CheatAction("Singular/Test Event")]
    static void SendTestEventWithoutParameter(ISingularService service) => service.SendEvent("af_test_event_without_parameter");

    [CheatAction("Singular/Test Event With Parameter")]
    static void SendTestEventWithParameter(ISingularService service) => service.SendEvent("af_test_event", "af_description", "test");

    /// <summary>
    /// The one way into the file, so that each event gets the same source name and the common ids.
    /// </summary>
    void Write(string eventType, JObject properties) => _file.Write("attribution", eventType, _global, properties);
}
