using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Network;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The button of every offer. It goes on and off by the clock, and its countdown says why.</summary>
public sealed class StoreBuyButtonViewModel : ModelView<StoreBuyButtonModel>
{
    static readonly LocalizedString[] EndsIn = ["countdown.ends.days", "countdown.ends.hours", "countdown.ends.minutes"];
    static readonly LocalizedString[] ReadyIn = ["store.ready.days", "store.ready.hours", "store.ready.minutes"];

    readonly Button _button;
    readonly Label _costText;
    readonly SceneObject _adIcon, _currency;
    readonly DownloadedTexture _currencyImage = new();
    readonly TimeRemainingViewModel _timeRemaining;
    readonly bool _isQuestion;
    INetworkTimeService? _networkTime;

    /// <param name="isQuestion">It answers the question before a purchase, and says so.</param>
    public StoreBuyButtonViewModel(float textSize = 46, TextAlign countdownAlign = TextAlign.Centre, bool isQuestion = false)
    {
        _isQuestion = isQuestion;
        _costText = Plain("", Letters.Dela(textSize, Palette.Ink), TextAlign.Centre);
        (_costText.Wrap, _costText.SmallestScale) = (false, 0.6f);
        _adIcon = Icon("play-circle", textSize, Palette.Ink);
        // A coin would be lost on yellow.
        _currency = new Box { Colour = Palette.Ink, Radius = 32 }.Sized(64, 64).Children(_currencyImage.Centred(52, 52));
        var face = new Row { Spacing = 12, Padding = new Insets(isQuestion ? 32 : 18, 0), Alignment = new Vector2(0.5f) };
        _button = Pressable(ButtonLook.Lamp, face.Children(_adIcon, _costText, _currency));
        _button.Clicked += () => Model?.OnBuyPressed?.Invoke();

        var time = Plain("", Letters.Condensed(34, Palette.Quiet), countdownAlign);
        (time.Wrap, time.SmallestScale) = (false, 0.7f);
        _timeRemaining = time.With(new TimeRemainingViewModel
        {
            TimeText = time, MaxTimeUnits = UiUtils.TimeUnits.Days, HideWhenFinished = true,
        });
        this.Children(_button);
    }

    /// <summary>Whoever shows the button gives this a place.</summary>
    public SceneObject Countdown => _timeRemaining;

    void Initialise(INetworkTimeService? networkTime) => _networkTime = networkTime;

    protected override void Show(StoreBuyButtonModel model)
    {
        _costText.LocText = model switch
        {
            { IsWaiting: true } => "store.waiting",
            { IsFree: true } => "store.free",
            { IsAd: true } => "store.watch",
            _ when _isQuestion => new LocTextData("store.buyFor", model.AmountString),
            _ => StoreItemExtensions.AsWritten(model.AmountString),
        };
        _adIcon.Active = model is { IsAd: true, IsWaiting: false };
        _currency.Active = model is { CurrencyId: not null, IsFree: false, IsWaiting: false };
        _currencyImage.SetAsset(model.CurrencyId, AssetType.Currency);
        _button.SetLook(_isQuestion ? ButtonLook.Main : model.IsAd ? ButtonLook.Chalk : model.IsFree ? ButtonLook.Go : ButtonLook.Lamp);

        var deadline = model.IsBriefWait ? null : model.AvailableFrom ?? model.ExpiryTime;
        _timeRemaining.TimeFormatStrings = model.AvailableFrom != null ? ReadyIn : EndsIn;
        _timeRemaining.Model = deadline is { } end ? new TimeRemainingModel(null, end, useNetworkTime: true, formatTime: true) : null;
        if (Object.Scene != null)
            Update();
    }

    protected override void Update()
    {
        var now = _networkTime?.Date ?? Runtime.TimeProvider.GetUtcNow().UtcDateTime;
        _button.Interactable = Model is { IsWaiting: false } model && !(now < model.AvailableFrom) && !(now >= model.ExpiryTime);
    }
}
