/*
 * Translates between the fields of a filter and the positions in dropdowns. Each public method
 * gives Create a label, the option names, the selected position and a function that writes a
 * picked position back into a filter. Values does this for optional enums and YesOrNo for optional
 * booleans; IndexOf and ValueAt are each other's inverse, with position 0 for no value. The names
 * must keep the order of the enum values, or a pick would set another value than the one shown.
 */
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Widgets;
using static Fieldmark.Client.Core.Tables.LocalisedStrings;

namespace Fieldmark.Client.Ui.Filters;

/// <summary>
/// Makes the dropdowns in which the player edits a filter, in the language of the moment. What is picked changes one field, the kind
/// of order two, and publishes the whole filter; the screen then makes all dropdowns anew. Until then each keeps to its own copy.
/// </summary>
public sealed class CardFilterDropdowns(Texts texts, CardFilterParameters filter, IObserver<CardFilterParameters> changedSubject)
{
    /// <summary>
    /// The tiers' names depend on the filter's season. No dropdown made here changes the season.
    /// </summary>
    public DropdownModel CreateRarityDropdownModel() => Values(FilteringStrings.RarityText, filter.Rarity,
        tier => tier.GetName(FilterNames.TierNamesOf(filter.Season)),
        static (filter, tier) => filter with { Rarity = tier });

    /// <summary>
    /// Print-ready stands in the place of yes and sets true; digital-only stands in the place of no
    /// and sets false.
    /// </summary>
    public DropdownModel CreatePrintingDropdownModel() => YesOrNo(FilteringStrings.PrintingText, filter.Printable,
        static (filter, printable) => filter with { Printable = printable },
        FilteringStrings.PrintReadyText, FilteringStrings.DigitalOnlyText);

    public DropdownModel CreateOwnedDropdownModel() =>
        YesOrNo(FilteringStrings.OwnedText, filter.Owned, static (filter, owned) => filter with { Owned = owned });

    public DropdownModel CreateBoostedDropdownModel() =>
        YesOrNo(FilteringStrings.BoostedText, filter.Boosted, static (filter, boosted) => filter with { Boosted = boosted });

    public DropdownModel CreateInDeckDropdownModel() =>
        YesOrNo(FilteringStrings.UsedInDeckText, filter.InDeck, static (filter, inDeck) => filter with { InDeck = inDeck });

    /// <summary>
    /// The first two values of Parallels are named yes and no, and the rest by their own names.
    /// Skip(2) leaves those two out, so the third value is option 3, after all, yes and no, which
    /// is just what IndexOf gives: 2 + 1. Another value added to the enum before them would break
    /// this.
    /// </summary>
    public DropdownModel CreateParallelsDropdownModel() => Create(FilteringStrings.ParallelsText,
        [.. AllYesNo(), .. Enum.GetValues<Parallels>().Skip(2).Select(run => run.ToParallelName())],
        IndexOf(filter.Parallels), static (filter, index) => filter with { Parallels = ValueAt<Parallels>(index) });

    public DropdownModel CreateSkillDropdownModel() => Values(FilteringStrings.SkillText, filter.Skill,
        static skill => skill.GetName(FilterNames.SkillTypeToLocalizedStringMapping),
        static (filter, skill) => filter with { Skill = skill });

    public DropdownModel CreatePositionDropdownModel() => Values(FilteringStrings.PositionText, filter.Position,
        static position => position.GetName(FilterNames.PlayerPositionToLocalizedStringMapping),
        static (filter, position) => filter with { Position = position });

    public DropdownModel CreateWaveDropdownModel() => Values(FilteringStrings.SeriesText, filter.Wave,
        static wave => wave.GetName(FilterNames.CardWaveToLocalizedStringMapping),
        static (filter, wave) => filter with { Wave = wave });

    public DropdownModel CreateOfferStateDropdownModel() => Values(FilteringStrings.OfferTypeText, filter.OfferState,
        static state => state.GetName(FilterNames.OfferStateToLocalizedStringMapping),
        static (filter, state) => filter with { OfferState = state });

    public DropdownModel CreateBuyTypeDropdownModel() => Values(FilteringStrings.BuyTypeText, filter.BuyType,
        static type => type.GetName(FilterNames.BuyTypeToLocalizedStringMapping),
        static (filter, type) => filter with { BuyType = type });

    /// <param name="availableTypes">What this list can be sorted by; none for everything.</param>
    public DropdownModel CreateSortTypeDropdownModel(IReadOnlyList<SortType>? availableTypes = null)
    {
        // Null gives every sort type, while an empty list gives no options. If the filter's type
        // isn't among them, the selected position is -1.
        SortType[] types = [.. availableTypes ?? Enum.GetValues<SortType>()];
        var names = types.Select(type => texts.Get(FilterNames.SortTypeToLocalizedStringMapping.GetDataForId(type)));
        // Positions refer to types and not to the enum, as a list may offer only some of them. A
        // new type also brings its own first direction, replacing the one the player had chosen.
        return Create(SortingStrings.SortOnText, [.. names], Array.IndexOf(types, filter.SortType),
            (filter, index) => filter with { SortType = types[index], SortDirection = CardOrder.Of(types[index]).FirstDirection });
    }

    public DropdownModel CreateSortDirectionDropdownModel()
    {
        var names = Enum.GetValues<SortDirection>()
            .Select(direction => texts.Get(FilterNames.SortDirectionToLocalizedStringMapping.GetDataForId(direction)));
        // There is no option for all here, so the position is cast straight to the enum. That
        // holds as long as the values of SortDirection count up from 0 without gaps.
        return Create(SortingStrings.SortDirectionText, [.. names], (int)filter.SortDirection,
            static (filter, index) => filter with { SortDirection = (SortDirection)index });
    }

    /// <summary>
    /// Puts "all" before the enum's values, so an enum of three values gives four options. The
    /// callback turns the position back into a value, or null for "all", before set copies it into
    /// the filter.
    /// </summary>
    DropdownModel Values<T>(
        LocalizedString label, T? value, Func<T, LocTextData> name, Func<CardFilterParameters, T?, CardFilterParameters> set)
        where T : struct, Enum
    {
        var names = Enum.GetValues<T>().Select(name).Select(text => texts.Get(text.LocString ?? default, text.Arguments));
        return Create(label, [texts.Get(FilteringStrings.AllText), .. names], IndexOf(value),
            (filter, index) => set(filter, ValueAt<T>(index)));
    }

    /// <summary>
    /// Positions are 0 for null, 1 for true and 2 for false. Picking 2 makes index == 1 false, so
    /// the filter asks for cards without the property, whereas 0 doesn't ask at all.
    /// </summary>
    DropdownModel YesOrNo(
        LocalizedString label, bool? value, Func<CardFilterParameters, bool?, CardFilterParameters> set,
        LocalizedString? yes = null, LocalizedString? no = null) =>
        Create(label, AllYesNo(yes, no), value switch { null => 0, true => 1, false => 2 },
            (filter, index) => set(filter, index == 0 ? null : index == 1));

    string[] AllYesNo(LocalizedString? yes = null, LocalizedString? no = null) =>
        [texts.Get(FilteringStrings.AllText), texts.Get(yes ?? FilteringStrings.YesText), texts.Get(no ?? FilteringStrings.NoText)];

    /// <summary>
    /// All dropdowns end up here. The options are finished strings, so a change of language needs
    /// new dropdowns.
    /// </summary>
    DropdownModel Create(LocalizedString label, string[] options, int selected, Func<CardFilterParameters, int, CardFilterParameters> pick)
    {
        // Holds this dropdown's latest result, so a second pick builds on the first even before
        // new dropdowns arrive. It is assigned before OnNext runs, which may make the new ones at
        // once.
        var own = filter;
        return new(texts.Get(label), options, selected) { OnValueChanged = index => changedSubject.OnNext(own = pick(own, index)) };
    }

    // The first option stands for no value.
    static int IndexOf<T>(T? value) where T : struct, Enum => value is { } one ? Array.IndexOf(Enum.GetValues<T>(), one) + 1 : 0;

    /// <summary>
    /// Undoes the shift by one: position 0 gives null, and position 2 gives the second value, at
    /// index 1. Both directions use Enum.GetValues, so they agree even if the enum's numbers have
    /// gaps.
    /// </summary>
    static T? ValueAt<T>(int index) where T : struct, Enum => index == 0 ? null : Enum.GetValues<T>()[index - 1];
}
