namespace Fieldmark.Client.PlayerState;

/// <summary>Every copy that the player owns.</summary>
public sealed record CardInventoryData(CardInstance[] CardInstances);

/// <summary>One owned copy of a card.</summary>
public sealed record CardInstance(string Id, string CardId, bool Printable);
