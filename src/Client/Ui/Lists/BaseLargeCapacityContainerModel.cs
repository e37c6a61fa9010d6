namespace Fieldmark.Client.Ui.Lists;

/// <summary>What a long list shows, in order.</summary>
public class BaseLargeCapacityContainerModel<T>
{
    public IReadOnlyList<T> Models { get; set; } = [];

    /// <summary>The entry to bring into view. The list writes back which entry it put at its start for that.</summary>
    public int StartingModelIndex { get; set; }
}
