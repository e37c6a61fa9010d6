/*
 * Shows an offer's price or state on a button and lets it be pressed only within the offer's
 * times. Show sets words, look and countdown when the model changes, and Update compares the clock
 * with the model's dates to switch the button. The countdown is built here but not added as a
 * child, so the owner has to place it.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Network;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The button of every offer. It goes on and off by the clock, and its countdown says why.</summary>
public sealed class StoreBuyButtonViewModel : ModelView<StoreBuyButtonModel>
{
    /// <summary>
    /// Both arrays run days, hours, minutes, and Show swaps one for the other, so they must keep
    /// the same order.
    /// </summary>
    static readonly LocalizedString[] EndsIn = ["countdown.ends.days", "countdown.ends.hours", "countdown.ends.minutes"];
    static readonly LocalizedString[] ReadyIn = ["store.ready.days", "store.ready.hours", "store.ready.minutes"];

    readonly StoreCostViewModel _cost;
    readonly SceneObject _adIcon;
    readonly TimeRemainingViewModel _timeRemaining;
    readonly bool _isQuestion;
    INetworkTimeService? _networkTime;

    /// <param name="isQuestion">It answers the question before a purchase, and says so.</param>
    public StoreBuyButtonViewModel(float textSize = 46, TextAlign countdownAlign = TextAlign.Centre, bool isQuestion = false)
    {
        _isQuestion = isQuestion;
        _adIcon = Icon("play-circle", textSize, Palette.Ink);
        _cost = new StoreCostViewModel(textSize, sign: _adIcon);

        var time = Plain("", Letters.Condensed(34, Palette.Quiet), countdownAlign);
        (time.Wrap, time.SmallestScale) = (false, 0.7f);
        _timeRemaining = time.With(new TimeRemainingViewModel
        {
            TimeText = time, MaxTimeUnits = UiUtils.TimeUnits.Days, HideWhenFinished = true,
        });
        this.Children(_cost);
    }

    /// <summary>Whoever shows the button gives this a place.</summary>
    public SceneObject Countdown => _timeRemaining;

    /// <summary>
    /// Without a network time service, Update goes by the runtime's own clock.
    /// </summary>
    void Initialise(INetworkTimeService? networkTime) => _networkTime = networkTime;

    protected override void Show(StoreBuyButtonModel model)
    {
        // Waiting comes before all else: it drops the free mark and the currency, and its words
        // win over those of an ad because that arm is tested first.
        _cost.Model = new(model.AmountString, model.OnBuyPressed)
        {
            IsFree = model is { IsFree: true, IsWaiting: false },
            CurrencyId = model.IsWaiting ? null : model.CurrencyId,
            Words = model switch
            {
                { IsWaiting: true } => "store.waiting",
                { IsAd: true } => "store.watch",
                _ => _isQuestion ? "store.buyFor" : "store.asWritten",
            },
        };
        _adIcon.Active = model is { IsAd: true, IsWaiting: false };
        _cost.BuyButton.SetLook(
            _isQuestion ? ButtonLook.Main : model.IsAd ? ButtonLook.Chalk : model.IsFree ? ButtonLook.Go : ButtonLook.Lamp);

        // AvailableFrom goes before ExpiryTime. A brief wait hides the countdown altogether, yet
        // Update still keeps the button off until the wait is over.
        var deadline = model.IsBriefWait ? null : model.AvailableFrom ?? model.ExpiryTime;
        _timeRemaining.TimeFormatStrings = model.AvailableFrom != null ? ReadyIn : EndsIn;
        _timeRemaining.Model = deadline is { } end ? new TimeRemainingModel(null, end, useNetworkTime: true, formatTime: true) : null;
        // In a scene the button takes its new state at once, not at the next Update.
        if (Object.Scene != null)
            Update();
    }

    protected override void Update()
    {
        var now = _networkTime?.Date ?? Runtime.TimeProvider.GetUtcNow().UtcDateTime;
        // Comparing with a null date gives false, so the negated tests treat a missing date as no
        // limit; now >= AvailableFrom would shut off offers without one. From 10:00 to 12:00, the
        // button works at 10:00 sharp and no longer at 12:00.
        _cost.BuyButton.Interactable = Model is { IsWaiting: false } model && !(now < model.AvailableFrom) && !(now >= model.ExpiryTime);
    }
}
