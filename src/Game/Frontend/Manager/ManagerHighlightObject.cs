namespace Fieldmark.Game.Frontend.Manager;

/// <summary>Marks something that the manager can speak of. It stays bright while he does.</summary>
public sealed class ManagerHighlightObject(string objectName = "") : Component
{
    /// <summary>What the dialogues call it.</summary>
    public string ObjectName { get; set; } = objectName;

    /// <summary>Called when he begins to speak of it.</summary>
    public Action? Highlighted { get; init; }
}
