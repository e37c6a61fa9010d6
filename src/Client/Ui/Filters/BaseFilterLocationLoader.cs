/*
 * Runs the editing of a list's filter. CreateModel starts a subject with the list's current
 * parameters; each dropdown publishes a changed filter to it, and ModelOf answers with a whole new
 * screen model. Only OnApplyPressed writes back to Filter, so leaving in another way drops the
 * edits. Derived classes supply the list's filter, its sort types, its defaults and any further
 * fields.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Filters;

/// <summary>Lets the player edit a copy of some list's filter. The list hears of it only when he applies it.</summary>
public abstract class BaseFilterLocationLoader
    : BaseScreenLocationLoader<CardCollectionFilterScreenViewModel, CardCollectionFilterScreenModel>
{
    /// <summary>The list's own filter.</summary>
    protected abstract ICardFilter Filter { get; }

    protected abstract IReadOnlyList<SortType> AvailableSortTypes { get; }

    /// <summary>What a reset leads to.</summary>
    protected abstract CardFilterParameters DefaultOf(int? season);

    /// <summary>The fields that follow those which every list has.</summary>
    protected virtual IEnumerable<DropdownModel> FurtherFilters(CardFilterDropdowns dropdowns) => [];

    protected override Task<IObservable<CardCollectionFilterScreenModel>?> CreateModel(Parameters? parameters)
    {
        // Starts with the current value, so the first model needs no change by the player.
        var selectedFilter = new BehaviorSubject<CardFilterParameters>(Filter.CardFilterParameters);
        // A new locale also makes a new model from the latest edited filter, so the words change
        // and the edits stay. CombineLatest gives nothing until the locale stream has given a
        // value too.
        return AtOnce(Runtime.Texts.OnLocaleChanged.CombineLatest(selectedFilter, (_, filter) => ModelOf(filter, selectedFilter)));
    }

    CardCollectionFilterScreenModel ModelOf(CardFilterParameters filter, IObserver<CardFilterParameters> selectedFilter)
    {
        // The dropdowns get the subject as their observer: a pick comes back through CombineLatest
        // into this method.
        var dropdowns = new CardFilterDropdowns(Runtime.Texts, filter, selectedFilter);
        DropdownModel[] filters =
        [
            dropdowns.CreateRarityDropdownModel(),
            dropdowns.CreatePrintingDropdownModel(),
            dropdowns.CreateOwnedDropdownModel(),
            dropdowns.CreateWaveDropdownModel(),
            dropdowns.CreateParallelsDropdownModel(),
            dropdowns.CreateSkillDropdownModel(),
            dropdowns.CreatePositionDropdownModel(),
            .. FurtherFilters(dropdowns),
        ];
        // Both actions belong to the filter this model was made from. Reset keeps its season and
        // goes through the subject, so the list is untouched until the player applies it.
        return new(
            new(filters),
            new([dropdowns.CreateSortTypeDropdownModel(AvailableSortTypes), dropdowns.CreateSortDirectionDropdownModel()]),
            OnResetPressed: () => selectedFilter.OnNext(DefaultOf(filter.Season)),
            OnApplyPressed: () =>
            {
                Filter.SetFilterParameters(filter);
                Close();
            });
    }
}
