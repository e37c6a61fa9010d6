using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Game.Frontend.NameChange;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>Keeps the chosen kind. What the player has had in front of him is no longer new when he leaves it.</summary>
public sealed class CustomisationScreenLoader : BaseScreenLocationLoader<CustomisationScreenViewModel, CustomisationScreenModel>
{
    ReactiveProperty<CosmeticType> _currentTab = new(CosmeticType.Avatar);
    IProfileService _profile = null!;
    ICosmeticsService _cosmetics = null!;
    IFtueAnalyticsDataService _ftueAnalytics = null!;

    void Initialise(IProfileService profile, ICosmeticsService cosmetics, IFtueAnalyticsDataService ftueAnalytics) =>
        (_profile, _cosmetics, _ftueAnalytics) = (profile, cosmetics, ftueAnalytics);

    protected override Task<IObservable<CustomisationScreenModel>?> CreateModel(Parameters? parameters)
    {
        _ftueAnalytics.ViewedCustomisation = true;
        // The popup for the name takes the place of this one, so the kind is kept with the entry in the history.
        _currentTab = parameters?.Keep("Kind", _currentTab) ?? _currentTab;
        return AtOnce(Observable.CombineLatest(
            _profile.PlayerProfile, _currentTab, _cosmetics.Cosmetics, _cosmetics.NewCosmetics,
            (profile, tab, owned, marks) => new CustomisationScreenModel(
                new(profile) { OnNameplateClicked = () => OpenDialog(NameChangePopup.Route) },
                tab, owned, marks, Choose, _cosmetics.EquipCosmetic)));
    }

    public override void OnFocusLost() => _cosmetics.ViewCosmeticsOfType(_currentTab.Value);

    void Choose(CosmeticType tab)
    {
        _cosmetics.ViewCosmeticsOfType(_currentTab.Value);
        _currentTab.Value = tab;
    }
}
