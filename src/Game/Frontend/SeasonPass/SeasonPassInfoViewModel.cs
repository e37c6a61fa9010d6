/*
 * Shows the banner of the season pass: picture, name, time left, points and a button to buy. The
 * constructor places the parts, Show fills them from each model, and a click goes to the callback
 * of the model present at that moment. Countdown and call-to-action get models of their own and
 * draw themselves.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Localisation;
using Fieldmark.Client.Ui.Rewards;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The banner above the pass and the challenges. The button that leads to the store hangs below it.</summary>
public sealed class SeasonPassInfoViewModel : ModelView<SeasonPassInfoModel>
{
    readonly DownloadedTexture _image = new();
    readonly Label _nameText = Plain("", Letters.Dela(56)), _pointsText = Text("", Letters.Figures(56, Palette.Ink));
    readonly Countdown _timer = new("left", Letters.Condensed(36), "clock-countdown");
    readonly Button _button = Button("pass.buy", ButtonLook.Lamp, 36, "lock-key");
    readonly CtaViewModel _cta = new();

    public SeasonPassInfoViewModel()
    {
        _nameText.Wrap = false;
        // The mask is 330 tall, but the whole is 434: the button begins at 346 and ends at 434, so
        // it hangs below the picture with a gap of 16. The picture is 572 tall and starts at -30,
        // so the mask shows its part from 30 to 360.
        this.At(32, 160, 1016, 434).Children(
            new Mask { Radius = 40 }.Tall(330).Children(new Box { Colour = Palette.Panel }, _image.At(0, -30, 1016, 572)),
            _nameText.At(36, 28, 520, 72),
            _timer.At(38, 110, 500, 48),
            Pieces.Chip(Palette.Lamp, 36, 218, 80, _pointsText).And(RewardTarget.ForExperience()),
            _cta.Centred(44, 44, 1, 0, -16, 16).Scaled(1.4f),
            _button.At(628, 346, 380, 88));
    }

    protected override void Awake() => _button.Clicked += () => Model?.OnButtonPressed?.Invoke();

    protected override void Show(SeasonPassInfoModel model)
    {
        _image.SetAsset(model.ImageAssetID, AssetType.PassImage);
        _nameText.MaybeLocalise(model.Name, "pass.title");
        _timer.Model = model.TimeRemainingModel;
        _pointsText.LocText = new("pass.xp", model.Points);
        _cta.Model = model.CtaModel;
        // Hiding the button leaves the other parts where they are, as each has its fixed place.
        _button.Object.Active = model.ShowButton;
    }
}
