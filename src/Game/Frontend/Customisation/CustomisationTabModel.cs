using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>One kind of cosmetics; its badge says that some are new.</summary>
public sealed record CustomisationTabModel(CosmeticType Tab) : TabModel;

/// <summary>The kinds from left to right.</summary>
public sealed class CustomisationTabContainerModel : BaseContainerModel<CustomisationTabModel>;
