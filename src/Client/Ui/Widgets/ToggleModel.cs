using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Something that can be on or off.</summary>
public sealed class ToggleModel
{
    public string? Label { get; init; }

    /// <summary>What it would cost to have it on, in the backend's words.</summary>
    public string? Cost { get; init; }

    /// <summary>Without it the toggle can always be used.</summary>
    public IObservable<bool>? Interactable { get; init; }

    /// <summary>How it stands. What comes from here is not told to <see cref="OnValueChanged"/>.</summary>
    public IObservable<bool>? Value { get; init; }

    /// <summary>The player switched it.</summary>
    public Action<bool>? OnValueChanged { get; set; }
}

public class ToggleContainerModel : BaseContainerModel<ToggleModel>
{
    public ToggleContainerModel(IReadOnlyList<ToggleModel>? models = null) => Models = models;
}

/// <summary>Toggles of which one is chosen.</summary>
public class ToggleGroupModel : BaseContainerModel<ToggleModel>
{
    public ToggleGroupModel(IReadOnlyList<ToggleModel>? models = null) => Models = models;
}
