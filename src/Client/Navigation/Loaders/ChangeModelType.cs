namespace Fieldmark.Client.Navigation.Loaders;

/// <summary>How a screen comes to its next model.</summary>
public enum ChangeModelType
{
    Transition = 0,
    Set = 1,
}
