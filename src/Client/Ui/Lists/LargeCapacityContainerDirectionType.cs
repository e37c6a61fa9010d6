namespace Fieldmark.Client.Ui.Lists;

/// <summary>The way along which a long list runs.</summary>
public enum LargeCapacityContainerDirectionType
{
    Horizontal = 0,
    Vertical = 1,
}
