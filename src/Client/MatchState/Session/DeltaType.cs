namespace Fieldmark.Client.MatchState.Session;

/// <summary>How a delta changes the place that its path leads to.</summary>
public enum DeltaType
{
    /// <summary>Puts another value there.</summary>
    Replace = 0,

    /// <summary>Removes and sets members of the object there.</summary>
    Object = 1,

    /// <summary>Removes and inserts elements of the array there.</summary>
    Array = 2,
}
