using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The abilities on the face of a card: they grow in when gained and shrink away when lost.</summary>
public sealed class AbilityIconContainerViewModel
    : BaseContainerViewModel<AbilityIconViewModel, AbilityIconContainerModel, AbilityIconModel>
{
    protected override void OnChildSpawned(AbilityIconViewModel view) => view.PlayAbilityGainAnimation().RunOn();

    protected override void OnChildDespawned(AbilityIconViewModel view) => view.PlayAbilityLossAnimation().RunOn();
}
