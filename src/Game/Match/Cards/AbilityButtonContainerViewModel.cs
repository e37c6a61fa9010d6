using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The buttons of a card's abilities.</summary>
public sealed class AbilityButtonContainerViewModel
    : BaseContainerViewModel<AbilityButtonViewModel, AbilityButtonContainerModel, AbilityButtonModel>;
