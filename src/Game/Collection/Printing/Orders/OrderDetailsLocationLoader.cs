/*
 * Shows one order and keeps it up to date while the popup is open. CreateModel joins the watched
 * order with the card data, and ModelOf makes a new model whenever either changes, so nothing
 * appears before both have arrived.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Platform;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Printing;
using Order = Fieldmark.Client.PlayerState.Printing.OrderStatus;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>Follows the order that is named by "OrderId".</summary>
public sealed class OrderDetailsLocationLoader : BaseScreenLocationLoader<OrderDetailsPopupViewModel, OrderDetailsPopupModel>
{
    ICardPrintingService _printing = null!;
    ICardDataService _cards = null!;
    IHelpdeskService _helpdesk = null!;

    public static SceneObject Build() => new OrderDetailsLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene("Order");

    void Initialise(ICardPrintingService printing, ICardDataService cards, IHelpdeskService helpdesk) =>
        (_printing, _cards, _helpdesk) = (printing, cards, helpdesk);

    protected override Task<IObservable<OrderDetailsPopupModel>?> CreateModel(Parameters? parameters)
    {
        // There is nothing to follow without an ID, so a missing one throws here, before the order
        // is watched.
        var orderId = parameters?.GetParam<string>("OrderId") ?? throw new InvalidDataClientException("OrderId", this);
        return AtOnce(_printing.WatchOrder(orderId).CombineLatest(_cards.OnCardDataUpdated, ModelOf));
    }

    OrderDetailsPopupModel ModelOf(Order order, IReadOnlyDictionary<string, CardData> cards)
    {
        // A card without data has no name to show and gets no line, but the total still counts it:
        // two copies of a known card and one of an unknown give one line and a total of 3.
        var lines = order.CardIds.Where(entry => cards.ContainsKey(entry.Key))
            .Select(entry => new OrderCardInfoModel($"{cards[entry.Key].FirstName} {cards[entry.Key].SecondName}", entry.Value));
        return new(new(order), new() { Models = [.. lines] }, order.CardIds.Values.Sum(), order.PayableTotal ?? "")
        {
            // The help desk gets the fields of the order that this model shows.
            OnSupportPressed = () => _helpdesk.ShowConversation(order.ConstructHelpshiftIssueFields()),
        };
    }
}
