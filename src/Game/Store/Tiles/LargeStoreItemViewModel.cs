/*
 * Lays out a bundle's tile at fixed places and fills it from the model. The constructor places the
 * parts once, with the buy button's countdown as a separate part above the button. Show passes the
 * smaller models on and recolours the rings after the first pack.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The tile of a bundle: all that is in it side by side, and its button.</summary>
public sealed class LargeStoreItemViewModel : ModelView<LargeStoreItemModel>
{
    /// <summary>
    /// Near the middle of the contents, which is at 324, 268. Both the rings' Centre and
    /// RingsAround use it, as only the discs are taken over later.
    /// </summary>
    static readonly Vector2 RingCentre = new(300, 270);

    readonly Label _titleText = Plain("", Letters.Dela(56));
    readonly Rings _rings = new() { Centre = RingCentre };
    readonly StoreBanner _banner = new();
    readonly StoreBuyButtonViewModel _buyButton = new(countdownAlign: TextAlign.Left);
    readonly StoreItemAmountContainerViewModel _contents = new();

    public LargeStoreItemViewModel()
    {
        _titleText.Wrap = false;
        this.And(Panel(40)).Tall(440).Children(
            new Mask { Radius = 40 }.Children(_rings),
            _titleText.At(36, 24, 944, 76),
            _contents.At(24, 118, 600, 300),
            _banner.At(660, 190, 0, StoreBanner.Height),
            _buyButton.Countdown.At(664, 252, 316, 44),
            _buyButton.At(660, 304, 320, 108));
    }

    protected override void Show(LargeStoreItemModel model)
    {
        (_titleText.Text, _banner.Text) = (model.Name, model.BannerText);
        // At 190 the banner ends at 242, just above the countdown at 252. Without an expiry time
        // it moves down to 236 and ends at 288, closer to the button at 304.
        _banner.Object.Corner = new Vector2(660, model.StoreBuyButtonModel.ExpiryTime == null ? 236 : 190);
        _contents.Model = model.StoreItemAmountContainerModel;
        var colour = model.FirstPack is { } pack ? Pack.Of(pack).Colour : Palette.Line;
        var rings = Inks.Steps(Inks.Mix(Palette.Panel, colour, 0.3f), Inks.Mix(Palette.Panel, colour, 0.75f), 5);
        _rings.Discs = RingsAround(RingCentre, 900, 250, rings).Discs;
        _buyButton.Model = model.StoreBuyButtonModel;
    }
}
