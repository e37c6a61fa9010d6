using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The abilities to choose from, side by side.</summary>
public sealed class AbilityKeyIconContainerViewModel
    : BaseContainerViewModel<AbilityKeyIconViewModel, AbilityKeyIconContainerModel, AbilityKeyIconModel>;
