namespace Fieldmark.Backend.Storage;

/// <summary>What a backend found when it opened the file of its players.</summary>
public enum Damage
{
    None,

    /// <summary>The file was damaged, and its last good copy has taken its place.</summary>
    Restored,

    /// <summary>There was no good copy either; the backend has begun anew.</summary>
    Lost,
}
