using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Trading;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Grpc.Core;

namespace Fieldmark.Game.Trading;

/// <summary>The two-way call in which the client says what it looks for, and the backend what there is.</summary>
public sealed class MarketSearch
{
    const double PauseBetweenCalls = 0.2;

    readonly BehaviorSubject<SearchSellOrdersResponse?> _response = new(null);
    ITradingApi _api = null!;
    ICardDataService _cards = null!;
    ICardCollectionService _collection = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(ITradingApi api, ICardDataService cards, ICardCollectionService collection, IGameLogger logger, Runtime runtime) =>
        (_api, _cards, _collection, _logger, _runtime) = (api, cards, collection, logger, runtime);

    /// <summary>The latest answer, which outlasts its call; null before the first.</summary>
    public IObservable<TradingCardData[]?> Found => _response.CombineLatest(_cards.OnCardDataUpdated, WithCards);

    /// <summary>What was found was found for somebody else.</summary>
    public void Forget() => _response.OnNext(null);

    /// <summary>Asks for the latest filter until told to stop, and goes on until the backend has ended the call.</summary>
    public async Task Run(IObservable<CardFilterParameters> filter, CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            using var call = await _api.GetSearchSellOrderStream();
            using var done = stop.Register(() => call.RequestStream.CompleteAsync());
            using var ended = CancellationTokenSource.CreateLinkedTokenSource(stop);
            Ask(call.RequestStream, filter, ended.Token).RunOn();
            try
            {
                while (await call.ResponseStream.MoveNext(CancellationToken.None))
                    // A newer call may be answering by now.
                    if (!stop.IsCancellationRequested)
                        _response.OnNext(call.ResponseStream.Current);
            }
            finally
            {
                ended.Cancel();
            }
            // A backend that ends every call isn't overrun.
            await _runtime.Frames.Delay(PauseBetweenCalls);
        }
    }

    /// <summary>The backend knows nothing of names and skills: it is told which cards pass, unless all do.</summary>
    public static SearchSellOrdersRequest QueryOf(IEnumerable<CardCollectionCardData> cards, CardFilterParameters filter)
    {
        var terms = CardFilterParametersUtils.GetSearchTerms(filter);
        var all = cards.Where(static card => card.CardData.Season != SeasonsService.InvalidSeason).ToList();
        var allowed = all
            .Where(card => filter.Owned == null || filter.Owned == card.Copies > 0)
            .Where(card => CardFilterParametersUtils.CardDataMatchesFilter(card.CardData, filter, terms))
            .Select(static card => card.CardData.Id)
            .ToList();
        return new()
        {
            Filters = new()
            {
                Printability = filter.Printable,
                CardIds = allowed.Count < all.Count ? new() { AllowedCardIds = { allowed } } : null,
            },
            SortBy = filter.SortType.ToSortByField(),
            SortOrder = filter.SortDirection.ToSortOrder(),
        };
    }

    /// <summary>Writes one query at a time and one a frame at most; of those that come up meanwhile only the last is ever made.</summary>
    async Task Ask(IClientStreamWriter<SearchSellOrdersRequest> requests, IObservable<CardFilterParameters> filter, CancellationToken ended)
    {
        (IReadOnlyDictionary<string, CardCollectionCardData> Cards, CardFilterParameters Filter)? waiting = null;
        using var changes = _collection.OnDataChanged.CombineLatest(filter).Subscribe(latest => waiting = latest);
        try
        {
            while (!ended.IsCancellationRequested)
            {
                if (waiting is { } latest)
                {
                    waiting = null;
                    // Copied, since the collection may change while another thread goes through it.
                    var cards = latest.Cards.Values.ToArray();
                    await requests.WriteAsync(await Task.Run(() => QueryOf(cards, latest.Filter), CancellationToken.None));
                }
                await _runtime.Frames.Next();
            }
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException or InvalidOperationException)
        {
            // The call is over, and its reader is told why.
            _logger.Info($"The market search takes no more queries: {failure.Message}");
        }
    }

    static TradingCardData[]? WithCards(SearchSellOrdersResponse? response, IReadOnlyDictionary<string, CardData> cards) =>
        response?.SellOrders
            .Where(order => cards.ContainsKey(order.CardId))
            .Select(order => new TradingCardData(
                order.SellOrderId, cards[order.CardId], order.Printable, order.BuyNowAmount, order.CurrencyId,
                order.ExpiresAt?.ToDateTime() ?? DateTime.MaxValue))
            .ToArray();
}
