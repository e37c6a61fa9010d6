/*
 * Reads the mode from the parameter "MatchType" and makes one model of it. Without parameters, or
 * when that one can't be got, the popup explains training instead of failing.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;

namespace Fieldmark.Game.Frontend.MatchInfo;

/// <summary>Explains the mode that it is given, or training.</summary>
public sealed class MatchTypeInfoPopupLocationLoader : BaseScreenLocationLoader<MatchTypeInfoPopupViewModel, MatchTypeInfoPopupModel>
{
    protected override Task<IObservable<MatchTypeInfoPopupModel>?> CreateModel(Parameters? parameters)
    {
        var type = parameters != null && parameters.TryGetParam<MatchType>("MatchType", out var wanted) ? wanted : MatchType.Training;
        return AtOnce(new MatchTypeInfoPopupModel(type));
    }
}
