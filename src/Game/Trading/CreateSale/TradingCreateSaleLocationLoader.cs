using System.Globalization;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.CreateSale;

/// <summary>Keeps the price while it is typed, sends the order, and explains the refusals that the player can do something about.</summary>
public sealed class TradingCreateSaleLocationLoader : BaseScreenLocationLoader<TradingCreateSaleViewModel, TradingCreateSaleModel>
{
    readonly ReactiveProperty<bool> _isCreating = new(false);
    readonly SerialDisposable _creating = new();
    ReactiveProperty<int?> _chosenPrice = new(null);
    ReactiveProperty<int> _duration = new(0);
    ITradingService _trading = null!;
    IFrontendService _frontend = null!;
    ICosmeticsService _cosmetics = null!;
    ICardCollectionService _collection = null!;
    ISeasonsService _seasons = null!;

    void Initialise(
        ITradingService trading, IFrontendService frontend, ICosmeticsService cosmetics, ICardCollectionService collection,
        ISeasonsService seasons) =>
        (_trading, _frontend, _cosmetics, _collection, _seasons) = (trading, frontend, cosmetics, collection, seasons);

    protected override async Task<IObservable<TradingCreateSaleModel>?> CreateModel(Parameters? parameters)
    {
        var id = parameters?.GetParam<string>("CardInstanceId") ?? throw new InvalidIdClientException(this);
        // An error takes the place of this popup, and what was chosen must be there again after it.
        (_chosenPrice, _duration) = (parameters.Keep("Price", _chosenPrice), parameters.Keep("Duration", _duration));
        // Looked up once: the copy leaves the collection with the sale, before this popup has closed.
        var instance = await _collection.GetCardInstance(id).FirstAsync()
            ?? throw new ExpiredDataException("CardInstanceId") { IsTold = true };
        var copy = _collection.GetCard(instance.CardId).OfType<CardCollectionCardData>()
            .CombineLatest(_cosmetics.SelectedCardBackId, (card, back) => new TradedCopyModel(card.CardData, instance.Printable, back));
        var topBar = _frontend.OnWalletChanged.CombineLatest(_seasons.ActiveSeason, TopBarModel.OfSeason);
        var history = _trading.GetCreateSellOrderModelData(instance.CardId)
            .CombineLatest(copy.Take(1), TradingCardContainerModel? (sales, copy) => TradingCardContainerModel.OfSales(copy.Card!, sales));
        var terms = copy.CombineLatest(_frontend.OnCardTierPricingChanged.OfType<CardReleaseTierPricing>(), _chosenPrice,
            static (copy, pricing, price) => SaleTerms.Of(pricing, copy.Card!.Tier, price));

        return topBar.CombineLatest(copy, terms, history.StartWith([null]), _isCreating, (topBar, copy, terms, history, isCreating) =>
            new TradingCreateSaleModel(topBar, copy, terms, history, !isCreating)
            {
                Duration = _duration.Value,
                OnDurationChosen = duration => _duration.Value = duration,
                InstantBuyPriceInputFieldModel = new($"{terms.Price}") { OnInputChanged = ChoosePrice },
                OnCreateOfferPressed = days => CreateSellOffer(id, copy.Card!.Season, days, terms.Price),
                OnHelpPressed = () => Tell("trading.help.price"),
            });
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _creating.Dispose();
    }

    /// <summary>An empty field is no price. Keeping the last one would sell for the first digit of what was deleted.</summary>
    void ChoosePrice(string text) =>
        _chosenPrice.Value = int.TryParse(text, CultureInfo.InvariantCulture, out var price) ? price : 0;

    void CreateSellOffer(string cardInstanceId, int season, int days, int price)
    {
        if (_isCreating.Value)
            return;
        _isCreating.Value = true;
        _creating.Disposable = _trading.CreateSale(cardInstanceId, TimeSpan.FromDays(days), price).Subscribe(_ => ShowOffer(season), failure =>
        {
            _isCreating.Value = false;
            if (ExplanationOf(failure, price) is { } topic)
                Tell($"trading.refused.{topic}");
            else
                ErrorService.ReportException(failure);
        });
    }

    /// <summary>The transfer list holds all seasons and the market shows one, in which the seller must find his offer again.</summary>
    void ShowOffer(int season)
    {
        _trading.SetFilterParameters(_trading.CardFilterParameters with { Season = season });
        Close();
    }

    string? ExplanationOf(Exception failure, int price) => (failure as RequestException)?.ErrorCode switch
    {
        "last_copy_in_deck" => "inDeck",
        "not_enough_players" => "lastPlayer",
        "not_enough_goalkeepers" => "lastGoalkeeper",
        // The code is the same for both bounds, and only the lower one is known here.
        "buy_now_price_out_of_bounds" => price < ViewModel.Model!.Terms.MinimumPrice ? "priceLow" : "priceHigh",
        _ => null,
    };

    void Tell(string topic)
    {
        var notice = new GenericInfoPopupViewModel($"{topic}.title", $"{topic}.text", "common.ok");
        notice.Model = new(CloseOnPressed: false) { OnPressed = notice.Object.Destroy };
        Object.Add(notice);
    }
}
