/*
 * Lays out the season pass's poster once and fills it from the model. Picture and reward icon get
 * their content by asset id and by model, the texts directly. The countdown belongs to the buy
 * button but is placed apart from it, to its left.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The poster of the season pass, with its button on the hill.</summary>
public sealed class StoreBattlePassViewModel : ModelView<StoreBattlePassModel>
{
    readonly DownloadedTexture _passImage = new();
    readonly BundleRewardImageViewModel _rewardIcon = new();
    readonly Label _nameText = Plain("", Letters.Dela(68)), _descriptionText = Plain("", Letters.Bold(36));
    readonly StoreBuyButtonViewModel _buyButton = new(countdownAlign: TextAlign.Left);

    public StoreBattlePassViewModel()
    {
        (_nameText.MaxLines, _nameText.VerticalAlign, _descriptionText.VerticalAlign) = (2, 1, 0);
        // The hill reaches from 466 to 572, the foot of the tile, and beyond its left side. The
        // name sits at the bottom of its box, which ends at 210, and the description at the top of
        // its own from 228, so one line or two leave the same gap.
        this.Tall(572).And(new Mask { Radius = 40 }).And(Panel(40)).Children(
            _passImage,
            new Hill().At(-300, 466, 1616, 106),
            _nameText.At(36, 40, 520, 170),
            _descriptionText.At(38, 228, 440, 170),
            _rewardIcon.At(26, 456, 96, 96),
            _buyButton.Countdown.At(134, 482, 500, 44),
            _buyButton.At(680, 446, 300, 108));
    }

    protected override void Show(StoreBattlePassModel model)
    {
        _passImage.SetAsset(model.ImageAssetID, AssetType.PassImage);
        (_nameText.Text, _descriptionText.Text) = (model.Name, model.Description);
        _rewardIcon.Model = model.Reward;
        _buyButton.Model = model.StoreBuyButtonModel;
    }
}
