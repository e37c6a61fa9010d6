using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Rewards.Card;

/// <summary>The cards side by side.</summary>
public sealed class GachaCardContainerViewModel : BaseContainerViewModel<GachaCardViewModel, GachaCardContainerModel, GachaCardModel>;
