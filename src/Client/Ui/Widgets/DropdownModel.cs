using System.Reactive.Linq;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A choice between a few texts.</summary>
public sealed class DropdownModel
{
    public DropdownModel() { }

    public DropdownModel(string label) => Label = label;

    public DropdownModel(IReadOnlyList<string> options, int initial) => (OptionDataList, Value) = (options, Observable.Return(initial));

    public DropdownModel(string label, IReadOnlyList<string> options, int initial) : this(options, initial) => Label = label;

    public string? Label { get; init; }

    public IReadOnlyList<string> OptionDataList { get; init; } = [];

    /// <summary>The chosen place, -1 for none. What comes from here is not told to <see cref="OnValueChanged"/>.</summary>
    public IObservable<int>? Value { get; init; }

    /// <summary>The player chose this place.</summary>
    public Action<int>? OnValueChanged { get; set; }
}

public class DropdownContainerModel : BaseContainerModel<DropdownModel>
{
    public DropdownContainerModel(IReadOnlyList<DropdownModel>? models = null) => Models = models;
}
