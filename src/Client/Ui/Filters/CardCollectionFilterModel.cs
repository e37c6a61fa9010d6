using Fieldmark.Client.PlayerState.Inventory;

namespace Fieldmark.Client.Ui.Filters;

/// <summary>The filter whose search term the search bar edits.</summary>
public sealed record CardCollectionFilterModel(CardFilterParameters? StartingFilterParameters = null)
{
    /// <summary>Whether the filter hides cards that the page shows at first.</summary>
    public bool IsFilterOn { get; init; }

    public Action? OnFilterButtonPressed { get; init; }

    /// <summary>With the whole filter, after every change of the text.</summary>
    public Action<CardFilterParameters>? OnParametersChanged { get; init; }
}
