namespace Fieldmark.Game.Frontend.Manager;

/// <summary>Marks something that the manager can speak of. It stays bright while he does.</summary>
public sealed class ManagerHighlightObject : Component
{
    /// <summary>What the dialogues call it.</summary>
    public string ObjectName { get; set; } = "";
}
