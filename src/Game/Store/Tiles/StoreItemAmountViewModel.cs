using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The picture of something in an offer, and how much of it there is: on a band across it, or below it when it is one of several.</summary>
public sealed class StoreItemAmountViewModel : Component, IViewModel<StoreItemAmountModel?>
{
    const float NameSize = 36;

    readonly BundleRewardImageViewModel _image = new();
    readonly Label _amountText;
    readonly Box _band = new() { Colour = Palette.Ink };
    readonly bool _isOneOfSeveral;

    public StoreItemAmountViewModel(bool isOneOfSeveral = false)
    {
        _isOneOfSeveral = isOneOfSeveral;
        _amountText = Plain("", isOneOfSeveral ? Letters.Bold(NameSize) : Letters.Dela(64), TextAlign.Centre);
        (_amountText.Wrap, _amountText.SmallestScale) = (false, 0.6f);
        if (isOneOfSeveral)
        {
            _amountText.VerticalAlign = 1;
            this.Children(_image.Fill(new Insets(8, 0, 8, 56)), _amountText);
            return;
        }
        // Drawn in the size of a large pack, and scaled to its place.
        this.Children(new SceneObject("Offer").Centred(400, 500).And(new ScaleTransformToFitParent()).Children(
            _image,
            _band.Children(_amountText.Fill(new Insets(16, 0, 16, 6)))));
    }

    public StoreItemAmountModel? Model
    {
        set
        {
            _image.Object.Active = value != null;
            _image.Model = value?.Image;
            _amountText.LocText = value?.Amount;
            if (_isOneOfSeveral)
                return;

            // A pack wears its band; anything else stands on it.
            var isPack = value?.Image.AssetType == AssetType.Pack;
            _band.Object.Active = value?.Amount != null;
            _image.Fill(new Insets(0, 0, 0, isPack || value?.Amount == null ? 0 : 104));
            _band.At(0, isPack ? 350 : 400, 400, 100).Radius = isPack ? 0 : 50;
        }
    }

    /// <summary>The size in which its name fits into this width.</summary>
    public float SizeFor(float width)
    {
        _amountText.Style = Letters.Bold(NameSize);
        return NameSize * Math.Min(1, width / Math.Max(1, _amountText.Measure(Axis.Horizontal).Preferred));
    }

    public void WriteIn(float size) => _amountText.Style = Letters.Bold(size);
}

/// <summary>The things in a bundle side by side, their names all in the size that the longest needs.</summary>
public sealed class StoreItemAmountContainerViewModel
    : BaseContainerViewModel<StoreItemAmountViewModel, StoreItemAmountContainerModel, StoreItemAmountModel>
{
    const float Spacing = 12;

    public StoreItemAmountContainerViewModel()
    {
        Template = static () => new StoreItemAmountViewModel(isOneOfSeveral: true).Grow();
        this.And(new Row { Spacing = Spacing });
    }

    protected override void OnAfterProcessChildren()
    {
        if (ActiveViewModels.Count == 0)
            return;
        var width = (Object.Width + Spacing) / ActiveViewModels.Count - 2 * Spacing;
        var size = ActiveViewModels.Min(view => view.SizeFor(width));
        foreach (var view in ActiveViewModels)
            view.WriteIn(size);
    }
}
