using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>Shows the awards side by side.</summary>
public sealed class AwardItemContainerViewModel : BaseContainerViewModel<AwardItemViewModel, AwardItemContainerModel, AwardItemModel>;
