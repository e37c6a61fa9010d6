using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The picture of an offer, with a band across it that says how much it is.</summary>
public sealed class StoreItemAmountViewModel : Component, IViewModel<StoreItemAmountModel?>
{
    readonly BundleRewardImageViewModel _image = new();
    readonly Label _amountText = Plain("", Letters.Dela(64), TextAlign.Centre);
    readonly Box _band = new() { Colour = Palette.Ink };

    /// <summary>Drawn in the size of a large pack, and scaled to its place.</summary>
    public StoreItemAmountViewModel()
    {
        (_amountText.Wrap, _amountText.SmallestScale) = (false, 0.6f);
        this.Children(new SceneObject("Offer").Centred(400, 500).And(new ScaleTransformToFitParent()).Children(
            _image,
            _band.Children(_amountText.Fill(new Insets(16, 0, 16, 6)))));
    }

    public StoreItemAmountModel? Model
    {
        set
        {
            _image.Object.Active = value != null;
            _band.Object.Active = value?.Amount != null;
            _image.Model = value?.Image;
            _amountText.LocText = value?.Amount;

            // A pack wears its band; anything else stands on it.
            var isPack = value?.Image.AssetType == AssetType.Pack;
            _image.Fill(new Insets(0, 0, 0, isPack || value?.Amount == null ? 0 : 104));
            _band.At(0, isPack ? 350 : 400, 400, 100).Radius = isPack ? 0 : 50;
        }
    }
}
