namespace Fieldmark.Engine;

/// <summary>A file that ships with the game can't be used. Its message is one for the player.</summary>
public sealed class DamagedContentException(string message) : IOException(message);
