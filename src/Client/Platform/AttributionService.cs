/*
 * Sends attribution events to the EventFile, each by way of Send, which adds the global properties
 * and the service name "attribution". The private Initialise supplies file and logger and has to
 * run before anything is sent. The public one adds the player's ids, so events sent earlier are
 * written without them.
 */
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.Platform.Cheats;
using Fieldmark.Client.PlayerState.Store;
using ImGuiNET;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Platform;

/// <summary>Writes into the same file as the analytics, under a name of its own, so that the two can be compared.</summary>
public sealed class AttributionService : IAttributionService
{
    readonly JObject _global = [];
    EventFile _file = null!;
    IGameLogger _logger = null!;

    void Initialise(EventFile file, IGameLogger logger) => (_file, _logger) = (file, logger);

    /// <summary>
    /// Copies DistinctId as it is at this moment. If the file gets another one later, these
    /// properties keep the old until this is called again.
    /// </summary>
    public void Initialise(string playerId)
    {
        _logger.Info($"Attribution for player {playerId}");
        (_global["DISTINCTID"], _global["userId"]) = (_file.DistinctId, playerId);
    }

    /// <summary>
    /// A last name without a value is left out and the event is still written, whereas
    /// AnalyticsService drops the whole event. A name given twice throws.
    /// </summary>
    public void SendEvent(string eventType, params string[] properties) =>
        Send(eventType, new JObject(properties.Chunk(2).Where(pair => pair.Length == 2).Select(pair => new JProperty(pair[0], pair[1]))));

    public void SendInAppPurchaseEvent(PlatformProduct product, IReadOnlyDictionary<string, object>? attributes, bool isRestored) =>
        Send("in_app_purchase", new()
        {
            ["product"] = product.ProductId, ["attributes"] = attributes == null ? null : JObject.FromObject(attributes),
            ["restored"] = isRestored,
        });

    /// <summary>
    /// The price comes in hundredths, and dividing by a decimal keeps it exact: 1299 becomes 12.99.
    /// </summary>
    public void SendPrintingPurchaseEvent(string currencyCode, int price, string orderNumber) =>
        Send("printing_revenue", new() { ["currency"] = currencyCode, ["amount"] = price / 100m });

    /// <summary>Phones have an id that adverts know them by; no desktop does.</summary>
    [CheatGUI("Attribution")]
    static void CheatGUI(Runtime runtime)
    {
        const string id = "invalid";
        if (ImGui.Button($"Advertising id: {id}"))
            runtime.Device.Clipboard = id;
    }

    [CheatAction("Attribution/Test Event")]
    static void SendTestEventWithoutParameter(IAttributionService service) => service.SendEvent("af_test_event_without_parameter");

    [CheatAction("Attribution/Test Event With Parameter")]
    static void SendTestEventWithParameter(IAttributionService service) => service.SendEvent("af_test_event", "af_description", "test");

    void Send(string eventType, JObject properties)
    {
        _logger.Info($"Sending attribution event: {eventType}");
        _file.Write("attribution", eventType, _global, properties);
    }
}
