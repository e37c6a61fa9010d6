namespace Fieldmark.Client.Ui.Drawers;

/// <summary>Where a drawer should be. What is not said stays as it is.</summary>
public abstract record CardCollectionDrawerModel
{
    public bool? Show { get; init; }

    public bool? Expanded { get; init; }

    public Action<DrawerVisibility>? OnVisibilityChanged { get; init; }
}
