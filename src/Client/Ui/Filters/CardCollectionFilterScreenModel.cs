using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Filters;

/// <summary>A filter while it is being edited.</summary>
public sealed record CardCollectionFilterScreenModel(
    DropdownContainerModel FilterDropdownContainerModel,
    DropdownContainerModel SortingDropdownContainerModel,
    Action OnResetPressed,
    Action OnApplyPressed);
