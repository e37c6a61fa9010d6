namespace Fieldmark.Engine.Platform;

/// <summary>The game can't be shown on this machine. The message is one sentence for the player.</summary>
public sealed class NoWindowException(string message) : Exception(message);
