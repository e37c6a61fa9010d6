using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>Shows the one list of awards that there is.</summary>
public sealed class AwardsSequencePopupLocationLoader : BaseScreenLocationLoader<AwardItemContainerViewModel, AwardItemContainerModel?>
{
    protected override Task<IObservable<AwardItemContainerModel?>?> CreateModel(Parameters? parameters) =>
        AtOnce(AwardItemContainerModel.Example);
}
