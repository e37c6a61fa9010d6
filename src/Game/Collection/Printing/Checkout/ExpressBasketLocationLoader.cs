/*
 * Turns the state of the printing service into the model of the basket screen, and the player's
 * presses into calls on the services. CreateModel joins order status, printing summary, saved
 * delivery options and the last error, and ModelOf builds a whole new model from them. An order ID
 * decides which half is filled: CheckoutOf for an estimate, ConfirmOf for an order. Starting and
 * confirming an order both run through Attempt, which puts a failure into _currentError and so
 * brings about the next model. Initialise must have run before CreateModel, since it alone sets
 * the services.
 */
using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Platform.Checkout;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>Shows the printing service's estimate or order, and hands it the player's choices. An empty basket closes.</summary>
public sealed class ExpressBasketLocationLoader(CardPrintingOrderTermsConditionsPopupViewModel terms)
    : BaseScreenLocationLoader<ExpressBasketScreenViewModel, ExpressBasketScreenModel>
{
    /// <summary>
    /// Code of the last failed request, or null. It lives outside the model because each change
    /// builds a new model, and the message has to outlast that.
    /// </summary>
    readonly ReactiveProperty<string?> _currentError = new(null);

    ICardPrintingService _printing = null!;
    ICardDataService _cards = null!;
    IFrontendService _frontend = null!;
    ILocalGameDataService _saved = null!;
    IPayPalService _checkout = null!;

    public static SceneObject Build()
    {
        // The same popup goes to the loader, which opens it, and into the scene, which holds it.
        var terms = new CardPrintingOrderTermsConditionsPopupViewModel();
        return new ExpressBasketLocationLoader(terms) { ViewModel = new(), NavigateBackOnError = true }.AsScene("Basket", terms)
            .And(new DialogFade());
    }

    void Initialise(
        ICardPrintingService printing, ICardDataService cards, IFrontendService frontend, ILocalGameDataService saved,
        IPayPalService checkout) =>
        (_printing, _cards, _frontend, _saved, _checkout) = (printing, cards, frontend, saved, checkout);

    /// <summary>
    /// Nothing is shown until all four sources have given a value, and OfType keeps back a summary
    /// that is still null. The error is joined only to set off a new model: ModelOf reads it from
    /// the property. Throttling comes before Select, so models are built only for what it lets
    /// through.
    /// </summary>
    protected override Task<IObservable<ExpressBasketScreenModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_printing.OnOrderStatusChanged
            .CombineLatest(_frontend.OnPrintingSummaryChanged.OfType<PrintingSummary>(), _saved.GetDeliveryOptions().DistinctUntilChanged(),
                _currentError)
            .ThrottleFrame(Runtime)
            .Select(now => ModelOf(now.First, now.Second, now.Third)));

    ExpressBasketScreenModel ModelOf(OrderStatus status, PrintingSummary summary, DeliveryOptions delivery)
    {
        // The method runs on after Close, so everything below has to bear an empty basket; the sum
        // of copies is then 0.
        if (status.CardIds.Count == 0)
            Close();
        var isOrder = !string.IsNullOrEmpty(status.OrderID);
        // Only an estimate can lack something. In the totals a lack goes before an error, so a
        // failed request is told only once the basket is complete.
        var lack = isOrder ? null : LackOf(status, summary, delivery);
        var error = _currentError.Value is { } code
            ? ErrorOptions.ErrorCodeMapping.GetErrorInfoForErrorCode(code).Description
            : (LocTextData?)null;
        // Kinds with a count of zero are in the dictionary too, and are left out of the row here.
        var accessories = status.Accessories.Where(item => item.Value > 0).Select(item => new AccessoryItemModel(item.Key, item.Value));
        var hasCases = status.Accessories.GetValueOrDefault(CardPrintingAccessoryType.MagneticCase) > 0;
        // The count is of copies and not of different cards: one card three times and another once
        // give 4.
        return new(
            new([.. status.CardIds.Select(entry => Tile(entry.Key, entry.Value, isOrder))]),
            new() { Models = [.. accessories] },
            new(status.CardIds.Values.Sum(), hasCases, status.ItemTotal, status.TaxTotal, status.ShippingTotal, status.PayableTotal)
            {
                Problem = lack ?? error,
                IsTest = _checkout.IsSandbox,
            })
        {
            ExpressBasketCheckoutModel = isOrder ? null : CheckoutOf(status, summary, delivery, isComplete: lack == null),
            ExpressBasketConfirmModel = isOrder ? ConfirmOf(status) : null,
        };
    }

    /// <summary>What keeps the basket from being ordered.</summary>
    static LocTextData? LackOf(OrderStatus estimate, PrintingSummary summary, DeliveryOptions delivery)
    {
        // Only the first lack is told, so the order of the checks matters: a basket with neither
        // price nor country says basket.noPrice.
        if (estimate.FailureReason != null)
            return "basket.noPrice";
        if (estimate.ValidationErrors?.Contains(PrintingErrors.TooSmall) == true)
            return new("basket.minimum", summary.MinimumOrderPrice);
        if (string.IsNullOrEmpty(delivery.ShippingCountry))
            return "basket.noCountry";
        // A billing country is needed only when it differs from delivery; what was saved earlier
        // does not count while the switch is on.
        if (!delivery.UseShippingForBilling && string.IsNullOrEmpty(delivery.BillingCountry))
            return "basket.noBillingCountry";
        return null;
    }

    CardCollectionCardModel Tile(string cardId, int copies, bool isFixed) =>
        new(_cards.GetCard(cardId), isFixed ? CardCollectionCardMode.View : CardCollectionCardMode.Remove, copies, isPrintingMode: true)
        {
            CardId = cardId,
            OnCancelPressed = () => _printing.RemoveFromBasket(cardId),
        };

    /// <summary>
    /// The toggles get their value once, through Observable.Return, and do not follow the services
    /// themselves. A choice is written to the printing service or the saved data, and shows again
    /// with the next model. With one country for both, the billing dropdown is given null, which
    /// picks its first entry, "basket.same". An order needs a verification token and a selected
    /// option besides a complete basket, and StartOrder is called only from the callback handed to
    /// the terms.
    /// </summary>
    ExpressBasketCheckoutModel CheckoutOf(OrderStatus estimate, PrintingSummary summary, DeliveryOptions delivery, bool isComplete) => new()
    {
        UpgradeToggleModel = estimate.CanUpgradeToMagneticCases
            ? new()
            {
                Cost = estimate.UpgradeCost,
                Value = Observable.Return(estimate.UpgradeToMagneticCases),
                OnValueChanged = _printing.SetUpgradeToMagneticCases,
            }
            : null,
        UseDeliveryAsBillingToggleModel = new()
        {
            Value = Observable.Return(delivery.UseShippingForBilling),
            OnValueChanged = _saved.SetUseShippingForBilling,
        },
        DeliveryCountriesDropdownModel = Countries(
            summary, "basket.sendTo", LocalisedStrings.SelectDeliveryCountryText, delivery.ShippingCountry, _saved.SetShippingCountry),
        BillingCountriesDropdownModel = delivery.UseShippingForBilling
            ? Countries(summary, "basket.billTo", "basket.same", null, _saved.SetBillingCountry)
            : Countries(
                summary, "basket.billTo", LocalisedStrings.SelectBillingCountryText, delivery.BillingCountry, _saved.SetBillingCountry),
        ShowBillingCountries = !delivery.UseShippingForBilling,
        DeliveryOptionsToggleContainerModel =
            new([.. estimate.ShippingOptions.Select(option => DeliveryOption(option, option.Id == estimate.SelectedShippingOption?.Id))]),
        IsValid = isComplete && estimate is { VerificationToken.Length: > 0, SelectedShippingOption: not null },
        OnCheckoutPressed = () => terms.Open(new(() => Attempt(_printing.StartOrder()))),
    };

    ToggleModel DeliveryOption(ShippingOption option, bool isSelected) => new()
    {
        Label = option.Description,
        Cost = option.Cost,
        Value = Observable.Return(isSelected),
        Interactable = Observable.Return(!isSelected),
        OnValueChanged = isOn =>
        {
            // Choosing one option also turns off the one before; that second call is ignored, so
            // only the new option is sent.
            if (isOn)
                _printing.SetShippingOption(option.Id);
        },
    };

    ExpressBasketConfirmModel ConfirmOf(OrderStatus order) =>
        new(order.State, order.SelectedShippingOption)
        {
            OnConfirmPressed = () => Attempt(_printing.ConfirmOrder()),
            OnCancelPressed = () =>
            {
                // The error would outlast the order and show up on the estimate, so it is cleared
                // before the order is aborted.
                _currentError.Value = null;
                _printing.AbortOrder(reset: false);
            },
        };

    /// <summary>The first entry stands for no country.</summary>
    DropdownModel Countries(PrintingSummary summary, LocalizedString name, LocalizedString none, string? chosen, Action<string?> choose)
    {
        // Codes and names run side by side, each with one extra entry in front, so one index
        // serves both. With countries A and B the codes are null, A, B: B gives 2 and null gives
        // 0. A saved code that is no longer offered gives -1, which is raised to 0.
        string?[] codes = [null, .. summary.ShippingCountries.Select(country => country.Key)];
        string[] names = [Runtime.Texts.Get(none), .. summary.ShippingCountries.Select(country => country.Value)];
        return new(Runtime.Texts.Get(name), names, Math.Max(0, Array.IndexOf(codes, chosen)))
        {
            OnValueChanged = index => choose(codes[index]),
        };
    }

    /// <summary>The request goes on when the player leaves: what he has confirmed stays confirmed.</summary>
    void Attempt(IObservable<Unit> request)
    {
        // An old message goes away as soon as a new request starts.
        _currentError.Value = null;
        // The log is fetched now, because the failure may arrive after the player has left the
        // screen.
        var log = Runtime.Log;
        request.Subscribe(static _ => { }, failure =>
        {
            // The exception itself goes to the log, and the screen gets only a code. An
            // InvalidOperationException counts as an outdated basket; for other failures CodeOf
            // finds the code.
            log.Exception(failure);
            _currentError.Value = failure is InvalidOperationException ? PrintingErrors.Outdated : PrintingErrors.CodeOf(failure);
        });
    }
}
