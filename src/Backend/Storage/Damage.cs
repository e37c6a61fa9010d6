namespace Fieldmark.Backend.Storage;

/// <summary>What a backend found when it opened the file of its players.</summary>
public enum Damage
{
    /// <summary>Nothing is missing, even if a copy had to take the file's place.</summary>
    None,

    /// <summary>The file was damaged, and the last changes may be missing.</summary>
    Restored,

    /// <summary>There was no good copy either, and the backend has begun anew.</summary>
    Lost,
}
