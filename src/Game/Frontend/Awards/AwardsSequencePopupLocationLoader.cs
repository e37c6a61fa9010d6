using System.Reactive.Linq;
using Fieldmark.Game.Navigation;
using Fieldmark.Game.Navigation.Loaders;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>Shows the one list of awards that there is.</summary>
public sealed class AwardsSequencePopupLocationLoader : BaseScreenLocationLoader<AwardItemContainerViewModel, AwardItemContainerModel?>
{
    protected override Task<IObservable<AwardItemContainerModel?>?> CreateModel(Parameters? parameters) =>
        Task.FromResult<IObservable<AwardItemContainerModel?>?>(Observable.Return(AwardItemContainerModel.Example));
}
