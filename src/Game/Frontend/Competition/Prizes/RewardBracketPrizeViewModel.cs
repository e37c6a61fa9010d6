using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>A prize, and how many of it there are.</summary>
public sealed class RewardBracketPrizeViewModel : ModelView<BundleRewardItem>
{
    const float Size = 190;

    readonly BundleRewardImageViewModel _bundleRewardImage = new();
    readonly Label _amountText = Plain("", Letters.Figures(46));

    public RewardBracketPrizeViewModel() => this.Wide(Size).Children(
        _bundleRewardImage.At(0, 0, Size, Size),
        Pieces.Chip(Palette.Ink, Size / 2, 156, 56, _amountText).Around(0.5f, 0));

    protected override void Show(BundleRewardItem item)
    {
        _bundleRewardImage.Model = new(item);
        _amountText.Text = $"{item.Count}";
    }
}

/// <summary>The prizes of a step, side by side.</summary>
public sealed class RewardBracketPrizeContainerViewModel
    : BaseContainerViewModel<RewardBracketPrizeViewModel, BaseContainerModel<BundleRewardItem>, BundleRewardItem>;
