using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>A prize, and how many of it there are. One that is locked is dim.</summary>
public sealed class RewardBracketPrizeViewModel : ModelView<RewardBracketPrizeModel>
{
    const float Size = 190;

    readonly BundleRewardImageViewModel _bundleRewardImage = new();
    readonly Label _amountText = Plain("", Letters.Figures(46));
    readonly Layer _dimming = new();

    public RewardBracketPrizeViewModel() => this.Wide(Size).And(_dimming).Children(
        _bundleRewardImage.At(0, 0, Size, Size),
        Pieces.Chip(Palette.Ink, Size / 2, 156, 56, _amountText).Around(0.5f, 0));

    protected override void Show(RewardBracketPrizeModel model)
    {
        _bundleRewardImage.Model = new(model.Item);
        _amountText.Text = $"{model.Amount}";
        _dimming.Alpha = model.Locked ? 0.5f : 1;
    }
}

/// <summary>The prizes of a step, side by side.</summary>
public sealed class RewardBracketPrizeContainerViewModel
    : BaseContainerViewModel<RewardBracketPrizeViewModel, RewardBracketPrizeContainerModel, RewardBracketPrizeModel>;
