namespace Fieldmark.Client.Ui.Lists;

/// <summary>What a short list shows, in order.</summary>
public class BaseContainerModel<T>
{
    public IReadOnlyList<T>? Models { get; set; }
}
