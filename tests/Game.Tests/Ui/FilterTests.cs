/*
 * Checks the dropdown models that edit a card filter, without drawing a widget. The constructor
 * collects what goes through _changed into _published, and For hands that same subject to the
 * dropdowns, so a pick made with OnValueChanged lands in the list during the call. Selected reads
 * the other direction, from the filter to the chosen index.
 */
using System.Reactive.Subjects;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Edits filters as the dropdowns do.</summary>
public sealed class FilterTests : IDisposable
{
    readonly Runtime _runtime = SpeakingRuntime.Start(new RecordingLogger());
    readonly Subject<CardFilterParameters> _changed = new();
    readonly List<CardFilterParameters> _published = [];

    public FilterTests() => _changed.Subscribe(_published.Add);

    public void Dispose() => _runtime.Dispose();

    CardFilterDropdowns For(CardFilterParameters filter) => new(_runtime.Texts, filter, _changed);

    /// <summary>
    /// Returns the index received while subscribing, so the model must give its current value at
    /// once. The start value -2 keeps a model that sends nothing apart from one that sends -1, for
    /// nothing chosen.
    /// </summary>
    static int Selected(DropdownModel model)
    {
        var selected = -2;
        model.Value!.Subscribe(index => selected = index);
        return selected;
    }

    [Fact]
    public void Dropdowns_show_the_filter_as_it_stands()
    {
        var filters = For(new()
        {
            Rarity = CardTier.Collector,
            Printable = false,
            Parallels = Parallels.V1,
            SortType = SortType.CardNumber,
            SortDirection = SortDirection.Descending,
        });
        (DropdownModel Model, string Expected)[] cases =
        [
            (filters.CreateRarityDropdownModel(), "Collector"), (filters.CreatePrintingDropdownModel(), "Digital only"),
            (filters.CreateParallelsDropdownModel(), "/1"),
            (filters.CreateOwnedDropdownModel(), "All"), (filters.CreateSortDirectionDropdownModel(), "Highest first"),
        ];
        Assert.All(cases, one => Assert.Equal(one.Expected, one.Model.OptionDataList[Selected(one.Model)]));
        Assert.Equal("All, Base, Tier 2, Tier 3", string.Join(", ", cases[0].Model.OptionDataList.Take(4)));
        Assert.Equal("All, Wave 1, Wave 2, Wave 3, Wave 4", string.Join(", ", filters.CreateWaveDropdownModel().OptionDataList));
    }

    [Fact]
    public void Each_pick_changes_one_field_and_publishes_the_whole_filter()
    {
        var filter = new CardFilterParameters { Owned = true, Rarity = CardTier.Collector, SortType = SortType.CardNumber };
        var filters = For(filter);
        var rarity = filters.CreateRarityDropdownModel();
        rarity.OnValueChanged!(0);
        rarity.OnValueChanged(3);
        filters.CreateOwnedDropdownModel().OnValueChanged!(2);
        filters.CreateSkillDropdownModel().OnValueChanged!(5);
        // Picks don't add up: the expected filters all start from the one passed to For, so the
        // pick for Owned still has Rarity at Collector, not at Tier3. Index 0 is "All" and becomes
        // null; index 3 is Tier3, after All, Base and Tier 2.
        Assert.Equal(
            [
                filter with { Rarity = null },
                filter with { Rarity = CardTier.Tier3 },
                filter with { Owned = false },
                filter with { Skill = SkillType.Leadership },
            ],
            _published);

        // What this list can't be sorted by is no choice, and nothing is chosen.
        var sorting = filters.CreateSortTypeDropdownModel([SortType.Price, SortType.TimeRemaining]);
        // The filter sorts by CardNumber, which is not among the two offered, hence -1.
        Assert.Equal((2, -1), (sorting.OptionDataList.Count, Selected(sorting)));
        sorting.OnValueChanged!(1);
        Assert.Equal(SortType.TimeRemaining, _published[^1].SortType);
    }
}
