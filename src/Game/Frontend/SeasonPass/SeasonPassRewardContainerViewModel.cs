using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The tiles of one level and track, side by side.</summary>
public sealed class SeasonPassRewardContainerViewModel
    : BaseContainerViewModel<SeasonPassRewardViewModel, SeasonPassRewardContainerModel, SeasonPassRewardModel>
{
    /// <inheritdoc cref="SeasonPassRewardViewModel.IsCovered"/>
    public bool IsCovered { get; set; }

    protected override void OnBeforeChildLayout(SeasonPassRewardViewModel view, SeasonPassRewardModel model) =>
        (view.IsCovered, view.IsOneOfSeveral) = (IsCovered, Model!.Models!.Count > 1);
}
